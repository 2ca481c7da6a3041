#include "game/world/realm/WorldController.h"

#include "engine/object/Register.h"
#include "game/app/ScreenHome.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/input/InputController.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldHandlerPlayer.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldHandlerTerrain.h"
#include "game/world/realm/WorldInitLoader.h"
#include "game/world/realm/WorldShooterController.h"

namespace game {

REGISTER(WorldController)

Ref<WorldPlayerController> WorldController::mainPlayer() const { return handlerPlayer ? handlerPlayer->mainPlayer : nullptr; }
Shared<WorldSubRoomInfo> WorldController::currentSubRoom() const { return handlerRoom ? handlerRoom->currentSubRoom() : nullptr; }

// ---- Coming in

void WorldController::Init() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("Init WorldController");
    instance = this;
    if (!InitWorldVO()) return LeaveWorld();
    AddEvents();
    handlerPlayer = &object().GetOrAdd<WorldHandlerPlayer>();
    handlerRoom = &object().GetOrAdd<WorldHandlerRoom>();
    handlerTerrain = &object().GetOrAdd<WorldHandlerTerrain>();
    handlerPlayer->Init(*this);
    handlerRoom->Init(*this);
    handlerTerrain->Init(*this);
    WorldInitLoader& loader = object().GetOrAdd<WorldInitLoader>();
    loader.EventComplete = Call<&WorldController::OnWorldReady>(this);
    loader.Init(*this);
}

// The room that somebody has chosen, or the one in the middle of the world. False without a login, with which all begins.
bool WorldController::InitWorldVO() {
    if (!SFSManager::isLoggedIn()) return false;
    if (!WorldRoomManager::currentRoom && !WorldRoomManager::nextRoom) WorldRoomManager::SetNextRoom(GameConfig::DEFAULT_ROOM);
    if (WorldRoomManager::nextRoom) WorldRoomManager::MoveToNextRoom();
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    if (!room) {
        DbLog::LogError("ERROR load world without current or next WorldRoomVO");
        return false;
    }
    DbLog::Log("Init worldVO: " + room->id);
    EventManager::DispatchEvent(WorldEventId::ALLOW_USE_PET, room->isAllowPet);
    EventManager::DispatchEvent(WorldEventId::ALLOW_SHOOTER_MODE, room->isAllowShooterMode);
    EventManager::DispatchEvent(WorldEventId::ALLOW_TERRAFORM_MODE, room->isAllowTerraform);
    EventManager::DispatchEvent(WorldEventId::ALLOW_GLOBAL_BUILDER_MODE, room->isAllowGlobalBuilder);
    EventManager::DispatchEvent(WorldEventId::ALLOW_MACHINE_BUILDER_MODE, room->isAllowMachineBuilder);
    return true;
}

void WorldController::AddEvents() {
    listeners.Add(WorldUIEventId::PANEL_OVERLAY, Call<&WorldController::EventPanelOverlay>(this));
    listeners.Add(WorldEventId::TERRAFORM_MODE_TRIGGER, Call<&WorldController::EventTriggerTerraformMode>(this));
}

void WorldController::OnWorldReady(WorldInitLoader&) {
    DbLog::Log("World load complete!");
    handlerPlayer->InitMainPlayerReady();
    SceneObject& player = mainPlayer()->object();
    mainCam->SetFollowTarget(&player, true);
    mainCam->ForceCameraPostion(player.ToWorld({0, 3, -mainCam->zoom}), player.rotation());
    inputControl->SetAllowInput(true);
    inputControl->SetAutoRaycast(true);
    SetHandleMode(WorldHandleMode::NONE);
    isReady = true;
    handlerRoom->OnWorldReady();
    handlerPlayer->OnWorldReady();
    handlerTerrain->OnWorldReady();
    DbLog::Log("World is ready!");
    constexpr float TIME_TO_LOOK_AROUND = 2;
    NotificationDialogManager::SetEnableNotification(true, TIME_TO_LOOK_AROUND);
    EventManager::DispatchEvent(WorldEventId::WORLD_READY, WorldRoomManager::currentRoom);
}

// ---- What the hands do

void WorldController::SetHandleMode(WorldHandleMode p_mode) {
    const bool isTerraforming = p_mode == WorldHandleMode::TERRAFORM;
    handleMode = p_mode;
    inputControl->SetRaycastLayerMask(isTerraforming ? LayerHelper::layerMaskTerraform : LayerHelper::layerMaskWorldDefault);
    inputControl->SetRaycastDistance(isTerraforming ? 40 : 60);
    inputControl->SetRaycastOnTrigger(false);
    if (const Ref<WorldPlayerController> player = mainPlayer(); player && player->input()) player->input()->isAllowControl = true;
}

// What is told runs at once, so that the old mode has ended when the new one begins.
void WorldController::SwitchHandleMode(WorldHandleMode p_mode) {
    if (handleMode == WorldHandleMode::TERRAFORM && p_mode != handleMode)
        EventManager::DispatchEvent(WorldEventId::TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE, true);
    SetHandleMode(p_mode);
}

void WorldController::EventPanelOverlay(const EventObject& p_event) { inputControl->SetAllowInput(!p_event.data.As<bool>()); }

void WorldController::EventTriggerTerraformMode(const EventObject& p_event) {
    if (p_event.data.As<VoxelTerrainEditMode>() != VoxelTerrainEditMode::NONE) {
        GameSessionManager::TrackTerraformingSession();
        return SwitchHandleMode(WorldHandleMode::TERRAFORM);
    }
    GameSessionManager::CompleteTerraformingSession();
    if (handleMode == WorldHandleMode::TERRAFORM) SetHandleMode(WorldHandleMode::NONE);
}

// ---- Going

void WorldController::PrepareSwitchWorldRoom() {
    handlerPlayer->RemoveEvents();
    inputControl->SetAllowInput(false);
}

void WorldController::LeaveWorld(const std::string& p_error) {
    if (!p_error.empty()) ScreenHome::news = p_error;
    if (inputControl) inputControl->SetAllowInput(false);
    if (SFSManager::isLoggedIn()) SFSManager::handlerUser().CleanVariables();
    CloudCoverLoader::LoadScene("ScreenHome", true);
}

void WorldController::CallDestroy() {
    if (std::exchange(isDestroyed, true)) return;
    DbLog::Log("WorldController call Destroy!");
    listeners.Clear();
    if (inputControl) inputControl->CallDestroy();
    if (handlerRoom) handlerRoom->CallDestroy();  // first: it saves the ground
    if (handlerPlayer) handlerPlayer->CallDestroy();
    if (handlerTerrain) handlerTerrain->CallDestroy();
    if (instance == this) instance = nullptr;
    object().Destroy();
}

}  // namespace game
