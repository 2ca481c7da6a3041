#include "engine/render/Renderer.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Scenery.h"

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
    Shared<Material>& material = materials[p_index];
    if (!material) material = std::make_shared<Material>();
    else if (material->owner != this) material = material->Copy();
    material->owner = this;
    return *material;
}

// A copy of an object begins with the materials of the original, of which some may be its own.
void SurfaceRenderer::OnCreate() {
    for (std::size_t i = 0; i < materials.size(); ++i)
        if (materials[i] && materials[i]->owner) OwnMaterial(i);
}

bool Renderer::isSeen() const {
    if (!isOn()) return false;
    const auto sees = [this](const Camera* p_camera) { return p_camera->layers.Has(object().layer) && Frustum(p_camera->view()).Meets(bounds()); };
    const auto cameras = Camera::InOrder();
    return std::any_of(cameras.begin(), cameras.end(), sees);
}

// Where a box of the object's own frame lies in the world.
static Bounds ToWorld(const Matrix& p_matrix, const Bounds& p_box) {
    const Vector3 half = p_box.halfSize(), center = p_matrix.Turn(p_box.center()) + p_matrix.position();
    Vector3 reach;
    for (const Vector3& side : {Vector3{half.x, 0, 0}, Vector3{0, half.y, 0}, Vector3{0, 0, half.z}}) {
        const Vector3 way = p_matrix.Turn(side);
        reach += {std::abs(way.x), std::abs(way.y), std::abs(way.z)};
    }
    return Bounds::Around(center, reach);
}

Bounds MeshRenderer::bounds() const { return ToWorld(object().matrix(), mesh ? mesh->bounds() : Bounds()); }

void MeshRenderer::Show(Scenery& p_scenery) const {
    if (!mesh) return;
    const Matrix place = object().matrix();
    p_scenery.Add(*this, *mesh, place, ToWorld(place, mesh->bounds()));
}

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

Bounds SkinnedRenderer::bounds() const {
    std::optional<Bounds> all;
    for (std::size_t i = 0; mesh && i < std::min(bones.size(), mesh->bindPoses.size()); ++i) {
        if (!bones[i]) continue;
        const Bounds moved = ToWorld(bones[i]->matrix(), mesh->boneBounds()[i]);
        if (all) all->Include(moved);
        else all = moved;
    }
    return all ? *all : ToWorld(object().matrix(), mesh ? mesh->bounds() : Bounds());
}

void SkinnedRenderer::Show(Scenery& p_scenery) const {
    if (!mesh) return;
    const Bounds box = bounds();
    if (!p_scenery.Sees(box) && !p_scenery.SeesShadowOf(box)) return;
    const Matrix own = object().matrix();
    SkinPlace skin{.bones = p_scenery.table.size()};
    for (std::size_t i = 0; i < std::max<std::size_t>(mesh->bindPoses.size(), 1); ++i) {
        const SceneObject* bone = i < bones.size() ? bones[i].Get() : nullptr;
        p_scenery.AddRows(bone && i < mesh->bindPoses.size() ? bone->matrix() * mesh->bindPoses[i] : own);
    }
    skin.shapes = p_scenery.table.size();
    for (std::size_t i = 0; i < std::min(strengths.size(), mesh->blendShapes.size()); ++i) {
        if (strengths[i] == 0) continue;
        p_scenery.table.push_back({static_cast<float>(i), strengths[i] / 100});
        ++skin.shapeCount;
    }
    p_scenery.Add(*this, *mesh, own, box, skin);
}

void FlatRenderer::Show(Scenery& p_scenery) const { p_scenery.Add(*this); }

}  // namespace engine
