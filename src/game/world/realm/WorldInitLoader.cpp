#include "game/world/realm/WorldInitLoader.h"

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/SceneLoader.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/builder/BlockBuilderData.h"
#include "game/world/objects/builder/BuilderGlobalProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldHandlerTerrain.h"

namespace game {

REGISTER(WorldInitLoader)

void WorldInitLoader::Init(WorldController& p_controller) {
    DbLog::Log("Init WorldInitLoader");
    worldController = &p_controller;
    PlayerManager::playerData()->isReady = false;
    InitCamera();
    InitInputControl();
    ShowLoader();
    LoadMainPlayer();
    StartRoutine(LoadWorld());
    if (!loadedWorld) return GiveUp(std::string(SFSErrorCode::WORLD_INVALID));
    JoinRoom();  // first, so that no change that others make meanwhile is missed
    LoadWorldServerData();
}

void WorldInitLoader::InitCamera() const { worldController->mainCam->enabled = false; }

void WorldInitLoader::InitInputControl() const {
    worldController->inputControl->SetAllowInput(false);
    worldController->inputControl->SetCamera(worldController->mainCam->camera);
}

// A diver needs the scene's dive controller: without one nothing would ever hand the control back.
void WorldInitLoader::LoadMainPlayer() {
    const bool willDiveOnStart = WorldRoomManager::currentRoom->hasDiveEntrance && worldController->diveController;
    loadedPlayer = &worldController->handlerPlayer->GenerateMainPlayer(willDiveOnStart);
}

// ---- Scene content

Routine WorldInitLoader::LoadWorld() {
    loadedWorld = TakeContent(worldController->targetWorldRoomInfo);
    if (!loadedWorld) co_return;
    worldController->handlerRoom->LoadRoom(*loadedWorld);
    worldController->handlerTerrain->SetTerrain(loadedWorld->voxelTerrain);
    loadedWorld->SwitchMainRoom();
    spawnPosition = GameGateway::isJustQuitGame ? loadedWorld->GetSpawnPositionFromGame(GameGateway::gameVO->id)
                                                : loadedWorld->GetSpawnPositionFromRoom(WorldRoomManager::previousRoom);
    loadedPlayer->object().SetPlace(spawnPosition.position, spawnPosition.rotation);  // the terrain is built around the player
    co_await Until([this] { return isLoadedServerData; });
    if (loadedWorld->voxelTerrain) co_await StartRoutine(LoadTerrain(*loadedWorld->voxelTerrain));
    worldController->handlerBuilder->SetFollowTarget(loadedPlayer->object());
    isLoadedWorld = true;
}

Routine WorldInitLoader::LoadTerrain(VoxelTerrainControl& p_terrain) {
    p_terrain.followTarget = &loadedPlayer->object();
    p_terrain.LoadTerrain();
    co_await Until([&p_terrain] { return p_terrain.buildProgress() >= 1; });
}

// Players may have raised the ground over a spawn area, or built on it.
Vector3 WorldInitLoader::SnapToGround(Vector3 p_position) const {
    constexpr float HIGHEST_BLOCK = 5, STEP = 0.25f;  // metres
    if (loadedWorld->voxelTerrain) p_position.y = std::max(p_position.y, loadedWorld->voxelTerrain->GetTerrainExactHeight(p_position));
    if (loadedWorld->terrain) p_position.y = std::max(p_position.y, loadedWorld->terrain->HeightAt(p_position).value_or(p_position.y));
    if (!WorldRoomManager::currentRoom->isPlayerWorld || WorldHelper::HasRoomForAvatar(p_position)) return p_position;
    float rise = STEP;  // to the lowest floor with room above it, and not to the roof
    while (rise < HIGHEST_BLOCK && !WorldHelper::HasRoomForAvatar(p_position + Vector3::UP * rise)) rise += STEP;
    const Ray down{p_position + Vector3::UP * (rise + STEP), -Vector3::UP};
    const Hit block = Physics::CastRay(down, HIGHEST_BLOCK, LayerHelper::layerMaskMainGroundChecking, Triggers::IGNORE);
    return block ? block.point : p_position;
}

// ---- The realm's data on the server

void WorldInitLoader::LoadWorldServerData() {
    WorldRoomManager::LoadStoredWorldData();
    WorldRoomManager::LoadServerWorld();  // hears the reply first, and deletes the files of a realm that has been reset
    listeners.Add(AnswerTo(SFSCommand::WORLD_LOAD_ALL), Call<&WorldInitLoader::EventOnLoadServerWorld>(this));
}

void WorldInitLoader::EventOnLoadServerWorld(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty()) return GiveUp(p_error);
    if (WorldRoomManager::RealmIdOf(p_reply) != WorldRoomManager::currentRoom->worldId()) return;
    worldController->handlerBuilder->blockBuilderData().EventOnLoadServerWorld(p_reply);
    if (std::exchange(isLoadedServerData, true) || !loadedWorld->voxelTerrain) return;
    PrepareTerrain(p_reply);
}

// Works on a copy of the terrain record, which realms share. A player realm takes strokes even from a visitor who may make none,
// so that those of others show.
void WorldInitLoader::PrepareTerrain(const Table& p_reply) {
    constexpr float WALL_HEIGHT = 200;
    constexpr int LARGEST = 1024;
    VoxelTerrainControl& terrain = *loadedWorld->voxelTerrain;
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    const auto data = std::make_shared<VoxelTerrainDataVO>(*terrain.dataVO);
    data->terrainId = room->worldId();
    data->isAllowTerraform = room->isPlayerWorld || room->isAllowTerraform;
    const int knownSize = room->worldDAO ? room->worldDAO->terrainSize : Truncate(room->bound.halfSize.x * 2);
    if (const int size = p_reply.Get(Key::SIZE, knownSize); size > 0) data->terrainSize = std::min(size, LARGEST);
    if (room->worldDAO) room->worldDAO->terrainSize = data->terrainSize;
    DbLog::Log(Text("Load terrain size: ", data->terrainSize));
    terrain.dataVO = data;
    terrain.Initialise();
    terrain.terrainData->Initialise(data);
    terrain.terrainData->EventOnLoadServerWorld(p_reply);
    worldController->handlerTerrain->GenerateTerrainWalls(static_cast<float>(data->terrainSize), WALL_HEIGHT);
}

// ---- Completion

void WorldInitLoader::OnJoined() {
    if (std::exchange(GameGateway::isJustQuitGame, false)) SFSManager::handlerUser().SendExtPlayerOutGame();
}

// The player is placed last: only the joined room tells where the others stand.
void WorldInitLoader::CheckAllReady() {
    if (!isLoadedWorld || !isJoinedRoom || SceneLoader::isLoadingScene()) return;  // the player may be on the way out again
    isLoadedWorld = isJoinedRoom = false;
    Guard("RepeatUnsentBlocks", [this] { worldController->handlerBuilder->builderGlobalProcess->RepeatUnsentBlocks(); });
    Guard("Error init load world!", [this] {
        spawnPosition.position = SnapToGround(spawnPosition.position);
        worldController->handlerPlayer->TeleportMainPlayer(spawnPosition);
        EventComplete(*this);
    });
    CompleteLoader();
    Destroy();
}

}  // namespace game
