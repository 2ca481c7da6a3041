#include "game/world/space/SpaceInitLoader.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/character/camera/SpaceLookCams.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/realm/WorldController.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/SpaceHandlerPlayer.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(SpaceInitLoader)

void SpaceInitLoader::Init(SpaceWorldController& p_controller) {
    DbLog::Log("Init SpaceWorldInitLoader");
    worldController = &p_controller;
    if (!InitWorldVO()) return WorldController::LeaveWorld(std::string(SFSErrorCode::WORLD_INVALID));
    PlayerManager::playerData()->isReady = false;
    worldController->mainCam->enabled = false;
    worldController->inputControl->SetAllowInput(false);
    worldController->inputControl->SetCamera(worldController->mainCam->camera);
    loader = &CloudCoverLoader::ShowClosed();
    LoadWorld();
    if (!loadedWorld) return WorldController::LeaveWorld(std::string(SFSErrorCode::WORLD_INVALID));
    LoadMainPlayer();
    JoinRoom();
}

bool SpaceInitLoader::InitWorldVO() const {
    if (!WorldRoomManager::currentRoom && !WorldRoomManager::nextRoom)
        WorldRoomManager::SetNextRoom(worldController->targetWorldRoom ? worldController->targetWorldRoom
                                                                       : WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    if (WorldRoomManager::nextRoom) WorldRoomManager::MoveToNextRoom();
    if (WorldRoomManager::currentRoom) return true;
    DbLog::LogError("ERROR load space world without current or next WorldRoomVO");
    return false;
}

void SpaceInitLoader::LoadWorld() {
    const WorldRoomVO& room = *WorldRoomManager::currentRoom;
    DbLog::Log(Text("Load world: ", room.id, " / sfsRoom: ", room.sfsRoomName));
    if (room.isScene) loadedWorld = std::exchange(worldController->targetWorldRoomInfo, nullptr);
    else if (const Ref<SceneObject> content = room.LoadWorldPrefab()) loadedWorld = content->Instantiate().Get<WorldRoomInfo>();
    if (!loadedWorld) return;
    worldController->handlerRoom->LoadRoom(*loadedWorld);
    loadedWorld->SwitchMainRoom();
    const bool isBackFromGame = std::exchange(GameGateway::isJustQuitGame, false) && GameGateway::gameVO;
    spawnPosition = isBackFromGame ? loadedWorld->GetSpawnPositionFromGame(GameGateway::gameVO->id)
                                   : loadedWorld->GetSpawnPositionFromRoom(WorldRoomManager::previousRoom);
}

void SpaceInitLoader::LoadMainPlayer() {
    loadedPlayer = &worldController->handlerPlayer->GenerateMainPlayer();
    loadedPlayer->object().SetPlace(spawnPosition.position, spawnPosition.rotation);
}

void SpaceInitLoader::JoinRoom() {
    listeners.Add(SFSEventId::ROOM_JOIN_OK, Call<&SpaceInitLoader::OnJoinRoomOk>(this));
    listeners.Add(SFSEventId::ROOM_JOIN_ERROR, Call<&SpaceInitLoader::OnJoinRoomError>(this));
    listeners.Add(SFSEventId::CONNECTION_LOST, Call<&SpaceInitLoader::CompleteLoader>(this));  // the clouds would hide the message
    SFSManager::JoinRoom(WorldRoomManager::currentRoom->sfsRoomName);
}

// The answer may still be about the previous room.
void SpaceInitLoader::OnJoinRoomOk(const EventObject& p_event) {
    if (SFSExtensions::GetRoomName(p_event.data.As<ServerEvent>()) == WorldRoomManager::currentRoom->sfsRoomName) isJoinedRoom = true;
}

void SpaceInitLoader::OnJoinRoomError(const EventObject& p_event) {
    const std::string error = SFSExtensions::GetErrorMessage(p_event.data.As<ServerEvent>());
    DbLog::LogWarning(Text("<color=red>Space world loader join room error: ", error, "</color>"));
    listeners.Clear();
    WorldController::LeaveWorld(error);
}

void SpaceInitLoader::CheckAllReady() {
    if (!std::exchange(isJoinedRoom, false)) return;
    Guard("Error init load space!", [this] { EventComplete(*this); });
    CompleteLoader();
    Destroy();
}

void SpaceInitLoader::CompleteLoader() {
    loader->DestroyWhenDoneAnimation();
    loader->OpenCloudAnimation();
}

}  // namespace game
