/*
 * Turns keys, gamepad and on-screen controls into dive actions and steering for the local diver.
 * While isAllowInput is set, each frame first sends the single actions to the player controller,
 * then the steering to the locomotion. Init must have found both, and SetCamera must have stored a
 * camera, before the diver is steered.
 */
#include "game/character/dive/WorldDiveCharacterInput.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/dive/WorldDiveCharacterLocomotion.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(WorldDiveCharacterInput)

void WorldDiveCharacterInput::Init() {
    // A second call returns here, and references that were set beforehand are kept.
    if (std::exchange(isInited, true)) return;
    if (!playerLocomotion) playerLocomotion = object().Get<WorldDiveCharacterLocomotion>();
    if (!player) player = object().Get<WorldDivePlayerController>();
}

void WorldDiveCharacterInput::SetCamera(const Ref<SceneObject>& p_camera) {
    if (!p_camera) return;
    mainCam = p_camera;
    camera = p_camera->Get<Camera>();
}

void WorldDiveCharacterInput::StartParachute() { player->OnMoveAction(Player_MoveAction::START_PARACHUTE); }

void WorldDiveCharacterInput::DoDive() {
    // A dive starts only in free fall, but StopDive does not check the phase, so a late release
    // still gets through.
    if (player->playerState == Player_State::FREE_FALLING) player->OnMoveAction(Player_MoveAction::DIVE);
}

void WorldDiveCharacterInput::StopDive() { player->OnMoveAction(Player_MoveAction::STOP_DIVE); }

void WorldDiveCharacterInput::OnFrame() {
    if (!isAllowInput) return;
    const InputController& input = *InputController::instance;
    const bool isTyping = InputController::isUsingInputText();
    if (!isTyping && (Input::IsDown(KeyCode::E) || IsInputJustPressed(input.GetInputButtonX()))) StartParachute();
    const InputPressState dive = input.GetInputMainAction();
    if (dive == InputPressState::JUST_DOWN && !isTyping) DoDive();
    // Not blocked by typing, so that a dive begun before a text field was opened can still end.
    if (dive == InputPressState::JUST_UP) StopDive();
    UpdateMoveInput();
}

void WorldDiveCharacterInput::UpdateMoveInput() {
    const bool isSteering = CheckKeyMoving();
    playerLocomotion->UpdateSteering(inputX, inputY);
    // StopMovement is called only in the first frame without steering, not in each idle one.
    if (isSteering) UpdateKeyMovingTarget();
    else if (!isStopped) playerLocomotion->StopMovement(true, false);
    isStopped = !isSteering;
}

bool WorldDiveCharacterInput::CheckKeyMoving() {
    const InputController& input = *InputController::instance;
    const bool isTyping = InputController::isUsingInputText();
    // Typing gives 0 on both axes, so it stops the diver in the same way as letting go of the
    // stick.
    inputX = isTyping ? 0 : input.GetInputHorizontal();
    inputY = isTyping ? 0 : input.GetInputVertical();
    return isKeyMoving = inputX != 0 || inputY != 0;
}

void WorldDiveCharacterInput::UpdateKeyMovingTarget() {
    playerLocomotion->SetMoveTo(InputController::instance->FindTarget(object().position(), InputController::FindDirection(*mainCam, inputX, inputY)));
}

}  // namespace game
