#include "game/character/dive/WorldDiveController.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/WorldDiveCharacterController.h"
#include "game/character/dive/WorldDiveCharacterInput.h"
#include "game/character/dive/WorldDiveCharacterLocomotion.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(WorldDiveController)

void WorldDiveController::Init(PlayerBaseController& p_player, const Ref<SceneObject>& p_camera) {
    player = &p_player;
    playerCamera = p_camera;
    mainPlayer = p_player.object().Get<WorldDivePlayerController>();
    mainPlayer->playerCamera = player_camera;
    mainPlayer->EventPlayerDecent = Call<&WorldDiveController::OnPlayerDecent>(this);
    mainPlayer->EventMoveAction = Call<&WorldDiveController::OnPlayerActionMove>(this);
    if (!syncDiveAction) {
        syncDiveAction = SFSSyncData::Sync<SFSSyncDiveAction>(&object(), "~~", true, true, SFSSyncMode::NONE);
        syncDiveAction->MapActionProcess(SFSSyncDiveAction::ACTION_PLAYER_MOVE, Call<&WorldDiveController::DoPlayerActionMove>(this));
    }

    SwitchTo(true);
    p_player.object().SetPosition(p_player.object().position() + Vector3::UP * dropAltitude);
    mainPlayer->characterController->SetModelController(p_player.character->modelController);
    mainPlayer->InitPlayer();
    mainPlayer->characterController->ToggleDiveControl(true);
    player_camera->Init();
    player_camera->SetUpPlayerCamera(mainPlayer->characterController->cameraLookAt);
    mainPlayer->StartGame();
}

void WorldDiveController::SwitchTo(bool p_dives) {
    playerCamera->SetActive(!p_dives);
    player_camera->object().SetActive(p_dives);
    player->enabled = !p_dives;
    mainPlayer->enabled = p_dives;
    player->input()->isAllowControl = !p_dives;
    if (camCanvas) camCanvas->SetActive(p_dives);
    if (waterTrigger) waterTrigger->SetActive(p_dives);
    if (player->uiHandler) player->uiHandler->SetCamera(Camera::Main());
    EventManager::DispatchEvent(WorldEventId::SKYDIVE, p_dives);
}

// ---- On the way

void WorldDiveController::DoDive() { mainPlayer->playerInput->DoDive(); }
void WorldDiveController::StopDive() { mainPlayer->playerInput->StopDive(); }
void WorldDiveController::StartParachute() { mainPlayer->playerInput->StartParachute(); }

void WorldDiveController::OnPlayerActionMove(Player_MoveAction p_action) {
    if (SFSManager::userName().empty()) mainPlayer->DoActionMove(p_action);  // nobody else is there
    else syncDiveAction->SendPlayerMove(static_cast<int>(p_action));
    if (mainPlayer->playerState == Player_State::GLIDING && camCanvas) camCanvas->SetActive(false);  // there is nothing left to press
}

void WorldDiveController::DoPlayerActionMove(DiveActionDAO& p_action) {
    if (mainPlayer && mainPlayer->userData->username == p_action.user) mainPlayer->DoActionMove(static_cast<Player_MoveAction>(p_action.int1));
}

// ---- On the ground

void WorldDiveController::OnPlayerDecent() {
    mainPlayer->characterController->ToggleDiveControl(false);
    mainPlayer->DeInitPlayer();
    SwitchTo(false);
    Finish();
}

void WorldDiveController::Finish() {
    mainPlayer->playerInput->Destroy();
    mainPlayer->playerLocomotion->Destroy();
    mainPlayer->characterController->Destroy();
    mainPlayer->Destroy();
    if (waterTrigger) waterTrigger->Destroy();
    object().Destroy();
}

}  // namespace game
