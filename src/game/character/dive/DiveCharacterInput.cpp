/*
 * Turns the local player's keys, buttons and stick into moves, once per frame while input is
 * allowed. Parachute and dive go to the player as actions, whereas steering goes straight to the
 * locomotion. Init has to run first, and SetCamera before the first steering.
 */
#include "game/character/dive/DiveCharacterInput.h"

#include "engine/input/PlayKeys.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/dive/DiveCharacterLocomotion.h"
#include "game/character/dive/DivePlayerController.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(DiveCharacterInput)

void DiveCharacterInput::Init() {
    if (std::exchange(isInited, true)) return;
    if (!playerLocomotion) playerLocomotion = object().Get<DiveCharacterLocomotion>();
    if (!player) player = object().Get<DivePlayerController>();
}

void DiveCharacterInput::SetCamera(const Ref<SceneObject>& p_camera) {
    if (!p_camera) return;
    mainCam = p_camera;
    camera = p_camera->Get<Camera>();
}

void DiveCharacterInput::StartParachute() {
    if (player->isAllowParachute) player->OnMoveAction(Player_MoveAction::START_PARACHUTE);
}

void DiveCharacterInput::OnFrame() {
    if (!isAllowInput) return;
    const InputController& input = *InputController::instance;
    if (PlayKeys::IsDown(KeyCode::E) || IsInputJustPressed(input.GetInputButtonX())) StartParachute();
    HoldDive(CheckDiving());
    UpdateMoveInput();
}

bool DiveCharacterInput::CheckDiving() const { return isButtonHeld || InputController::instance->GetInputMainActionPress(); }

// Starts and stops diving. A press before the free fall has no effect.
void DiveCharacterInput::HoldDive(bool p_isHeld) {
    // Only a change gets past this line, so a held button sends one action instead of one per
    // frame. An early press is remembered too: a button held on into the free fall must be
    // released and pressed again to dive.
    if (std::exchange(isPressed_DoDive, p_isHeld) == p_isHeld) return;
    if (!p_isHeld) player->OnMoveAction(Player_MoveAction::STOP_DIVE);
    else if (player->playerState == Player_State::FREE_FALLING) player->OnMoveAction(Player_MoveAction::DIVE);
}

void DiveCharacterInput::UpdateMoveInput() {
    const bool isSteering = CheckKeyMoving();
    playerLocomotion->UpdateSteering(inputX, inputY);
    if (isSteering) UpdateKeyMovingTarget();
    else if (!isStopped) playerLocomotion->StopMovement(true, false);
    // StopMovement is thus called once after the stick is released, while the zero input above is
    // still passed on in each frame and lets the avatar level out.
    isStopped = !isSteering;
}

bool DiveCharacterInput::CheckKeyMoving() {
    const InputController& input = *InputController::instance;
    inputX = input.GetInputHorizontal();
    inputY = input.GetInputVertical();
    return isKeyMoving = inputX != 0 || inputY != 0;
}

void DiveCharacterInput::UpdateKeyMovingTarget() {
    // The direction depends on the camera and the target on the diver's position, so both are
    // found anew in each frame of steering.
    playerLocomotion->SetMoveTo(InputController::instance->FindTarget(object().position(), InputController::FindDirection(*mainCam, inputX, inputY)));
}

}  // namespace game
