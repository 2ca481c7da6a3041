#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "game/world/realm/SpawnPoint.h"

namespace game {

class SpaceWorldController;
class VoxelTerrainControl;
class WorldController;
class WorldRoomVO;

// One of the areas of a realm of which only one is shown at a time: the open land, or a cellar. Its spawn areas are box or sphere
// colliders named after where players come from: "SpawnFromRoom_WorldForest", "SpawnFromGame_Soccer", "SpawnFrom_Cellar". Its `room` is its content.
struct WorldSubRoomInfo : Record, SpawnAreas {
    EXPOSE(WorldSubRoomInfo, Record, id, isMainRoom, isTempRoom, room, defaultPosition, spawnPositions)
public:
    std::string id;
    bool isMainRoom = false;
    bool isTempRoom = false;  // entering it does not move the player

    void Init();  // adds the spawn areas in the room to those that are listed, and deactivates them all, since they are only markers
    void Show() const;
    void Hide() const;
};

// The root of a realm's content: its terrain and its sub rooms.
class WorldRoomInfo : public Component {
    EXPOSE(WorldRoomInfo, Component, voxelTerrain, terrain, isCommunityBuilding, subRooms)
public:
    Ref<VoxelTerrainControl> voxelTerrain;  // optional
    Ref<Collider> terrain;                  // optional: fixed ground, below which nobody arrives
    bool isCommunityBuilding = false;       // an interior, whose door is heard on entering and leaving
    std::vector<Shared<WorldSubRoomInfo>> subRooms;
    Shared<WorldSubRoomInfo> mainRoom, previousSubRoom, currentSubRoom;

    virtual void Init(WorldController&) { Init(); }
    virtual void Init(SpaceWorldController&) { Init(); }
    virtual void Init();
    virtual void OnWorldReady() {}
    virtual void CallDestroy();
    virtual void Show(bool p_show);

    Shared<WorldSubRoomInfo> GetMainRoom();
    Shared<WorldSubRoomInfo> GetSubRoom(const std::string& p_id) const;
    void HideAllRooms() const;
    void ShowCurrentSubRoom(bool p_show) const;
    void SwitchMainRoom() { SwitchSubRoom(GetMainRoom()); }
    void SwitchSubRoom(const std::string& p_id) { SwitchSubRoom(GetSubRoom(p_id)); }
    virtual void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);

    // These return places in the current sub room.
    SpawnPoint GetSpawnPosition(const std::string& p_name) const;
    SpawnPoint GetSpawnPositionFromRoom(const Shared<WorldRoomVO>& p_room) const;
    SpawnPoint GetSpawnPositionFromGame(const std::string& p_gameId) const { return GetSpawnPosition("SpawnFromGame_" + p_gameId); }
    SpawnPoint GetSpawnPositionFromSubRoom(const std::string& p_id) const { return GetSpawnPosition("SpawnFrom_" + p_id); }
    SpawnPoint GetSpawnPositionFromPreviousSubRoom() const;
};

}  // namespace game
