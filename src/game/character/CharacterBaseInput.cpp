/*
 * Each frame, OnFrame reads jump, crouch and movement input and hands the outcome to locomotion,
 * which does the moving. CheckKeyMoving stores the stick in inputX and inputY, from which
 * FindDirection builds a direction and UpdateKeyMovingTarget a target point, so the stick must be
 * read before the target is computed. Init has to run before the first frame, because OnFrame
 * relies on locomotion being set, whereas characterController may be absent.
 */
#include "game/character/CharacterBaseInput.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"

namespace game {

REGISTER(CharacterBaseInput)

void CharacterBaseInput::Init() {
    // The exchange sets the flag and yields its former value, so a repeated call ends here.
    if (std::exchange(isInited, true)) return;
    ReloadCharacterControl();
    if (!locomotion) locomotion = object().Get<CharacterLocomotion>();
    MovementInput::Init();
}

void CharacterBaseInput::ReloadCharacterControl() {
    if (!characterController) characterController = object().Get<CharacterBaseController>();
}

void CharacterBaseInput::OnFrame() {
    if (!isAllowControl() || locomotion->isOnVehicle || locomotion->isOnMount) return ReportTarget();  // or it would keep moving for other clients
    if (CheckActiveJump()) JumpOrStandUp();
    // Passed on in both states, so letting go of the key also ends the manual crouch.
    locomotion->SetManualCrouching(CheckCrouching());
    CheckMoving();
    UpdateMovingTarget();
}

bool CharacterBaseInput::CheckActiveJump() { return InputController::instance->GetInputMainActionJustPress(); }

void CharacterBaseInput::JumpOrStandUp() {
    // A character with a lockPosition is released by an event instead of jumping.
    if (characterController && characterController->lockPosition)
        EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, &object(), characterController->lockPosition, true);
    else locomotion->Jump();
}

bool CharacterBaseInput::CheckCrouching() { return InputController::instance->GetInputModifyKeyActionPress(); }

bool CharacterBaseInput::CheckKeyMoving() {
    const InputController& input = *InputController::instance;
    if (!isAllowControl() || !isAllowKeyControl || !input.CheckAllowPlayerMovement()) return false;
    if (InputController::isUsingInputText()) {
        inputX = inputY = 0;
        return false;
    }
    inputX = input.GetInputHorizontal();
    inputY = input.GetInputVertical();
    // The held buttons alone count as movement in water, so a swimmer can rise or dive with the
    // stick centred.
    const bool isRisingOrDiving = locomotion->isInWater && (input.GetInputMainActionPress() || input.GetInputModifyKeyActionPress());
    return inputX != 0 || inputY != 0 || isRisingOrDiving;
}

void CharacterBaseInput::UpdateKeyMovingTarget() {
    const InputController& input = *InputController::instance;
    const Vector3 place = object().position(), direction = FindDirection();
    Vector3 target = input.FindTarget(place, direction);
    if (locomotion->isInWater) target.y = place.y + direction.y * input.raycastDistance;  // a wall must not keep a swimmer from diving or rising
    locomotion->SetMoveTo(target, true);
}

// The direction in which a swimmer moves. The camera's default pitch looks slightly down on the player, and must not make them dive.
static Vector3 SwimmingForward(const SceneObject& p_camera) {
    constexpr float DIVING_PITCH = -0.5f;  // the sine of 30 degrees below the horizon
    const Vector3 forward = p_camera.forward();
    // Looking 20 degrees down gives y = -0.34, which is levelled and stretched back to length 1;
    // 40 degrees down gives -0.64 and is kept. Looking up is never levelled.
    return forward.y < 0 && forward.y > DIVING_PITCH ? forward.flat().normalized() : forward;
}

// Walkers move along the camera's heading, swimmers also along its pitch. Crouching dives, as does pulling the stick back.
Vector3 CharacterBaseInput::FindDirection() const {
    const InputController& input = *InputController::instance;
    if (!locomotion->isInWater) return InputController::FindDirection(*mainCam, inputX, inputY);
    const Vector3 right = mainCam->right(), forward = SwimmingForward(*mainCam);
    const Vector3 rise = input.GetInputMainActionPress() ? Vector3::UP : Vector3();
    // Tested first, so diving wins over a held jump button. The least forward share of 0.2 keeps
    // some headway: with a centred stick and a level view, the result points almost straight down.
    if (input.GetInputModifyKeyActionPress() || inputY <= -0.7f)
        return (right * inputX + forward * std::max(inputY, 0.2f) - Vector3::UP).normalized();
    // A slight pull back does not reverse the swimmer: with inputY at -0.5 and a level view, both
    // terms are 0.5 long, which leads forward and down at 45 degrees.
    if (inputY < 0) return (right * inputX - forward * inputY + Vector3::UP * inputY).normalized();
    return (right * inputX + forward * inputY + rise).normalized();
}

void CharacterBaseInput::UpdateMouseTouchMovingTarget() {
    const InputController& input = *InputController::instance;
    // WaterControl lets a swimmer rise only if moveDirection.y exceeds RISES_TO, which is 8, hence
    // a lift of 10.
    const float rise = locomotion->isInWater && input.GetInputMainActionPress() ? 10 : 0;
    locomotion->SetMoveTo(input.raycastHit.point + Vector3::UP * rise, true);
}

void CharacterBaseInput::ReportTarget() {
    if (characterController && characterController->playerController) locomotion->SendTarget(characterController->playerController->syncTransform);
}

}  // namespace game
