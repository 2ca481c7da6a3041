/*
 * Turns keys or a resting finger into a target for the machine's motor. OnFrame lets the base
 * class decide whether the machine moves, then updates the target. The Check methods gate the
 * input, and the matching Update methods hand the motor a point to move to.
 */
#include "game/character/machine/MachineBaseInput.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/character/machine/MachineLocomotion.h"
#include "game/character/machine/MachinePlayerBaseController.h"

namespace game {

REGISTER(MachineBaseInput)

void MachineBaseInput::Init() {
    // The flag is set before the work, so repeated calls do nothing. References that were assigned
    // beforehand are kept.
    if (std::exchange(isInited, true)) return;
    if (!characterController) characterController = object().Get<MachinePlayerBaseController>();
    if (!locomotion) locomotion = object().Get<MachineLocomotion>();
    MovementInput::Init();
}

void MachineBaseInput::OnFrame() {
    if (!isAllowControl()) return;
    CheckMoving();
    UpdateMovingTarget();
}

// Stores the axes that UpdateKeyMovingTarget reads, so it has to run first. If control is refused,
// the axes keep their previous values.
bool MachineBaseInput::CheckKeyMoving() {
    const InputController& input = *InputController::instance;
    if (!isAllowControl() || !isAllowKeyControl || !input.CheckAllowPlayerMovement()) return false;
    inputHorizontal = Input::Axis("Horizontal");
    inputVertical = Input::Axis("Vertical");
    inputAltHorizontal = Input::Axis("AltHorizontal");
    inputAltVertical = Input::Axis("AltVertical");
    return inputHorizontal != 0 || inputVertical != 0 || inputAltHorizontal != 0 || inputAltVertical != 0;
}

// A finger that rests on the ground steers the machine there. A finger that moves turns the camera.
bool MachineBaseInput::CheckMouseTouchMoving() {
    const InputController& input = *InputController::instance;
    if (!isAllowControl() || !input.CheckAllowPlayerMovement()) return false;
    if (!input.isHasMainTouch() || !input.isLessThanTwoTouch()) return false;
    // A single touch ends the following at once, before it is long enough to steer.
    locomotion->StopFollowTarget();
    // With the default limits, a finger held for 0.4 seconds that has strayed 10 pixels steers,
    // but one that has strayed 40 does not.
    return !input.isOverUI && input.isLongPress() && !input.isBigMovement();
}

void MachineBaseInput::UpdateKeyMovingTarget() {
    const Vector3 direction = InputController::FindDirection(*mainCam, inputHorizontal, inputVertical);
    locomotion->SetMoveTo(InputController::instance->FindTarget(object().position(), direction));
}

void MachineBaseInput::UpdateMouseTouchMovingTarget() { locomotion->SetMoveTo(InputController::instance->raycastHit.point); }

void MachineBaseInput::ReportTarget() {
    if (characterController) locomotion->SendTarget(characterController->syncTransform);
}

}  // namespace game
