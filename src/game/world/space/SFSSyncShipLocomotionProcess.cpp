/*
 * Turns each received transform into a follow point for the ship's locomotion instead of placing
 * the ship there; without a locomotion, the position is left to the base class.
 */
#include "game/world/space/SFSSyncShipLocomotionProcess.h"

#include "engine/object/Register.h"
#include "game/world/space/ShipLocomotion.h"

namespace game {

REGISTER(SFSSyncShipLocomotionProcess)

void SFSSyncShipLocomotionProcess::SetLocomotion(const Ref<ShipLocomotion>& p_locomotion) { locomotion = p_locomotion; }

void SFSSyncShipLocomotionProcess::CallDestroy() {
    locomotion = nullptr;
    SFSSyncTransformProcess::CallDestroy();
}

void SFSSyncShipLocomotionProcess::ProcessPosition() {
    if (locomotion) isChangeTarget = true;  // keeps ordering the ship to the received position in each frame
    else SFSSyncTransformProcess::ProcessPosition();
}

void SFSSyncShipLocomotionProcess::ProcessTarget() {
    constexpr float STOP_DISTANCE = 0.01f;
    // Following a point clears followTarget, so on arrival ReachFollowTarget ends the following
    // unless EventReachTarget decides otherwise.
    if (locomotion) locomotion->AutoFollow(isHasTarget ? lastTarget : lastPos, STOP_DISTANCE, false);
}

}  // namespace game
