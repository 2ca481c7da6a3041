/*
 * Lets a wing push at a position only while isHasOppositeWings is set, and turns an upward push
 * into a vertical lift that ignores the wing's tilt and size. GetMaxForce follows the same cases,
 * so that its figure fits the force applied.
 */
#include "game/world/objects/machines/WorldComponentWing.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentWing)

void WorldComponentWing::SetWingSide(const SceneObject& p_center) {
    // A wing straight ahead of the center has an angle of 0 and belongs to neither side.
    const float side = SignedAngle(p_center.forward(), object().position() - p_center.position(), p_center.up());
    isLeftWing = side < 0;
    isRightWing = side > 0;
}

void WorldComponentWing::ActiveForce(const Vector3& p_position) {
    isForceActivated = true;
    if (!isHasOppositeWings) return;
    if (forceDirectionFromCenter != WorldObjectForceDirection::UPWARD) return WorldComponentPushForce::ActiveForce(p_position);
    if (rigid) rigid->AddForceAt(Vector3::UP * (maxForce * forceMultiplier * powerRelease), p_position, forceMode);
    ActiveForceEffect();
}

float WorldComponentWing::GetMaxForce() const {
    if (!isHasOppositeWings) return 0;
    const float full = WorldComponentPushForce::GetMaxForce();
    // Takes out the size again, since the vertical lift in ActiveForce does not contain it.
    return forceDirectionFromCenter == WorldObjectForceDirection::UPWARD ? full / forceSize : full;
}

WorldObjectForceDirection WorldComponentWing::CalculateForceDirectionFromCenterObject(const SceneObject& p_center) {
    // A wing mounted upside down thus lifts as well.
    if (WorldComponentPushForce::CalculateForceDirectionFromCenterObject(p_center) == WorldObjectForceDirection::DOWNWARD)
        forceDirectionFromCenter = WorldObjectForceDirection::UPWARD;
    return forceDirectionFromCenter;
}

}  // namespace game
