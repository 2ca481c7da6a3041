#include "game/character/machine/MachineBaseInput.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/character/machine/MachineLocomotion.h"
#include "game/character/machine/MachinePlayerBaseController.h"

namespace game {

REGISTER(MachineBaseInput)

void MachineBaseInput::Init() {
    if (std::exchange(isInited, true)) return;
    if (!characterController) characterController = object().Get<MachinePlayerBaseController>();
    if (!locomotion) locomotion = object().Get<MachineLocomotion>();
    FindCamera();
}

void MachineBaseInput::FindCamera() {
    if (!camera) camera = Camera::Main();
    if (!mainCam && camera) mainCam = &camera->object();
}

void MachineBaseInput::OnFrame() {
    if (!isAllowControl) return;
    CheckMoving();
    UpdateMovingTarget();
}

bool MachineBaseInput::CheckKeyMoving() {
    isKeyMoving = false;
    const InputController& input = *InputController::instance;
    if (!isAllowControl || !isAllowKeyControl || !input.CheckAllowPlayerMovement()) return false;
    const bool isTyping = InputController::isUsingInputText();
    inputHorizontal = isTyping ? 0 : Input::Axis("Horizontal");
    inputVertical = isTyping ? 0 : Input::Axis("Vertical");
    inputAltHorizontal = isTyping ? 0 : Input::Axis("AltHorizontal");
    inputAltVertical = isTyping ? 0 : Input::Axis("AltVertical");
    return isKeyMoving = inputHorizontal != 0 || inputVertical != 0 || inputAltHorizontal != 0 || inputAltVertical != 0;
}

// A finger that rests on the ground leads the machine there; one that moves turns the camera.
bool MachineBaseInput::CheckMouseTouchMoving() {
    const InputController& input = *InputController::instance;
    isMouseTouchMoving = false;
    if (!isAllowControl || !isAllowMouseTouchControl || !input.CheckAllowPlayerMovement()) return false;
    if (!input.isHasMainTouch() || !input.isLessThanTwoTouch()) return false;
    locomotion->StopFollowTarget();
    return isMouseTouchMoving = !input.isOverUI && input.isLongPress() && !input.isBigMovement();
}

void MachineBaseInput::UpdateMovingTarget() {
    if (isKeyMoving) UpdateKeyMovingTarget();
    else if (isMouseTouchMoving) UpdateMouseTouchMovingTarget();
    if (!characterController || !characterController->syncTransform) return;
    if (locomotion->isTriggerMove) characterController->syncTransform->SetTarget(locomotion->target);
    else characterController->syncTransform->SetNoTarget();
}

void MachineBaseInput::UpdateKeyMovingTarget() {
    const Vector3 direction = InputController::FindDirection(*mainCam, inputHorizontal, inputVertical);
    locomotion->SetMoveTo(InputController::instance->FindTarget(object().position(), direction));
}

void MachineBaseInput::UpdateMouseTouchMovingTarget() { locomotion->SetMoveTo(InputController::instance->raycastHit.point); }

}  // namespace game
