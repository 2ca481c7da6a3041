#pragma once

#include "game/world/objects/machines/WorldComponentPushForce.h"

namespace game {

// A wing, which lifts a machine and pushes it forward, provided that the machine has wings on both sides.
class WorldComponentWing : public WorldComponentPushForce {
    EXPOSE(WorldComponentWing, WorldComponentPushForce)
public:
    bool isLeftWing = false, isRightWing = false;
    bool isHasOppositeWings = false, isHasEqualOppositeWings = false;

    void SetWingSide(const SceneObject& p_center);
    using WorldComponentPushForce::ActiveForce;
    void ActiveForce(const Vector3& p_position) override;
    float GetMaxForce() const override;
    WorldObjectForceDirection CalculateForceDirectionFromCenterObject(const SceneObject& p_center) override;
};

}  // namespace game
