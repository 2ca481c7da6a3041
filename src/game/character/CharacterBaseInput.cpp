#include "game/character/CharacterBaseInput.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"

namespace game {

REGISTER(CharacterBaseInput)

void CharacterBaseInput::Init() {
    if (std::exchange(isInited, true)) return;
    ReloadCharacterControl();
    if (!locomotion) locomotion = object().Get<CharacterLocomotion>();
    if (!camera) camera = Camera::Main();
    if (!mainCam && camera) mainCam = &camera->object();
}

void CharacterBaseInput::ReloadCharacterControl() {
    if (!characterController) characterController = object().Get<CharacterBaseController>();
}

void CharacterBaseInput::OnFrame() {
    if (!isAllowControl || locomotion->isOnVehicle || locomotion->isOnMount) return;
    if (CheckActiveJump()) locomotion->Jump();
    locomotion->SetManualCrouching(CheckCrouching());
    CheckMoving();
    UpdateMovingTarget();
}

bool CharacterBaseInput::CheckMoving() { return CheckKeyMoving() || CheckMouseTouchMoving(); }

// Until there is a source of input nothing is pressed.
bool CharacterBaseInput::CheckKeyMoving() { return false; }
bool CharacterBaseInput::CheckMouseTouchMoving() { return false; }
bool CharacterBaseInput::CheckActiveJump() { return false; }
bool CharacterBaseInput::CheckCrouching() { return false; }
void CharacterBaseInput::UpdateMovingTarget() {}
void CharacterBaseInput::UpdateKeyMovingTarget() {}
void CharacterBaseInput::UpdateMouseTouchMovingTarget() {}

}  // namespace game
