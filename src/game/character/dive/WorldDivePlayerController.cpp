#include "game/character/dive/WorldDivePlayerController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/WorldDiveCharacterController.h"
#include "game/character/dive/WorldDiveCharacterInput.h"
#include "game/character/dive/WorldDiveCharacterLocomotion.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(WorldDivePlayerController)

void WorldDivePlayerController::SetUserData(const Shared<UserData>& p_user) {
    PlayerBaseController::SetUserData(p_user);
    if (isMe() && !playerInput) playerInput = &object().Add<WorldDiveCharacterInput>();
}

void WorldDivePlayerController::InitPlayer() {
    playerState = Player_State::NONE;
    isAllowParachute = !isMe();
    characterController->AddSyncToBodyHolder(*this);
    characterController->AddParachuteToAvatar();
    characterController->ResetCamLookAt();
    playerLocomotion->Init(*this);
    playerLocomotion->SetCharacterController(characterController);
    if (!isMe()) {
        playerLocomotion->player_rigidBody->isKinematic = true;
        return;
    }
    RigidBody& body = *playerLocomotion->player_rigidBody;
    CapsuleCollider& capsule = *object().Get<CapsuleCollider>();
    playerBaseConfig = WorldPlayerConfig::Of(body, capsule);
    playerDiveConfig.GiveTo(body, capsule);
    locomotion()->enabled = false;  // two motors would fight for the body
    body.velocity = {};
    playerInput->Init();
}

void WorldDivePlayerController::DeInitPlayer() {
    if (!isMe()) return;
    playerBaseConfig.GiveTo(*playerLocomotion->player_rigidBody, *object().Get<CapsuleCollider>());
    locomotion()->enabled = true;
    locomotion()->isGrounded = false;  // so that he lands as from any other height
}

void WorldDivePlayerController::StartGame() {
    StartRoutine(RunAndFall());
    EnableInput();
}

Routine WorldDivePlayerController::RunAndFall() {
    co_await Seconds(0.5f);
    OnMoveAction(Player_MoveAction::RUN);
    OnMoveAction(Player_MoveAction::FREE_FALL);
}

void WorldDivePlayerController::StartDecent() {
    OnMoveAction(Player_MoveAction::RUN);
    EnableInput();
}

void WorldDivePlayerController::EnableInput() {
    if (!isMe()) return;
    if (playerCamera) playerInput->SetCamera(playerCamera->camera_body);
    else if (const Ref<Camera> main = Camera::Main()) playerInput->SetCamera(&main->object());
    playerInput->EnableInput();
}

// ---- What he does

void WorldDivePlayerController::OnMoveAction(Player_MoveAction p_action) {
    if (EventMoveAction) EventMoveAction(p_action);
    else DoActionMove(p_action);
}

void WorldDivePlayerController::DoActionMove(Player_MoveAction p_action) {
    switch (p_action) {
        case Player_MoveAction::NONE: break;
        case Player_MoveAction::RUN: playerLocomotion->StartRunning(isMe()); break;
        case Player_MoveAction::JUMP_OFF:
            characterController->RunningAnim(false);
            characterController->JumpAnim();
            if (isMe()) playerLocomotion->JumpOffPlatform();
            break;
        case Player_MoveAction::FREE_FALL: FreeFall(); break;
        case Player_MoveAction::DIVE: Dive(true); break;
        case Player_MoveAction::STOP_DIVE: Dive(false); break;
        case Player_MoveAction::START_PARACHUTE: StartParachute(); break;
        case Player_MoveAction::LAND_GOOD:
        case Player_MoveAction::LAND_BAD: LandPlayer(); break;
    }
}

void WorldDivePlayerController::FreeFall() {
    if (isMe() && !Audio::IsPlaying("sky_player_falling")) Audio::Play("sky_player_falling");  // it is told of the run and of the jump
    playerState = Player_State::FREE_FALLING;
    characterController->FreeFallAnim(true);
}

void WorldDivePlayerController::Dive(bool p_dives) {
    if (isBelowAlert()) return;
    if (isMe() && p_dives) playerLocomotion->Dive();
    else if (isMe()) playerLocomotion->StopDive(false);
    characterController->DiveAnim(p_dives);
}

void WorldDivePlayerController::StartParachute() {
    if (!isAllowParachute) return;
    if (isMe() && !playerLocomotion->StartParachute()) return;
    if (!isMe()) characterController->PlayParachuteDeploymentAnim();
    playerState = Player_State::GLIDING;
    characterController->DiveAnim(false);
    characterController->ActivateParachuteAnim();
    characterController->FreeFallAnim(false);
    playerLocomotion->player_rigidBody->isKinematic = false;
    isAllowParachute = false;
}

void WorldDivePlayerController::OnParachuteAlert() {
    playerState = Player_State::LANDING;
    Audio::Play("sky_parachute_alert");
    if (playerCamera) playerCamera->HideCloudBGVFX(true);
    AllowParachute();
    playerLocomotion->StopDive(true);
    characterController->DiveAnim(false);
    EventParachuteAlert();
}

void WorldDivePlayerController::ForceParachute() {
    AllowParachute();  // also when nothing has warned him
    OnMoveAction(Player_MoveAction::START_PARACHUTE);
}

void WorldDivePlayerController::AllowParachute() {
    isAllowParachute = true;
    playerLocomotion->Switch_AllowParachute(true);
}

void WorldDivePlayerController::ZoomOutCamera() {
    if (playerCamera) playerCamera->ZoomOutCamera();
}

// ---- Landing

// Until he has jumped he stands on something.
void WorldDivePlayerController::OnCollisionBegin(const Collision& p_collision) {
    if (enabled && playerState != Player_State::NONE && p_collision.otherObject.layer != LayerHelper::LAYER_PLAYER) LandPlayer();
}

void WorldDivePlayerController::LandPlayer() {
    if (playerState == Player_State::LANDED) return;
    playerState = Player_State::LANDED;
    characterController->FreeFallAnim(false);
    characterController->LandingAnim(true);
    characterController->PlayParachuteHideAnim();
    characterController->ResetAvatarTilt();
    if (!isMe()) return;
    playerLocomotion->Land();
    playerInput->DisableInput();
    playerLocomotion->Switch_FakeGravity(false);
    isAllowParachute = false;
    EventPlayerDecent();
}

void WorldDivePlayerController::CallDestroy() {
    PlayerBaseController::CallDestroy();
    EventParachuteAlert = EventPlayerDecent = nullptr;
    EventMoveAction = nullptr;
}

}  // namespace game
