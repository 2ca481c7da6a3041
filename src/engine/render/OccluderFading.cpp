#include "engine/render/OccluderFading.h"

#include <algorithm>
#include <array>

#include "engine/object/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"

namespace engine {

OccluderFading::OccluderFading(const Camera& p_camera)
    : eye(p_camera.object().position()),
      hole{p_camera.hole.place, std::max(p_camera.hole.radius, p_camera.hole.fadeRadius)},
      seeThrough(p_camera.seeThrough) {}

// Hides a thing and all its parts, such as a tree with its apples. They return with some patience, or pennants would flicker as one walks along them.
static void FadeOut(const SurfaceRenderer& p_renderer) {
    constexpr float PATIENCE = 0.8f;
    for (const Ref<SurfaceRenderer>& part : p_renderer.object().GetAllInChildren<SurfaceRenderer>()) part->fading.end = Clock::timeIn(PATIENCE);
}

// How far a thing has faded, 0 to 1. It takes a moment, except for what has just come into the picture.
static float UpdateFading(SurfaceRenderer::Fading& p_fading) {
    constexpr float SECONDS = 0.25f;
    const auto passed = static_cast<float>(Clock::time() - p_fading.time);
    p_fading.part = MoveTowards(p_fading.part, Clock::isPast(p_fading.end) ? 0 : 1, passed / SECONDS);
    p_fading.time = Clock::time();
    return p_fading.part;
}

std::optional<Texel> OccluderFading::FindOpening(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place,
                                                 const Bounds& p_bounds) const {
    if (!seeThrough.Has(p_renderer.object().layer)) return {};
    const std::optional<Bounds> trunk = IsOnTheWay(p_bounds) ? FindTrunk(p_renderer, p_bounds) : std::nullopt;
    if (trunk && IsOnTheWay(p_bounds, 0.5f) && !IsPartOfSolid(p_renderer) && HidesUpClose(p_mesh, p_place, *trunk)) FadeOut(p_renderer);
    const float faded = UpdateFading(p_renderer.fading);
    if (!trunk && faded == 0) return {};
    const Bounds spared = trunk.value_or(Bounds());
    return Texel{spared.center().x, spared.center().z, spared.halfSize().x, faded};
}

// Whether something is within the hole's radius of the line to what the camera follows, or of the first part of that line.
bool OccluderFading::IsOnTheWay(const Bounds& p_bounds, float p_part) const {
    const Vector3 way = (hole.place - eye) * p_part, reach = Vector3::ONE * hole.radius;
    float distance = 0;
    return hole.radius > 0 && Bounds{p_bounds.min - reach, p_bounds.max + reach}.Intersects(Ray{eye, way}, distance) && distance <= way.length();
}

// Returns the solid part of a thing, which is empty for cloth and ferns, or nothing if all of it stays whole.
std::optional<Bounds> OccluderFading::FindTrunk(const SurfaceRenderer& p_renderer, const Bounds& p_bounds) const {
    constexpr float SLIM = 0.5f, BARK = 0.15f;  // metres; a trunk is so much thicker than its collider
    const Vector3 whole = p_bounds.size();
    if (p_bounds.max.y < std::min(eye.y, hole.place.y)) return {};  // a chair, which hides legs at most
    if (std::max(whole.x, whole.z) < SLIM) return {};               // a flagpole
    if (p_renderer.object().GetInParents<RigidBody>()) return {};   // an enemy
    const Ref<Collider> collider = p_renderer.object().Get<Collider>();
    if (!collider) return Bounds();
    const Bounds solid = collider->bounds();
    const Vector3 size = solid.size();
    if (solid.Contains(hole.place)) return {};                      // an arena, which has a city around it
    if (size.x >= whole.x / 2 && size.z >= whole.z / 2) return {};  // a house
    const float radius = std::min(size.x, size.z) / 2 + BARK;       // without what a lamp holds up at its sides
    return Bounds::Around(solid.center(), {radius, size.y / 2, radius});
}

// Whether something belongs to a solid thing and stays with it, such as the windows of a room.
bool OccluderFading::IsPartOfSolid(const SurfaceRenderer& p_renderer) const {
    const Ref<Collider> solid = p_renderer.object().GetInParents<Collider>();
    return solid && &solid->object() != &p_renderer.object() && seeThrough.Has(solid->object().layer);
}

// How much of the line between two points is free of a mesh, 0 to 1. The points are in the mesh's own space.
static float FreePart(const Mesh& p_mesh, const Vector3& p_from, const Vector3& p_to) {
    const Vector3 way = p_to - p_from;
    float free = 1;
    for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) {
        const auto corner = [&](std::size_t p_index) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[i + p_index])] - p_from; };
        const Vector3 a = corner(0), b = corner(1), c = corner(2);
        const auto [least, most] = std::minmax({Dot(way, Cross(a, b)), Dot(way, Cross(b, c)), Dot(way, Cross(c, a))});
        if (least < 0 && most > 0) continue;  // the line passes beside the triangle
        const Vector3 normal = Cross(b - a, c - a);
        const float part = Dot(normal, a) / Dot(normal, way);
        if (part > 0 && part < free) free = part;
    }
    return free;
}

// Whether a thing hides the player, or what is right beside them, and does so nearer to the camera than to them. Its trunk may, since it is soon
// passed.
bool OccluderFading::HidesUpClose(const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_trunk) const {
    const Matrix toMesh = p_place.inverse();
    const Vector3 aside = Cross(Vector3::UP, hole.place - eye).normalized();
    return std::ranges::any_of(std::array{Vector3(), aside, -aside, Vector3::UP}, [&](const Vector3& p_side) {
        const Vector3 seen = hole.place + p_side * hole.radius;
        const float free = FreePart(p_mesh, toMesh * eye, toMesh * seen);
        return free < 0.5f && !p_trunk.Contains(Lerp(eye, seen, free));
    });
}

}  // namespace engine
