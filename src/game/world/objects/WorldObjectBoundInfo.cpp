/*
 * Keeps an object's box in the object's own frame and works out from it what the object touches
 * and where it can stand. The scaled sizes are derived by ReloadBound, which has to run after a
 * change to the box or the local scale. Overlap tests bring the other box into this frame and
 * compare upright boxes there. Placing moves the object off the surface that was hit, pushes it
 * out of overlapping objects and snaps it to the grid last.
 */
#include "game/world/objects/WorldObjectBoundInfo.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/core/LayerHelper.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldObject.h"

namespace engine {

// { "center": [x, y, z], "size": [x, y, z] }
static void ReadField(const Value& p_value, const Scope& p_scope, Bounds& p_field) {
    Vector3 center, size;
    ReadField(p_value.As<Table>().Find("center"), p_scope, center);
    ReadField(p_value.As<Table>().Find("size"), p_scope, size);
    // Around takes half the size: center (0, 2, 0) with size (2, 4, 2) spans 0 to 4 in y.
    p_field = Bounds::Around(center, size / 2);
}

}  // namespace engine

namespace game {

REGISTER(WorldObjectBoundInfo)

static Vector3 AbsVector(const Vector3& p_vector) { return Max(p_vector, -p_vector); }

void WorldObjectBoundInfo::Init(Ref<WorldObject> p_mainObject) {
    WorldObjectMetaInfo::Init(p_mainObject);
    ReloadBound();
}

// ---- The box

void WorldObjectBoundInfo::SetGlobalScale(float p_scale, float p_snap) {
    Vector3 localScale = object().localScale();
    // The limits are scaled by the same factor as the object, so its current scale keeps its place
    // between them.
    for (Vector3* scale : {&defaultScale, &minScale, &maxScale, &localScale}) *scale = WorldHelper::SnapVector(*scale * p_scale, p_snap);
    object().SetLocalScale(localScale);
    ReloadBound();
}

void WorldObjectBoundInfo::ReloadBound() {
    // Only the object's local scale counts, not that of its parents. A box of (1, 2, 1) at scale 2
    // gives (2, 4, 2), and half of that is (1, 2, 1).
    boundScaledSize = Scale(bound.size(), object().localScale());
    halfBoundScaledSize = boundScaledSize / 2;
}

void WorldObjectBoundInfo::ClearBound() {
    // A box of size zero counts as empty, so the next EncapsulateBound replaces it.
    bound = {};
    ReloadBound();
}

void WorldObjectBoundInfo::EncapsulateBound(const Ref<WorldObjectBoundInfo>& p_target, bool p_useLocalMatrix) {
    if (!p_target) return;
    Bounds box = p_target->bound;
    if (p_useLocalMatrix) {
        const SceneObject& target = p_target->object();
        // Scales first and rotates second, the order in which the target's own transform applies
        // them.
        const auto carry = [&](const Vector3& p_vector) { return target.localRotation() * Scale(target.localScale(), p_vector); };
        // The position moves only the center. The half size is an extent, and its sign is dropped
        // because a rotation can turn components negative.
        box = Bounds::Around(target.localPosition() + carry(box.center()), AbsVector(carry(box.halfSize())));
    }
    // An empty box is replaced rather than extended, or its zero center would be included: a box
    // from 4 to 6 would grow to span 0 to 6.
    if (bound.size() == Vector3()) bound = box;
    else bound.Include(box);
    ReloadBound();
}

// ---- In world space

Vector3 WorldObjectBoundInfo::GetWorldVectorAlign(const Vector3& p_direction) const {
    const SceneObject& own = object();
    const Vector3 axes[] = {own.forward(), -own.forward(), own.up(), -own.up(), own.right(), -own.right()};
    // The index refers to the array above, so the order of the axes has to match the one the
    // helper uses. A negative index returns the direction unchanged.
    const int index = WorldHelper::GetWorldVectorAlignIndex(own, p_direction);
    return index < 0 ? p_direction : axes[index];
}

Bounds WorldObjectBoundInfo::GetWorldBounds(float p_worldExtend) const {
    // After a quarter turn about y, a half size of (1, 2, 3) covers (3, 2, 1) once the signs are
    // dropped. The extension is added afterwards, in world units.
    return Bounds::Around(boundWorldCenter(), AbsVector(object().VectorToWorld(bound.halfSize())) + Vector3::ONE * p_worldExtend);
}

std::array<Vector3, 8> WorldObjectBoundInfo::GetWorldBoundCorners(float p_worldExtend) const {
    // Divides by the scale, since ToWorld multiplies by it again: an extension of 0.5 at scale 2
    // is 0.25 here and 0.5 in the world.
    const Bounds box = Bounds::Around(bound.center(), bound.halfSize() + Divide(Vector3::ONE * p_worldExtend, object().localScale()));
    std::array<Vector3, 8> corners;
    // Index 5 has bits 0 and 2 set and gives max x, max y, max z. Index 2 gives min x, min y, min
    // z.
    for (std::size_t i = 0; i < corners.size(); ++i)
        corners[i] = object().ToWorld({i & 1 ? box.max.x : box.min.x, i & 2 ? box.min.y : box.max.y, i & 4 ? box.max.z : box.min.z});
    return corners;
}

// ---- Overlap

bool WorldObjectBoundInfo::IsNeighbor(const Ref<WorldObject>& p_other, float p_allowError) const {
    return p_other && p_other->boundInfo && IsOverlapWorldBound(p_other->boundInfo->GetWorldBounds(p_allowError));
}

bool WorldObjectBoundInfo::IsOverlapWorldBound(const Bounds& p_worldBounds) const {
    // Going to the local frame also undoes the scale, which is why the result is compared with the
    // unscaled box.
    return IsOverlapBound(Bounds::Around(object().ToLocal(p_worldBounds.center()), AbsVector(object().VectorToLocal(p_worldBounds.halfSize()))));
}

bool WorldObjectBoundInfo::IsContainPoint(std::span<const Vector3> p_worldPoints) const {
    // One point inside is enough, and an empty span gives false.
    return std::ranges::any_of(p_worldPoints, [this](const Vector3& p_point) { return bound.Contains(object().ToLocal(p_point)); });
}

// ---- Placing. Rays and overlap queries start from the center of the box: most things have their pivot at the bottom.

Vector3 WorldObjectBoundInfo::GetSnapToGrid(const Vector3& p_position, float p_snapGrid) const {
    // Puts the snap anchor on the grid instead of the pivot. With an anchor at 0.5 and a position
    // of 2.2, 2.7 is snapped; if that yields 3, the pivot ends at 2.5.
    return WorldHelper::SnapVector(p_position + GetWorldSnapVector(), p_snapGrid) - GetWorldSnapVector();
}

Vector3 WorldObjectBoundInfo::GetSnapToGrid(const Vector3& p_position, const Vector3& p_hitNormal, float p_snapGrid) const {
    return GetSnapToGrid(AvoidHit(p_position, p_hitNormal), p_snapGrid);
}

Vector3 WorldObjectBoundInfo::GetSnapToGridAvoidObject(const Vector3& p_position, const Vector3& p_hitNormal, float p_snapGrid) const {
    constexpr float SHRINK = 0.8f;  // keeps neighbours that merely touch out of the query
    Vector3 position = AvoidHit(p_position, p_hitNormal);
    // Queries the box as if the object already stood at the new position, not where it is now.
    const auto overlapping = Physics::FindInBox(position + object().VectorToWorld(bound.center()), halfBoundScaledSize * SHRINK, object().rotation(),
                                                LayerHelper::layerMaskWorldBuilderOverlap, Triggers::IGNORE);
    for (const Ref<Collider>& collider : overlapping) {
        const Ref<WorldObject> other = WorldHelper::GetWorldObject(collider, true);
        // Each push starts from the position the previous one left. The object's own colliders
        // must not push it.
        if (other && other->boundInfo && &other->object() != &object()) position = PushOutOf(*other->boundInfo, position);
    }
    return GetSnapToGrid(position, p_snapGrid);
}

Vector3 WorldObjectBoundInfo::PushOutOf(const WorldObjectBoundInfo& p_other, const Vector3& p_position) const {
    // Picks the side of the other box that this object's center is nearest to, so it leaves on
    // that side.
    const Vector3 axis = p_other.GetWorldVectorAlign(p_position + object().VectorToWorld(bound.center()) - p_other.boundWorldCenter());
    if (axis == Vector3()) return p_position;
    // Both calls return the face opposite to their direction, hence the two faces that look at
    // each other. With half sizes of 1, the other at 0 and this one at 1.5, they lie at 0.5 and 1,
    // so the object moves by 0.5 to 2.
    const Vector3 mine = GetBoundHitPointFromCenter(p_position, axis);
    const Vector3 theirs = p_other.GetBoundHitPointFromCenter(p_other.object().position(), -axis);
    return p_position + Project(theirs - mine, axis);
}

Vector3 WorldObjectBoundInfo::AvoidHit(const Vector3& p_point, const Vector3& p_hitNormal) const {
    // With an upward normal, the face point of a box 2 high around its pivot is 1 below, so the
    // object ends 1 above the hit.
    return p_point - GetBoundHitPointFromCenter({}, p_hitNormal);
}

Vector3 WorldObjectBoundInfo::GetBoundHitPointFromCenter(const Vector3& p_position, const Vector3& p_worldDirection) const {
    Vector3 onFace;
    // The ray starts at the center, inside the box, so it meets the face behind it. On a miss the
    // offset is zero and the result is p_position.
    IntersectRayHitBound(bound.center(), object().DirectionToLocal(p_worldDirection), onFace);
    return p_position + object().VectorToWorld(onFace);
}

bool WorldObjectBoundInfo::IntersectRayHitBound(const Vector3& p_rayPoint, const Vector3& p_rayDirection, Vector3& p_intersectPoint) const {
    const Ray ray{p_rayPoint, p_rayDirection};
    float distance = 0;
    // A zero direction counts as a miss. The point is then set to zero, so a caller may ignore the
    // result.
    const bool isHit = p_rayDirection != Vector3() && bound.Intersects(ray, distance);
    p_intersectPoint = isHit ? ray.At(distance) : Vector3();
    return isHit;
}

}  // namespace game
