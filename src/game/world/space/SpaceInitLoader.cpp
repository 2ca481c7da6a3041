/*
 * Loads the space realm in a fixed order: choose the room, take its content, place the ship, then
 * join the room on the server. LoadWorld leaves the spawn position that LoadMainPlayer uses.
 * OnFrame polls for the join and then hands the result to EventComplete.
 */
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
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/SpaceHandlerPlayer.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(SpaceInitLoader)

void SpaceInitLoader::Init(SpaceWorldController& p_controller) {
    DbLog::Log("Init SpaceWorldInitLoader");
    worldController = &p_controller;
    // The room comes first, since the later steps read currentRoom and previousRoom. A failure
    // ends the start here, before anything is loaded.
    if (!InitWorldVO()) return GiveUp(std::string(SFSErrorCode::WORLD_INVALID));
    PlayerManager::playerData()->isReady = false;
    // Camera and input stay off until SpaceWorldController::OnWorldReady turns them on.
    worldController->mainCam->enabled = false;
    worldController->inputControl->SetAllowInput(false);
    worldController->inputControl->SetCamera(worldController->mainCam->camera);
    ShowLoader();
    LoadWorld();
    if (!loadedWorld) return GiveUp(std::string(SFSErrorCode::WORLD_INVALID));
    LoadMainPlayer();
    JoinRoom();
}

bool SpaceInitLoader::InitWorldVO() const {
    // A room picked by SwitchWorldRoom is waiting in nextRoom and wins. With neither room set, the
    // controller's targetWorldRoom is used, or else the default room. With just a current room,
    // that one is loaded again.
    if (!WorldRoomManager::currentRoom && !WorldRoomManager::nextRoom)
        WorldRoomManager::SetNextRoom(worldController->targetWorldRoom ? worldController->targetWorldRoom
                                                                       : WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    if (WorldRoomManager::nextRoom) WorldRoomManager::MoveToNextRoom();
    if (WorldRoomManager::currentRoom) return true;
    DbLog::LogError("ERROR load space world without current or next WorldRoomVO");
    return false;
}

void SpaceInitLoader::LoadWorld() {
    loadedWorld = TakeContent(worldController->targetWorldRoomInfo);
    if (!loadedWorld) return;
    worldController->handlerRoom->LoadRoom(*loadedWorld);
    loadedWorld->SwitchMainRoom();
    spawnPosition = loadedWorld->GetSpawnPositionFromRoom(WorldRoomManager::previousRoom);
    GameGateway::isJustQuitGame = false;
}

void SpaceInitLoader::LoadMainPlayer() {
    loadedPlayer = &worldController->handlerPlayer->GenerateMainPlayer();
    loadedPlayer->object().SetPlace(spawnPosition.position, spawnPosition.rotation);
}

void SpaceInitLoader::CheckAllReady() {
    // Taking the flag with exchange makes the completion run once, even if another frame comes
    // before the loader is gone.
    if (!std::exchange(isJoinedRoom, false)) return;
    Guard("Error init load space!", [this] { EventComplete(*this); });
    CompleteLoader();
    Destroy();
}

}  // namespace game
