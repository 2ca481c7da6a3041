#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "game/data/WorldRoomVO.h"

namespace game {

// The catalogue of rooms, and the travel between them: a caller sets the next room and loads it, and the new scene makes it the current one. A small
// file for each realm stores which version of its data this device has cached.
class WorldRoomManager {
public:
    using Room = Shared<WorldRoomVO>;

    static void Initialise();
    static void AddRoom(const Room& p_room);  // replaces a room with the same id
    static void Clear();                      // called when another player logs in
    static bool isInited() { return !rooms.empty(); }
    static bool HasRoom(const std::string& p_id) { return rooms.contains(p_id); }
    static Room GetRoom(const std::string& p_id);  // accepts the id of a player's realm, too
    static Room GetPlayerRealmRoom() { return GetRoom("WorldPlayerRealm"); }

    static inline std::map<std::string, Room> rooms;  // by id
    static inline Room previousRoom, currentRoom, nextRoom;
    static bool isAllowPet() { return currentRoom && currentRoom->isAllowPet; }
    static bool isAllowShooterMode() { return currentRoom && currentRoom->isAllowShooterMode; }

    static Room SetNextRoom(const Room& p_room) { return nextRoom = p_room; }
    static Room SetNextRoom(const std::string& p_id) { return SetNextRoom(GetRoom(p_id)); }
    static void LoadNextRoom();
    static void MoveToNextRoom();

    // ---- Stored realm data. The default id is that of the current room.
    static inline std::int64_t assetIndex = 0;
    static std::string GetWorldFullPath(const std::string& p_id);
    static void LoadStoredWorldData(const std::string& p_id = "");
    static void StoreWorldData(const std::string& p_id = "");
    static void RemoveWorldData(const std::string& p_id = "");
    static void RemoveFullWorldData(const std::string& p_id);  // also removes all other files of the realm from this device
    static void LoadServerWorld(const std::string& p_id = "");
    static std::string RealmIdOf(const Table& p_reply);  // the realm that this response to "world.loadAll" is about

private:
    static void EventLoadScreen(const std::string& p_scene, int p_screenType);
    static void EventOnLoadServerWorld(const Table& p_reply, const std::string& p_error);
    static std::string IdOr(const std::string& p_id) { return p_id.empty() ? currentRoom->worldId() : p_id; }
};

}  // namespace game
