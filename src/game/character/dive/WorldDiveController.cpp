/*
 * Runs one sky dive of the local player from drop to landing. Init places the landing helpers at
 * the spawn point and calls StartDive, which connects the callbacks of the diving controller,
 * switches over from walking, lifts the player and starts the fall. Moves come back through
 * OnPlayerActionMove, which applies them directly when offline and sends them to the room
 * otherwise. The landing callback undoes the switch in reverse and destroys the diving components
 * and this object, so an instance serves a single dive.
 */
#include "game/character/dive/WorldDiveController.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/WorldDiveCharacterController.h"
#include "game/character/dive/WorldDiveMotor.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/net/SFSManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/player/WorldCharacterController.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerTerrain.h"

namespace game {

REGISTER(WorldDiveController)

void WorldDiveController::Init(WorldController& p_controller) {
    worldController = &p_controller;
    PlayerBaseController& walker = *p_controller.mainPlayer();
    // Read before StartDive lifts the player, so that the zones stay around the place of landing
    // and not around the drop point.
    const Vector3 spawn = walker.object().position();
    const Ref<VoxelTerrainControl> terrain = p_controller.handlerTerrain->voxelTerrain;
    if (zones) zones->SetPosition(spawn);
    if (waterTrigger && terrain) waterTrigger->SetPosition({spawn.x, terrain->waterLevel(), spawn.z});
    else waterTrigger = nullptr;
    listeners.Add(WorldEventId::REMOTE_PLAYER_READY, Call<&WorldDiveController::RepeatParachute>(this));
    StartDive(walker, p_controller.mainCam->object());
    NarrativeManager::Instance().CheckAndShowOtherRealmIntro();
}

void WorldDiveController::StartDive(PlayerBaseController& p_player, SceneObject& p_walkingCamera) {
    // After one step 96% of the difference is left, after 50 steps about 13% (0.96 to the power of
    // 50).
    constexpr float MIST_FADE = 0.04f;  // the part of the remaining difference that is covered in a physics step
    player = &p_player;
    walkingCamera = &p_walkingCamera;
    mainPlayer = p_player.object().Get<WorldDivePlayerController>();
    mainPlayer->playerCamera = player_camera;
    mainPlayer->EventPlayerDecent = Call<&WorldDiveController::OnPlayerDecent>(this);
    mainPlayer->EventMoveAction = Call<&WorldDiveController::OnPlayerActionMove>(this);
    mainPlayer->EventParachuteAlert = Call<&WorldDiveController::OnParachuteAlert>(this);
    // Only sends: other divers are followed by their transform, and the shooter mode receives under the same key.
    syncDiveAction = SFSSyncData::Sync<SFSSyncDiveAction>(&object(), "~~", true, false, SFSSyncMode::NONE);
    syncDiveAction->MapActionProcess(SFSSyncDiveAction::ACTION_PLAYER_MOVE, Call<&WorldDiveController::DoPlayerActionMove>(this));

    SwitchTo(true);
    // With the default of 100, a spawn point at height 12 gives a drop from 112.
    p_player.object().SetPosition(p_player.object().position() + Vector3::UP * dropAltitude);
    const auto character = mainPlayer->characterController.As<WorldDiveCharacterController>();
    // Must come before ToggleDiveControl, which changes the animator of this model.
    character->SetModelController(p_player.character->modelController);
    mainPlayer->InitPlayer();
    character->ToggleDiveControl(true);
    player_camera->Init();
    player_camera->SetUpPlayerCamera(mainPlayer->characterController->cameraLookAt);
    player_camera->StartAutoFadeFilter(MIST_FADE, FilterFadeType::FADE_OUT);
    mainPlayer->StartGame();
}

// Everything here is set from p_dives, so that the call with false on landing undoes the call with
// true at the start. Optional interface objects may be null.
void WorldDiveController::SwitchTo(bool p_dives) {
    walkingCamera->SetActive(!p_dives);
    player_camera->object().SetActive(p_dives);
    player->enabled = !p_dives;
    mainPlayer->enabled = p_dives;
    player->input()->LockControl(*this, p_dives);
    for (const auto walkingButton : {InputComponentId::BUTTON_A, InputComponentId::BUTTON_B})
        InputController::instance->ShowInputComponent(walkingButton, !p_dives);
    if (camCanvas) camCanvas->SetActive(p_dives);
    // Hidden in both directions: at the start of a dive it waits for OnParachuteAlert, and after
    // the landing it has no use.
    if (btnParachute) btnParachute->SetActive(false);
    if (zones) zones->SetActive(p_dives);
    if (waterTrigger) waterTrigger->SetActive(p_dives);
    // Follows the switch of the two cameras, so that Camera::Main() is looked up when the new one
    // is active.
    if (player->uiHandler) player->uiHandler->SetCamera(Camera::Main());
    EventManager::DispatchEvent(WorldEventId::SKYDIVE, p_dives);
}

// ---- Diving

void WorldDiveController::DoDive() { mainPlayer->playerInput->DoDive(); }
void WorldDiveController::StopDive() { mainPlayer->playerInput->StopDive(); }
void WorldDiveController::StartParachute() { mainPlayer->playerInput->StartParachute(); }

void WorldDiveController::OnPlayerActionMove(Player_MoveAction p_action) {
    // Online the action is only sent here. DoPlayerActionMove carries it out when the room returns
    // it.
    if (SFSManager::userName().empty()) mainPlayer->DoActionMove(p_action);  // offline there is no room that would return the action
    else syncDiveAction->SendPlayerMove(static_cast<int>(p_action));
    // Tests the phase and not the action, so each further action under the parachute announces it
    // again.
    if (mainPlayer->playerState != Player_State::GLIDING) return;
    if (camCanvas) camCanvas->SetActive(false);  // no control is needed any more
    AnnounceParachute(true);
}

void WorldDiveController::AnnounceParachute(bool p_isOpen) const {
    // worldController is set only by Init. After a direct StartDive nothing is announced.
    if (worldController) WorldHandlerPlayer::SendCharacterAction(CharacterActionDAO::PARACHUTE, p_isOpen ? "1" : "0", false);
}

void WorldDiveController::RepeatParachute() const {
    if (mainPlayer->playerState == Player_State::GLIDING) AnnounceParachute(true);
}

void WorldDiveController::DoPlayerActionMove(DiveActionDAO& p_action) {
    // Acts only on the local player's own returned moves. The number is the position in
    // Player_MoveAction, so 6 is START_PARACHUTE.
    if (mainPlayer && mainPlayer->userData->username == p_action.user) mainPlayer->DoActionMove(static_cast<Player_MoveAction>(p_action.int1));
}

void WorldDiveController::OnParachuteAlert() {
    if (btnParachute) btnParachute->SetActive(true);
}

// ---- After the landing

void WorldDiveController::OnPlayerDecent() {
    constexpr float ON_WATER = 0.5f;  // metres above the water
    const auto character = mainPlayer->characterController.As<WorldDiveCharacterController>();
    // With water at height 20, a player at 20.4 lands on water and one at 20.6 on the ground.
    const bool isOnWater = waterTrigger && player->object().position().y < waterTrigger->position().y + ON_WATER;
    if (const auto walker = player->character.As<WorldCharacterController>(); walker && isOnWater) walker->SpawnImpactVFX();
    AnnounceParachute(false);
    if (const auto lean = character->modelController->modelHolder->Get<SFSSyncTransform>()) lean->CallDestroy();  // the weapon's aim has the same id
    character->ToggleDiveControl(false);
    // Gives the body and capsule their walking values back before SwitchTo enables the walking
    // controller again.
    mainPlayer->DeInitPlayer();
    SwitchTo(false);
    if (worldController) worldController->mainCam->JumpBehind(player->object());
    if (worldController) NarrativeManager::Instance().CheckAndShowOtherRealmLanding();
    DestroyDiver();
}

// Destroys the diving parts one by one, because mainPlayer sits on the walking player's object,
// which has to survive. It goes after the parts that are reached through it.
void WorldDiveController::DestroyDiver() {
    mainPlayer->playerInput->Destroy();
    mainPlayer->playerLocomotion->Destroy();
    mainPlayer->characterController->Destroy();
    mainPlayer->Destroy();
    object().Destroy();
}

}  // namespace game
