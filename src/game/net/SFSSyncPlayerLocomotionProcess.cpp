/*
 * Turns received positions into targets that the character walks to, and leaves the last short
 * distance to the base class. Without a locomotion, positions go straight to the base class.
 */
#include "game/net/SFSSyncPlayerLocomotionProcess.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"

namespace game {

REGISTER(SFSSyncPlayerLocomotionProcess)

void SFSSyncPlayerLocomotionProcess::CallDestroy() {
    locomotion = nullptr;
    SFSSyncTransformProcess::CallDestroy();
}

void SFSSyncPlayerLocomotionProcess::ProcessPosition() {
    if (!locomotion) return SFSSyncTransformProcess::ProcessPosition();
    isChangePos = false;
    // A target that is already waiting wins over the position.
    if (isChangeTarget) return;
    isChangeTarget = isHasTarget = true;
    lastTarget = lastPos;
}

void SFSSyncPlayerLocomotionProcess::ProcessTarget() {
    isChangeTarget = false;
    if (!locomotion) return;
    const Vector3 target = isHasTarget ? lastTarget : lastPos;
    // Close enough: walking there would be too coarse, so the base class takes over.
    if (Distance(object().position(), target) < (isHasTarget ? 0.3f : 0.1f)) SFSSyncTransformProcess::ProcessPosition();
    else locomotion->AutoFollow(target, locomotion->stopMoveDistance, true);
}

}  // namespace game
