/*
 * Answers geometric questions about a realm: a random point in a collider, free space above a
 * floor, the world object beside a collider, and vectors matched to axes or steps. The functions
 * do not call on any changing state, so they can be used in any order. HasRoom asks the physics
 * engine, while the vector functions only calculate.
 */
#include "game/world/WorldHelper.h"

#include <algorithm>

#include "engine/object/SceneObject.h"
#include "engine/physics/Physics.h"
#include "game/core/LayerHelper.h"
#include "game/world/objects/WorldObjectLinker.h"

namespace game {

Vector3 WorldHelper::GetWorldRandomInside(const Collider& p_collider) { return p_collider.object().ToWorld(GetLocalRandomInside(p_collider)); }

Ref<WorldObject> WorldHelper::GetWorldObject(const Ref<Collider>& p_collider, bool p_mainObject) {
    const Ref<WorldObject> found = p_collider ? p_collider->object().Get<WorldObject>() : nullptr;
    const Ref<WorldObjectLinker> linker = p_mainObject ? found.As<WorldObjectLinker>() : nullptr;
    return linker ? linker->mainObject : found;
}

bool WorldHelper::HasRoom(const Vector3& p_floor, const Vector3& p_halfSize, LayerMask p_others) {
    static const LayerMask BUILT{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_BUILDING, LayerHelper::LAYER_DYNAMIC_BUILDING,
                                 LayerHelper::LAYER_OBJECT, FindLayer("Tree")};  // parasols and their tables are trees, too
    constexpr float ABOVE_FLOOR = 0.1f;                                          // metres
    // The box is centred at half its height plus 0.1 m, which keeps it off the floor: for an
    // avatar with a half height of 0.7 it spans 0.1 to 1.5 m above the feet.
    return Physics::FindInBox(p_floor + Vector3::UP * (p_halfSize.y + ABOVE_FLOOR), p_halfSize, {}, BUILT | p_others, Triggers::IGNORE).empty();
}

int WorldHelper::GetWorldVectorAlignIndex(const SceneObject& p_object, const Vector3& p_direction) {
    if (p_direction == Vector3()) return -1;
    const Vector3 local = p_object.DirectionToLocal(p_direction);
    // The order of the entries is the result: a local direction of (0.2, 0, -0.9) has its largest
    // entry, 0.9, at index 1, which is back. On a tie the first entry wins.
    const float alongAxis[] = {local.z, -local.z, local.y, -local.y, local.x, -local.x};
    return static_cast<int>(std::ranges::max_element(alongAxis) - alongAxis);
}

Vector3 WorldHelper::SnapVector(const Vector3& p_vector, float p_snap) {
    return {SnapNumber(p_vector.x, p_snap), SnapNumber(p_vector.y, p_snap), SnapNumber(p_vector.z, p_snap)};
}

Vector3 WorldHelper::RoundVector3(const Vector3& p_vector) {
    return {Round(p_vector.x * 1000) / 1000, Round(p_vector.y * 1000) / 1000, Round(p_vector.z * 1000) / 1000};
}

}  // namespace game
