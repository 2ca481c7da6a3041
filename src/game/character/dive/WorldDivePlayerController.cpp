/*
 * Borrows the body of the walking player for a dive and gives it back. InitPlayer stores the
 * walking values and applies the diving ones, StartGame or StartDecent sets the diver moving, a
 * contact lands him, and DeInitPlayer restores the stored values. The body is changed only for the
 * local player.
 */
#include "game/character/dive/WorldDivePlayerController.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/dive/WorldDiveMotor.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(WorldDivePlayerController)

Ref<DiveCharacterInput> WorldDivePlayerController::AddInput() { return &object().Add<WorldDiveCharacterInput>(); }

void WorldDivePlayerController::InitPlayer() {
    DivePlayerController::InitPlayer();
    if (!isMe()) return;
    RigidBody& body = *playerLocomotion->player_rigidBody;
    CapsuleCollider& capsule = *object().Get<CapsuleCollider>();
    // Must be read before the next line overwrites the values, or DeInitPlayer would restore those
    // of the dive.
    playerBaseConfig = WorldPlayerConfig::Of(body, capsule);
    playerDiveConfig.GiveTo(body, capsule);
    locomotion()->enabled = false;  // two active motors would both move the body
    // Removes the speed left from walking, so that the dive starts at rest.
    body.velocity = {};
    playerInput->Init();
}

void WorldDivePlayerController::DeInitPlayer() {
    if (!isMe()) return;
    playerBaseConfig.GiveTo(*playerLocomotion->player_rigidBody, *object().Get<CapsuleCollider>());
    locomotion()->enabled = true;
    locomotion()->isGrounded = false;  // so that the walking motor lands normally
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

// Ignores contacts before the jump, when the diver still stands on the platform.
void WorldDivePlayerController::OnCollisionBegin(const Collision& p_collision) {
    // Touching something on the player layer does not count as reaching the ground.
    if (enabled && playerState != Player_State::NONE && p_collision.otherObject.layer != LayerHelper::LAYER_PLAYER) LandPlayer(true);
}

void WorldDivePlayerController::OnLanded(bool) {
    // The handler in WorldDiveController calls Destroy on this component, so no work on it should
    // be added after this call.
    if (isMe()) EventPlayerDecent();
}

void WorldDivePlayerController::CallDestroy() {
    DivePlayerController::CallDestroy();
    EventPlayerDecent = nullptr;
}

}  // namespace game
