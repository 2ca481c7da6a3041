/*
 * Keeps the list of enabled renderers and turns each into entries of a DrawList. Show works out
 * the object's matrix and world bounds and passes them on with the mesh; a skinned renderer first
 * appends its bone matrices and blend weights to the draw list's table and passes the offsets
 * along. Materials are shared until OwnMaterial gives a renderer its own copy.
 */
#include "engine/render/Renderer.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace engine {

REGISTER(Renderer)
REGISTER(SurfaceRenderer)
REGISTER(MeshRenderer)
REGISTER(SkinnedRenderer)
REGISTER(FlatRenderer)

static auto& renderers = *new std::vector<Renderer*>;

const std::vector<Renderer*>& Renderer::All() { return renderers; }

void Renderer::OnEnable() {
    static std::size_t count = 0;
    // Enabling again gives a new number. The list's own order can't serve for this, because
    // OnDisable shuffles it.
    number = ++count;
    place = renderers.size();
    renderers.push_back(this);
}

void Renderer::OnDisable() {
    // Fills the gap with the last renderer instead of shifting the rest, and tells that one its
    // new index. For the last renderer itself both assignments change nothing.
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
}

// An empty entry becomes a new material, one that this renderer doesn't own is replaced by a copy,
// and one that it owns is returned as it is.
Material& SurfaceRenderer::OwnMaterial(std::size_t p_index) {
    if (materials.size() <= p_index) materials.resize(p_index + 1);
    Shared<Material>& material = materials[p_index];
    if (!material) material = std::make_shared<Material>();
    else if (material->owner != this) material = material->Copy();
    material->owner = this;
    return *material;
}

// A copied object starts with the original's materials, some of which belong to the original alone.
void SurfaceRenderer::OnCreate() {
    // Materials without an owner stay shared with the original.
    for (std::size_t i = 0; i < materials.size(); ++i)
        if (materials[i] && materials[i]->owner) OwnMaterial(i);
}

bool Renderer::isSeen() const {
    if (!isOn()) return false;
    const auto sees = [this](const Camera* p_camera) {
        // Tests only the box against the view, so a renderer behind a wall counts as seen.
        return p_camera->layers.Has(object().layer) && Frustum(p_camera->view()).Intersects(bounds());
    };
    const auto cameras = Camera::InOrder();
    return std::ranges::any_of(cameras, sees);
}

// Returns the bounds in the world of a box in the object's frame.
static Bounds ToWorld(const Matrix& p_matrix, const Bounds& p_box) {
    // Adds up how far the three turned half sides reach along each world axis, which encloses the
    // turned box. A cube with half size 1, turned by 45 degrees around z, reaches 0.71 + 0.71 =
    // 1.41 along x and y.
    const Vector3 half = p_box.halfSize(), center = p_matrix.Turn(p_box.center()) + p_matrix.position();
    Vector3 reach;
    for (const Vector3& side : {Vector3{half.x, 0, 0}, Vector3{0, half.y, 0}, Vector3{0, 0, half.z}}) {
        const Vector3 offset = p_matrix.Turn(side);
        reach += {std::abs(offset.x), std::abs(offset.y), std::abs(offset.z)};
    }
    return Bounds::Around(center, reach);
}

Bounds MeshRenderer::bounds() const { return ToWorld(object().matrix(), mesh ? mesh->bounds() : Bounds()); }

void MeshRenderer::Show(DrawList& p_drawList) const {
    if (!mesh) return;
    const Matrix place = object().matrix();
    p_drawList.Add(*this, *mesh, place, ToWorld(place, mesh->bounds()));
}

float SkinnedRenderer::GetBlendShape(std::size_t p_index) const { return p_index < strengths.size() ? strengths[p_index] : 0; }

void SkinnedRenderer::SetBlendShape(std::size_t p_index, float p_strength) {
    if (strengths.size() <= p_index) strengths.resize(p_index + 1);
    strengths[p_index] = p_strength;
}

void SkinnedRenderer::SetBlendShape(std::string_view p_name, float p_strength) {
    if (!mesh) return;
    // Sets every shape of that name; an unknown name changes nothing.
    for (std::size_t i = 0; i < mesh->blendShapes.size(); ++i)
        if (mesh->blendShapes[i].name == p_name) SetBlendShape(i, p_strength);
}

Bounds SkinnedRenderer::bounds() const { return mesh ? BoundsOf(BonePlaces()) : ToWorld(object().matrix(), {}); }

// Returns the matrices of the bones. The vertices of a missing bone stay as they are modelled.
const std::vector<Matrix>& SkinnedRenderer::BonePlaces() const {
    // One list serves all skinned renderers, so a call on another one overwrites it too.
    static std::vector<Matrix> places;  // valid until the next call
    places.clear();
    for (std::size_t i = 0; i < mesh->bindPoses.size(); ++i) {
        const SceneObject* bone = i < bones.size() ? bones[i].Get() : nullptr;
        // Show multiplies this by the bind pose again, which cancels the inverse and leaves the
        // object's matrix.
        places.push_back(bone ? bone->matrix() : object().matrix() * mesh->bindPoses[i].inverse());
    }
    return places;
}

Bounds SkinnedRenderer::BoundsOf(const std::vector<Matrix>& p_bonePlaces) const {
    if (p_bonePlaces.empty()) return ToWorld(object().matrix(), mesh->bounds());
    const std::vector<Bounds>& moved = mesh->boneBounds();
    // Starts from the first bone's box rather than an empty one, which could draw in a point where
    // no bone is.
    Bounds all = ToWorld(p_bonePlaces[0], moved[0]);
    for (std::size_t i = 1; i < p_bonePlaces.size(); ++i) all.Include(ToWorld(p_bonePlaces[i], moved[i]));
    return all;
}

void SkinnedRenderer::Show(DrawList& p_drawList) const {
    if (!mesh) return;
    const std::vector<Matrix>& places = BonePlaces();
    const Bounds box = BoundsOf(places);
    // Leaves before the table grows. A mesh out of view still has to go on if its shadow may be
    // seen.
    if (!p_drawList.Sees(box) && !p_drawList.SeesShadowOf(box)) return;
    const Matrix own = object().matrix();
    // Each offset is the table's size just before its rows are added, so the bones must be
    // complete before shapes is set.
    SkinOffsets skin{.bones = p_drawList.table.size()};
    for (std::size_t i = 0; i < places.size(); ++i) p_drawList.AddRows(places[i] * mesh->bindPoses[i]);
    // A mesh without bones still gets one matrix, that of its object.
    if (places.empty()) p_drawList.AddRows(own);
    skin.shapes = p_drawList.table.size();
    for (std::size_t i = 0; i < std::min(strengths.size(), mesh->blendShapes.size()); ++i) {
        if (strengths[i] == 0) continue;
        // Only shapes in use take a row, so each carries its index: shape 3 at strength 50 becomes
        // {3, 0.5}.
        p_drawList.table.push_back({static_cast<float>(i), strengths[i] / 100});
        ++skin.shapeCount;
    }
    p_drawList.Add(*this, *mesh, own, box, skin);
}

void FlatRenderer::Show(DrawList& p_drawList) const { p_drawList.Add(*this); }

}  // namespace engine
