#include "engine/render/Renderer.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Renderer)
REGISTER(SurfaceRenderer)
REGISTER(MeshRenderer)
REGISTER(SkinnedRenderer)
REGISTER(FlatRenderer)

static auto& renderers = *new std::vector<Renderer*>;

const std::vector<Renderer*>& Renderer::All() { return renderers; }

void Renderer::OnEnable() {
    place = renderers.size();
    renderers.push_back(this);
}

void Renderer::OnDisable() {
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
}

Material& SurfaceRenderer::OwnMaterial(std::size_t p_index) {
    if (materials.size() <= p_index) materials.resize(p_index + 1);
    if (owned.size() <= p_index) owned.resize(p_index + 1);
    if (!owned[p_index] || owned[p_index] != materials[p_index])
        materials[p_index] = owned[p_index] = materials[p_index] ? materials[p_index]->Copy() : Shared<Material>(std::make_shared<Material>());
    return *owned[p_index];
}

// Where a box of the object's own frame lies in the world.
static Bounds ToWorld(const SceneObject& p_object, const Bounds& p_box) {
    const Matrix matrix = p_object.matrix();
    const Vector3 half = p_box.halfSize(), center = matrix * p_box.center();
    Vector3 reach;
    for (const Vector3& side : {Vector3{half.x, 0, 0}, Vector3{0, half.y, 0}, Vector3{0, 0, half.z}}) {
        const Vector3 way = matrix.Turn(side);
        reach += {std::abs(way.x), std::abs(way.y), std::abs(way.z)};
    }
    return Bounds::Around(center, reach);
}

Bounds MeshRenderer::bounds() const { return ToWorld(object(), mesh ? mesh->bounds() : Bounds()); }

float SkinnedRenderer::GetBlendShape(std::size_t p_index) const { return p_index < strengths.size() ? strengths[p_index] : 0; }

void SkinnedRenderer::SetBlendShape(std::size_t p_index, float p_strength) {
    if (strengths.size() <= p_index) strengths.resize(p_index + 1);
    strengths[p_index] = p_strength;
}

void SkinnedRenderer::SetBlendShape(std::string_view p_name, float p_strength) {
    if (!mesh) return;
    for (std::size_t i = 0; i < mesh->blendShapes.size(); ++i)
        if (mesh->blendShapes[i].name == p_name) SetBlendShape(i, p_strength);
}

// The mesh's own box around the root bone, with room for arms that reach out.
Bounds SkinnedRenderer::bounds() const {
    const Bounds box = ToWorld(rootBone ? *rootBone : object(), mesh ? mesh->bounds() : Bounds());
    return Bounds::Around(box.center(), box.halfSize() * 1.5f);
}

}  // namespace engine
