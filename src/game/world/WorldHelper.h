#pragma once

#include "engine/physics/Collider.h"
#include "game/world/objects/WorldObject.h"

namespace game {

// Geometry that realms and builders share.
struct WorldHelper {
    // A random point in a box or a sphere; any other collider gives its origin.
    static Vector3 GetLocalRandomInside(const Collider& p_collider) { return p_collider.RandomPoint(); }
    static Vector3 GetWorldRandomInside(const Collider& p_collider);

    // Returns whether a box could stand there without touching anything that is built, or that is on p_others. The ground itself does not count.
    static bool HasRoom(const Vector3& p_floor, const Vector3& p_halfSize, LayerMask p_others = {});
    static bool HasRoomForAvatar(const Vector3& p_feet) { return HasRoom(p_feet, {0.25f, 0.7f, 0.25f}); }

    // Returns the world object beside a collider. With p_mainObject, a linker is replaced by the main object that it belongs to.
    static Ref<WorldObject> GetWorldObject(const Ref<Collider>& p_collider, bool p_mainObject);
    template <class T> static Ref<T> GetObjectAction(const Ref<Collider>& p_collider, bool p_checkMainObject) {
        const Ref<T> own = p_collider ? p_collider->object().Get<T>() : nullptr;
        const Ref<WorldObject> main = own || !p_checkMainObject ? nullptr : GetWorldObject(p_collider, true);
        return main ? main->GetAction<T>() : own;
    }

    // The object's axis nearest to a direction: 0 forward, 1 back, 2 up, 3 down, 4 right, 5 left; -1 for a zero direction.
    static int GetWorldVectorAlignIndex(const SceneObject& p_object, const Vector3& p_direction);

    // Rounds to the nearest multiple of p_snap, halves to even, without float noise past the fourth decimal. A step of 0 changes nothing.
    static float SnapNumber(float p_value, float p_snap) { return p_snap > 0 ? Round(Round(p_value / p_snap) * p_snap * 10000) / 10000 : p_value; }
    static Vector3 SnapVector(const Vector3& p_vector, float p_snap);
    static Vector3 RoundVector3(const Vector3& p_vector);  // rounds to three decimals, as positions are stored
};

}  // namespace game
