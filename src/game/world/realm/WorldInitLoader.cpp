#include "game/world/realm/WorldInitLoader.h"

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerPlayer.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldHandlerTerrain.h"

namespace game {

REGISTER(WorldInitLoader)

void WorldInitLoader::Init(WorldController& p_controller) {
    DbLog::Log("Init WorldInitLoader");
    worldController = &p_controller;
    PlayerManager::playerData()->isReady = false;
    loader = &CloudCoverLoader::ShowClosed();
    loader->ShowLoadingProgress(0);
    worldController->handlerPlayer->GenerateMainPlayer();
    StartRoutine(LoadWorld());
    LoadServerWorld();
    JoinRoom();
}

// ---- The room on the server

void WorldInitLoader::JoinRoom() {
    listeners.Add(SFSEventId::ROOM_JOIN_OK, Call<&WorldInitLoader::OnJoinRoomOk>(this));
    listeners.Add(SFSEventId::ROOM_JOIN_ERROR, Call<&WorldInitLoader::OnJoinRoomError>(this));
    listeners.Add(SFSEventId::CONNECTION_LOST, Call<&WorldInitLoader::OpenClouds>(this));  // there is a message behind them
    SFSManager::JoinRoom(WorldRoomManager::currentRoom->sfsRoomName);
}

// The answer may still be about the place where the player was before.
void WorldInitLoader::OnJoinRoomOk(const EventObject& p_event) {
    if (SFSExtensions::GetRoomName(p_event.data.As<ServerEvent>()) == WorldRoomManager::currentRoom->sfsRoomName) isJoinedRoom = true;
}

void WorldInitLoader::OnJoinRoomError(const EventObject& p_event) {
    const std::string error = SFSExtensions::GetErrorMessage(p_event.data.As<ServerEvent>());
    DbLog::LogWarning(Text("<color=red>World loader join room error: ", error, "</color>"));
    GiveUp(error);
}

// ---- What the server knows of the realm

void WorldInitLoader::LoadServerWorld() {
    WorldRoomManager::LoadStoredWorldData();
    WorldRoomManager::LoadServerWorld();  // hears the answer first: what has been reset goes before it is read
    listeners.Add(SFSCommand::WORLD_LOAD_ALL, Call<&WorldInitLoader::EventOnLoadServerWorld>(this));
}

void WorldInitLoader::EventOnLoadServerWorld(EventObject& p_event) {
    if (p_event.data2) return GiveUp(p_event.data2.As<std::string>());
    const Table& reply = p_event.data.As<Table>();
    const auto& id = reply.Get<std::string>("id");
    if ((id.empty() ? reply.Get<std::string>("worldId") : id) != WorldRoomManager::currentRoom->worldId()) return;
    if (std::exchange(isLoadedServerData, true) || !loadedWorld->voxelTerrain) return;
    PrepareTerrain(p_event);
}

// A record of its own: that of the template belongs to all realms. In a player's realm everybody sees the ground change, whoever may do it.
void WorldInitLoader::PrepareTerrain(EventObject& p_event) {
    VoxelTerrainControl& terrain = *loadedWorld->voxelTerrain;
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    const auto data = std::make_shared<VoxelTerrainDataVO>(*terrain.dataVO);
    data->terrainId = room->worldId();
    data->isAllowTerraform = room->isPlayerWorld || room->isAllowTerraform;
    const int size = room->worldDAO ? room->worldDAO->terrainSize : Truncate(room->bound.halfSize.x * 2);
    data->terrainSize = p_event.data.As<Table>().Get("sz", size);
    DbLog::Log(Text("Load terrain size: ", data->terrainSize));
    terrain.dataVO = data;
    terrain.Initialise();
    terrain.terrainData->Initialise(data);
    terrain.terrainData->EventOnLoadServerWorld(p_event);
    worldController->handlerTerrain->GenerateTerrainWalls(static_cast<float>(data->terrainSize), 200);
}

// ---- The place

Routine WorldInitLoader::LoadWorld() {
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    DbLog::Log(Text("Load world: ", room->id, " / sfsRoom: ", room->sfsRoomName));
    const Ref<SceneObject> land = room->LoadWorldPrefab();
    if (!land) {
        GiveUp(std::string(SFSErrorCode::WORLD_INVALID));
        co_return;
    }
    loadedWorld = land->Instantiate().Get<WorldRoomInfo>();
    worldController->handlerRoom->LoadRoom(*loadedWorld);
    worldController->handlerTerrain->SetTerrain(loadedWorld->voxelTerrain);
    loadedWorld->SwitchMainRoom();
    SceneObject& player = worldController->mainPlayer()->object();
    player.SetPlace(loadedWorld->GetSpawnPositionFromRoom(WorldRoomManager::previousRoom), loadedWorld->currentSubRoom->room->rotation());
    co_await Until([this] { return isLoadedServerData; });
    if (loadedWorld->voxelTerrain) co_await StartRoutine(LoadTerrain(*loadedWorld->voxelTerrain));
    player.SetPosition(FindGround(player.position()));
    isLoadedWorld = true;
}

Routine WorldInitLoader::LoadTerrain(VoxelTerrainControl& p_terrain) {
    p_terrain.followTarget = &worldController->mainPlayer()->object();
    p_terrain.LoadTerrain();
    for (; p_terrain.buildProgress() < 1; co_await NextFrame()) loader->ShowLoadingProgress(p_terrain.buildProgress());
}

// Whatever players have done to the place since, nobody comes out below it.
Vector3 WorldInitLoader::FindGround(Vector3 p_place) const {
    constexpr float HIGHEST_BUILDING = 5;
    if (loadedWorld->voxelTerrain) p_place.y = std::max(p_place.y, loadedWorld->voxelTerrain->GetTerrainExactHeight(p_place));
    const Ray down{p_place + Vector3::UP * HIGHEST_BUILDING, -Vector3::UP};
    const Hit hit = Physics::CastRay(down, HIGHEST_BUILDING, LayerHelper::layerMaskMainGroundChecking, Triggers::IGNORE);
    return hit && WorldRoomManager::currentRoom->isPlayerWorld ? hit.point : p_place;
}

// ---- The end

void WorldInitLoader::CheckAllReady() {
    if (!isLoadedWorld || !isJoinedRoom) return;
    isLoadedWorld = isJoinedRoom = false;
    Guard("Error init load world!", [this] { EventComplete(*this); });
    OpenClouds();
    Destroy();
}

void WorldInitLoader::OpenClouds() {
    loader->DestroyWhenDoneAnimation();
    loader->OpenCloudAnimation();
}

void WorldInitLoader::GiveUp(const std::string& p_error) {
    listeners.Clear();
    worldController->LeaveWorld(p_error.empty() ? std::string(SFSErrorCode::NO_PERMISSION) : p_error);
}

}  // namespace game
