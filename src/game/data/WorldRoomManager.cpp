/*
 * Keeps the catalogue of rooms, drives the switch from one to the next, and checks the cached
 * files of a realm against the server. For a switch, nextRoom is set, LoadNextRoom starts the
 * scene, and MoveToNextRoom then makes it the current room. For the cache, LoadStoredWorldData
 * reads assetIndex from the device, LoadServerWorld sends it, and the reply decides whether the
 * files stay. Both paths share static state, and an empty realm id needs a current room.
 */
#include "game/data/WorldRoomManager.h"

#include "engine/data/Files.h"
#include "engine/data/Find.h"
#include "engine/object/Guard.h"
#include "engine/resources/Assets.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/StorageManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/BlockBuilderConfig.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/terrain/VoxelTerrainConfig.h"
#include "game/ui/CloudCoverLoader.h"

namespace game {

void WorldRoomManager::Initialise() {
    // A filled map marks the work as done, so a second call adds no second listener.
    if (isInited()) return;
    DbLog::Log("===== INITIALISE RoomManager =====");
    for (const Room& room : Assets::FindAll<WorldRoomVO>("Data/WorldRoomVO")) AddRoom(room);
    EventManager::AddListener(SceneLoader::EVENT_LOAD_SCREEN, Call<&WorldRoomManager::EventLoadScreen>());
}

void WorldRoomManager::AddRoom(const Room& p_room) {
    if (p_room) rooms[p_room->id] = p_room;
}

// The catalogue itself stays. The realm is detached from the shared room, whose worldId() then
// falls back to the room's own id.
void WorldRoomManager::Clear() {
    previousRoom = currentRoom = nextRoom = nullptr;
    assetIndex = 0;
    if (const Room room = GetPlayerRealmRoom()) room->SetWorldDAO(nullptr);
}

// Finds a room by its id. One shared room shows all realms of players.
WorldRoomManager::Room WorldRoomManager::GetRoom(const std::string& p_id) {
    // The id of a realm is not in the catalogue, so the shared room gets a bare record with
    // default permissions and no owner. This replaces the realm that the room showed before, for
    // all who hold the room.
    if (p_id.starts_with("PW_")) {
        DbLog::LogWarning("Tried to get player world room with id.");
        const auto world = std::make_shared<WorldDAO>();
        world->id = world->name = world->sfsRoomName = p_id;
        const Room room = GetPlayerRealmRoom();
        room->SetWorldDAO(Shared<WorldDAO>(world));
        return room;
    }
    return FindAt(rooms, p_id);
}

// ---- Switching rooms

void WorldRoomManager::LoadNextRoom() {
    // nextRoom stays set here, because MoveToNextRoom still needs it.
    if (!nextRoom) return;
    EventManager::DispatchEvent(WorldEventId::PREPARE_SWITCH_WORLD_ROOM, nextRoom);
    SFSManager::handlerUser().CleanVariables();
    // A room without its own scene loads the common one; its worldPath then names a template, not
    // a scene.
    CloudCoverLoader::LoadScene(nextRoom->isScene ? nextRoom->worldPath : "ScreenWorld", true);
    EventManager::DispatchEvent(WorldEventId::SWITCH_WORLD_ROOM, nextRoom);
}

static void LeaveRoom() {
    // Both a load screen and MoveToNextRoom can ask to leave during one switch, so a leave under
    // way is not repeated.
    if (!SFSManager::handlerRoom().isLeavingRoom) SFSManager::handlerRoom().LeaveRoom();
}

void WorldRoomManager::MoveToNextRoom() {
    LeaveRoom();
    previousRoom = currentRoom;
    // Without a next room the current one stays, and previousRoom becomes the same room.
    if (nextRoom) currentRoom = nextRoom;
    nextRoom = nullptr;
    if (currentRoom) GameSessionManager::TrackRoomSession(currentRoom->id, currentRoom->isPlayerWorld, std::string(NameOf(currentRoom->type)));
}

void WorldRoomManager::EventLoadScreen(const std::string&, int p_screenType) {
    constexpr int NEITHER_WORLD_NOR_GAME = 0;
    if (p_screenType == NEITHER_WORLD_NOR_GAME) LeaveRoom();
    GameSessionManager::CompleteRoomSession();
}

// ---- Stored realm data

std::string WorldRoomManager::GetWorldFullPath(const std::string& p_id) {
    return Text(StorageManager::GetBlockBuilderFolder(), "/", Files::SafeName(p_id), ".wd");
}

// Reads the index of the stored realm data. The server assigns a new one when the realm is reset, which makes the stored data invalid.
void WorldRoomManager::LoadStoredWorldData(const std::string& p_id) {
    const std::string path = GetWorldFullPath(IdOr(p_id));
    // The reset comes first, so that a realm without a file starts from 0 and not from the index
    // of the realm before it.
    assetIndex = 0;
    if (Files::Exists(path)) Guard(path, [&] { assetIndex = FromText<std::int64_t>(Split(Files::Read(path), "\n").front()); });
}

void WorldRoomManager::StoreWorldData(const std::string& p_id) { Files::Write(GetWorldFullPath(IdOr(p_id)), ToText(assetIndex)); }

void WorldRoomManager::RemoveWorldData(const std::string& p_id) {
    const std::string path = GetWorldFullPath(IdOr(p_id));
    Guard(path, [&] { Files::Delete(path); });
}

void WorldRoomManager::RemoveFullWorldData(const std::string& p_id) {
    // RemoveWorldData would take an empty id for the current realm, so it must not get that far.
    if (p_id.empty()) return;
    RemoveWorldData(p_id);
    VoxelTerrainConfig::DeleteTerrainUpdatedData(p_id);
    BlockBuilderConfig::DeleteUpdatedData(p_id);
}

void WorldRoomManager::LoadServerWorld(const std::string& p_id) {
    // Removing first keeps a single listener when an earlier request is still unanswered. The
    // stored index must be loaded before this call, as the server gets it to compare.
    EventManager::RemoveListener(AnswerTo(SFSCommand::WORLD_LOAD_ALL), Call<&WorldRoomManager::EventOnLoadServerWorld>());
    EventManager::AddListener(AnswerTo(SFSCommand::WORLD_LOAD_ALL), Call<&WorldRoomManager::EventOnLoadServerWorld>());
    SFSManager::handlerWorld().SendExtLoadWorldData(IdOr(p_id), assetIndex);
}

std::string WorldRoomManager::RealmIdOf(const Table& p_reply) {
    const auto& id = p_reply.Get<std::string>(Key::ID);
    return id.empty() ? p_reply.Get<std::string>("worldId") : id;
}

// Handles the server's response with the realm's data. It is ignored if the player has gone on to another realm meanwhile.
void WorldRoomManager::EventOnLoadServerWorld(const Table& p_reply, const std::string& p_error) {
    // The listener stays after a reply about another realm, as the awaited one may still come.
    if (!currentRoom || RealmIdOf(p_reply) != currentRoom->worldId()) return;
    EventManager::RemoveListener(AnswerTo(SFSCommand::WORLD_LOAD_ALL), Call<&WorldRoomManager::EventOnLoadServerWorld>());
    if (!p_error.empty()) return;
    const auto index = p_reply.Get<std::int64_t>(Key::ASSET_INDEX);
    // With 7 stored and 9 in the reply, the files are deleted unless the server declares the cache
    // valid; either way 9 is stored. This must follow the deletion, which also removes the index
    // file.
    const bool isCacheValid = index == assetIndex || p_reply.Get(Key::IS_CACHE_VALID, false);
    if (!isCacheValid) RemoveFullWorldData(currentRoom->worldId());  // the realm was reset, or the server has lost what the files contain
    assetIndex = index;
    StoreWorldData();
}

}  // namespace game
