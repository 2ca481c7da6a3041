/*
 * Keeps the state of one sky diver and carries out its moves. OnMoveAction hands an action to the
 * listener or, without one, to DoActionMove, which sets the state and the poses and, for the local
 * diver, drives the motor. One action can lead to the next: JUMP_OFF reaches JumpOffPlatform,
 * which reports FREE_FALL. SetUserData has to come before InitPlayer, which depends on the user.
 */
#include "game/character/dive/DivePlayerController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/DiveCharacterController.h"
#include "game/character/dive/DiveCharacterInput.h"
#include "game/character/dive/DiveCharacterLocomotion.h"

namespace game {

REGISTER(DivePlayerController)

void DivePlayerController::SetUserData(const Shared<UserData>& p_user) {
    PlayerBaseController::SetUserData(p_user);
    if (isMe() && !playerInput) playerInput = AddInput();
}

Ref<DiveCharacterInput> DivePlayerController::AddInput() { return &object().Add<DiveCharacterInput>(); }

void DivePlayerController::InitPlayer() {
    playerState = Player_State::NONE;
    // DivePlayerDetection alerts just the local diver, who has to wait for AllowParachute. For
    // another player's diver the parachute must be allowed from the start, or its action would be
    // refused.
    isAllowParachute = !isMe();
    characterController->AddSyncToBodyHolder(*this);
    characterController->AddParachuteToAvatar();
    characterController->ResetCamLookAt();
    playerLocomotion->Init(*this);
    playerLocomotion->SetCharacterController(characterController);
    // Forces and gravity do not move a kinematic body, so another player's diver does not fall by
    // the physics here.
    if (!isMe()) playerLocomotion->player_rigidBody->isKinematic = true;
}

void DivePlayerController::EnableInput() {
    if (!isMe()) return;
    if (playerCamera) playerInput->SetCamera(playerCamera->camera_body);
    else if (const Ref<Camera> main = Camera::Main()) playerInput->SetCamera(&main->object());
    playerInput->EnableInput();
}

// ---- Actions

void DivePlayerController::OnMoveAction(Player_MoveAction p_action) {
    if (EventMoveAction) EventMoveAction(p_action);
    else DoActionMove(p_action);
}

void DivePlayerController::DoActionMove(Player_MoveAction p_action) {
    switch (p_action) {
        case Player_MoveAction::NONE: break;
        case Player_MoveAction::RUN: playerLocomotion->StartRunning(isMe()); break;
        case Player_MoveAction::JUMP_OFF:
            characterController->RunningAnim(false);
            characterController->JumpAnim();
            if (isMe()) playerLocomotion->JumpOffPlatform();
            break;
        case Player_MoveAction::FREE_FALL: FreeFall(); break;
        case Player_MoveAction::DIVE:
        case Player_MoveAction::STOP_DIVE:
            // Once the state has reached GLIDING both actions are dropped. StartParachute has
            // ended the dive pose by then, so a late release of the button is not missed.
            if (!isBelowAlert()) Dive(p_action == Player_MoveAction::DIVE);
            break;
        case Player_MoveAction::START_PARACHUTE: StartParachute(); break;
        case Player_MoveAction::LAND_GOOD: LandPlayer(true); break;
        case Player_MoveAction::LAND_BAD: LandPlayer(false); break;
    }
}

void DivePlayerController::FreeFall() {
    if (isMe() && !Audio::IsPlaying("sky_player_falling")) Audio::Play("sky_player_falling");  // called for both the run and the jump
    playerState = Player_State::FREE_FALLING;
    characterController->FreeFallAnim(true);
}

void DivePlayerController::Dive(bool p_dives) {
    if (isMe() && p_dives) playerLocomotion->Dive();
    else if (isMe()) playerLocomotion->StopDive(false);
    characterController->DiveAnim(p_dives);
}

bool DivePlayerController::StartParachute() {
    // The motor has conditions of its own and may refuse, for example before the fake gravity has
    // started. State and permission then stay as they are, and the player can try again.
    if (!isAllowParachute || (isMe() && !playerLocomotion->StartParachute())) return false;
    // The local diver's parachute is opened by the motor's OpenParachute after its delay, so
    // playing it here as well would start it too early.
    if (!isMe()) characterController->PlayParachuteDeploymentAnim();
    playerState = Player_State::GLIDING;
    characterController->DiveAnim(false);
    characterController->ActivateParachuteAnim();
    characterController->FreeFallAnim(false);
    playerLocomotion->player_rigidBody->isKinematic = false;
    isAllowParachute = false;
    return true;
}

void DivePlayerController::OnParachuteAlert() {
    // The input starts a dive only in the state FREE_FALLING, so from here on a new press no
    // longer dives.
    playerState = Player_State::LANDING;
    Audio::Play("sky_parachute_alert");
    if (playerCamera) playerCamera->HideCloudBGVFX(true);
    AllowParachute();
    playerLocomotion->StopDive(true);
    characterController->DiveAnim(false);
    EventParachuteAlert();
}

void DivePlayerController::ForceParachute() {
    AllowParachute();  // in case no alert has allowed it before
    OnMoveAction(Player_MoveAction::START_PARACHUTE);
}

void DivePlayerController::AllowParachute() {
    // The input and StartParachute check this flag, while the motor checks its own, so the local
    // diver needs both.
    isAllowParachute = true;
    playerLocomotion->Switch_AllowParachute(true);
}

void DivePlayerController::ZoomOutCamera() {
    if (playerCamera) playerCamera->ZoomOutCamera();
}

// ---- Landing

void DivePlayerController::LandPlayer(bool p_isSuccess) {
    // A landing may be reported more than once, for example by an action and by a collision. The
    // poses and OnLanded must follow just the first.
    if (playerState == Player_State::LANDED) return;
    playerState = Player_State::LANDED;
    characterController->FreeFallAnim(false);
    characterController->LandingAnim(true);
    characterController->PlayParachuteHideAnim();
    characterController->ResetAvatarTilt();
    if (isMe()) {
        playerLocomotion->Land();
        playerInput->DisableInput();
        // Land leaves the fake gravity on; without this line Fall would go on setting the downward
        // speed in each step.
        playerLocomotion->Switch_FakeGravity(false);
        isAllowParachute = false;
    }
    OnLanded(p_isSuccess);
}

void DivePlayerController::CallDestroy() {
    PlayerBaseController::CallDestroy();
    EventParachuteAlert = nullptr;
    EventMoveAction = nullptr;
}

}  // namespace game
