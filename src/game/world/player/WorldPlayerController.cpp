/*
 * Fits a player's avatar into the world: it is hidden or shown by sub room, kept above the terrain
 * and, for the local player, tied to the camera's water state. SetUserData hooks the water event
 * and CallDestroy unhooks it. SetWorldController has to run before another player's avatar
 * switches sub rooms, because that compares against the controller's current room. Avatars of
 * others take their place from syncTransform, which SnapToUser reloads and StopFollowingUser shuts
 * off.
 */
#include "game/world/player/WorldPlayerController.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/player/WorldCharacterController.h"
#include "game/world/player/WorldPlayerInput.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ThrownBalls.h"

namespace game {

REGISTER(WorldPlayerController)
REGISTER(WorldPetController)

bool WorldPlayerController::isInsideCockpit() const {
    // The cast gives null for a character of another kind, which then counts as outside a cockpit.
    const auto worldCharacter = character.As<WorldCharacterController>();
    return worldCharacter && worldCharacter->cockpit();
}

void WorldPlayerController::SetUserData(const Shared<UserData>& p_user) {
    PlayerBaseController::SetUserData(p_user);
    health = PlayerManager::playerData()->health;
    if (!isMe()) return;
    PlayerManager::playerData()->ReloadHealth(health);
    // Only the local player subscribes, so another avatar entering water leaves the camera alone.
    locomotion()->EventOnWater.Add(Call<&WorldPlayerController::SetInWater>(this));
}

void WorldPlayerController::SetWorldController(WorldController& p_controller) {
    worldController = &p_controller;
    hidesBlockedName = true;
    if (isMe()) ListenTo(AddCharacterInput<WorldPlayerInput>());
}

// Moves a ball in the hand over to the new model, also one that is about to be thrown.
void WorldPlayerController::UpdateCharacter(const Shared<AvatarData>& p_avatar) {
    const Ref<ThrownBall> ball = isModelLoaded() ? character->modelController->object().GetInChildren<ThrownBall>() : nullptr;
    // Detached before the base class changes the model, since a child of the old model would go
    // with it.
    if (ball) ball->object().SetParent(nullptr);
    ShooterPlayerController::UpdateCharacter(p_avatar);
    if (ball) ball->PutIntoHand(*this, HumanBone::RIGHT_HAND, BaseballController::rightHandPosition);
}

void WorldPlayerController::TurnTowards(const Vector3& p_point) const {
    if (!isInLockPosition() && !isInsideCockpit()) locomotion()->LookAtTarget(p_point, true);
}

void WorldPlayerController::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    currentSubRoom = p_room;
    if (isMe()) {
        // The new room is already stored, but having none or a temporary one is not reported, so
        // the server keeps the last room it was told.
        if (!p_room || p_room->isTempRoom) return;
        if (syncTransform) syncTransform->ForceSyncData();
        SFSManager::handlerUser().UpdateUserSubRoom(p_room->id);
    } else if (p_room != worldController->currentSubRoom()) {
        // Another player is visible only in the sub room that the local player is in.
        Hide();
    } else if (!object().isActiveSelf()) {
        Show();
        SnapToUser();  // the user has moved on while the avatar was hidden
    }
}

void WorldPlayerController::SnapToUser() {
    // A seat or cockpit determines the avatar's place, and loading the synchronised one would pull
    // it out.
    if (!syncTransform || isInLockPosition() || isInsideCockpit()) return;
    syncTransform->SetFirstSync();
    syncTransform->LoadReceiverData();
}

void WorldPlayerController::StopFollowingUser() {
    locomotion()->StopFollowTarget();
    if (!syncTransform) return;
    syncTransform->RemoveEvents();
    syncTransform->enabled = false;
}

void WorldPlayerController::ShowParachute(bool p_show) {
    // The old canopy goes first in either case, so showing it twice still leaves a single one.
    if (parachute) parachute->Destroy();
    parachute = p_show ? &Templates::Find("Player/Canopy")->Instantiate(object()) : nullptr;
}

// Lifts the player onto the ground when the terrain rises around them. Whoever sits there stands up first, and sooner, since the camera is lower.
void WorldPlayerController::PreventFallUnderground() {
    constexpr float DEEPEST = 0.8f, DEEPEST_SEATED = 0.5f, FEET = 0.4f;  // metres
    if (!voxelTerrain || !voxelTerrain->isTerrainDataLoaded()) return;
    const Vector3 place = object().position();
    const float ground = voxelTerrain->GetMeshHeight(place);
    // With the ground at 10, a standing player at 9.3 is left alone, as 9.3 + 0.8 = 10.1, while a
    // seated one reaches only 9.8 and is lifted.
    if (place.y + (isInLockPosition() ? DEEPEST_SEATED : DEEPEST) >= ground) return;
    // Standing up moves the avatar itself, so it comes before the lift, which then sets the final
    // place from the coordinates read earlier.
    if (isInLockPosition()) EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    // Ending 0.4 below the mesh height keeps the player within the 0.8 allowed, so the next frame
    // does not lift them again.
    object().SetPosition({place.x, ground - FEET, place.z});
}

void WorldPlayerController::SetInWater(CharacterLocomotion&, bool p_inWater) {
    // The controller is null before SetWorldController and after CallDestroy has begun, and a
    // water event may come at either time.
    if (worldController && worldController->mainCam) worldController->mainCam->SetCameraInWater(p_inWater);
}

void WorldPlayerController::CallDestroy() {
    worldController = nullptr;
    currentSubRoom = nullptr;
    // For other players nothing was added, so there is nothing to remove.
    if (locomotion()) locomotion()->EventOnWater.Remove(Call<&WorldPlayerController::SetInWater>(this));
    PlayerBaseController::CallDestroy();
}

void WorldPlayerController::OnLateFrame() {
    // Other avatars are left out, since their place comes from their own users.
    if (isMe()) PreventFallUnderground();
    if (isShooterMode && character) ShooterChecker();
}

}  // namespace game
