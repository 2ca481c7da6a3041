#pragma once

#include <array>
#include <span>

#include "engine/maths/Bounds.h"
#include "game/world/objects/WorldObjectMetaInfo.h"

namespace game {

// The bounding box of a world object in its own frame, with its scale limits and anchors. Builders use it to rest an object on a surface, to keep it
// out of its neighbours and to snap it to the grid. Groups use it to find blocks that touch, and their weight.
class WorldObjectBoundInfo : public WorldObjectMetaInfo {
    EXPOSE(WorldObjectBoundInfo, WorldObjectMetaInfo, defaultScale, minScale, maxScale, bound, groundAnchor, snapAnchor, isOnlyAllowMoveRotate)
public:
    Vector3 defaultScale = Vector3::ONE, minScale = Vector3::ONE, maxScale = Vector3::ONE;
    Bounds bound;                      // unscaled
    Vector3 groundAnchor, snapAnchor;  // the points that rest on the ground, and on the grid
    bool isOnlyAllowMoveRotate = false;

    Vector3 boundScaledSize, halfBoundScaledSize;  // updated by ReloadBound
    Vector3 boundSize() const { return bound.size(); }
    Vector3 boundWorldCenter() const { return object().ToWorld(bound.center()); }
    float radius() const { return (halfBoundScaledSize.x + halfBoundScaledSize.y + halfBoundScaledSize.z) / 3; }

    void Init(Ref<WorldObject> p_mainObject) override;
    void ReloadDefaultScale() { object().SetLocalScale(defaultScale); }
    void SetGlobalScale(float p_scale, float p_snap);  // also scales the limits
    void ReloadBound();
    void ClearBound();
    // Extends the bounds by another box. With p_useLocalMatrix, that is the box of an object below this one.
    void EncapsulateBound(const Ref<WorldObjectBoundInfo>& p_target, bool p_useLocalMatrix);

    // ---- In world space
    Vector3 GetWorldGroundAnchor() const { return object().ToWorld(groundAnchor); }
    Vector3 GetWorldSnapAnchor() const { return object().ToWorld(snapAnchor); }
    Vector3 GetWorldGroundVector() const { return object().VectorToWorld(groundAnchor); }
    Vector3 GetWorldSnapVector() const { return object().VectorToWorld(snapAnchor); }
    Vector3 GetWorldGroundToSnapVector() const { return object().VectorToWorld(snapAnchor - groundAnchor); }
    Vector3 GetWorldVectorAlign(const Vector3& p_direction) const;  // the nearest of the object's six axes
    Bounds GetWorldBounds(float p_worldExtend = 0) const;           // exact for quarter turns
    // Bit 0 of the index is set on the right, bit 1 at the bottom, bit 2 in front.
    std::array<Vector3, 8> GetWorldBoundCorners(float p_worldExtend = 0) const;

    // ---- Overlap. Boxes that touch count as overlapping.
    bool IsNeighbor(const Ref<WorldObject>& p_other, float p_allowError) const;
    bool IsOverlapWorldBound(const Bounds& p_worldBounds) const;
    bool IsOverlapBound(const Bounds& p_box) const { return bound.Intersects(p_box); }
    bool IsContainPoint(std::span<const Vector3> p_worldPoints) const;

    // ---- Placing. Each function returns a position for the object. With a grid of 0 it does not snap.
    Vector3 GetSnapToGrid(const Vector3& p_position, float p_snapGrid) const;
    Vector3 GetSnapToGrid(const Vector3& p_position, const Vector3& p_hitNormal, float p_snapGrid) const;
    Vector3 GetSnapToGridAvoidObject(const Vector3& p_position, const Vector3& p_hitNormal, float p_snapGrid) const;
    Vector3 AvoidHit(const Vector3& p_point, const Vector3& p_hitNormal) const;  // puts the object's face onto the point

    // Returns a point on the face opposite to p_worldDirection, if the object stood at p_position.
    Vector3 GetBoundHitPointFromCenter(const Vector3& p_position, const Vector3& p_worldDirection) const;
    // Works in the object's frame. For a ray that starts inside the box, the point lies behind its origin.
    bool IntersectRayHitBound(const Vector3& p_rayPoint, const Vector3& p_rayDirection, Vector3& p_intersectPoint) const;

private:
    Vector3 PushOutOf(const WorldObjectBoundInfo& p_other, const Vector3& p_position) const;
};

}  // namespace game
