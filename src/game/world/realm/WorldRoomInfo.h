#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game {

class VoxelTerrainControl;
class WorldRoomVO;

// One of the areas of a realm of which only one is seen at a time: the land itself, or the inside of a house. Colliders mark where players
// arrive, each named after where they come from: "SpawnFromRoom_WorldForest", "SpawnFrom_Cellar".
struct WorldSubRoomInfo : Record {
    EXPOSE(WorldSubRoomInfo, Record, id, isMainRoom, isTempRoom, room, defaultPosition, spawnPositions)
public:
    std::string id;
    bool isMainRoom = false;
    bool isTempRoom = false;  // whoever goes in stays where he is
    Ref<SceneObject> room;    // all that it consists of; who arrives looks the way that it is turned
    Ref<Collider> defaultPosition;
    std::vector<Ref<Collider>> spawnPositions;

    void Prepare() const;
    void Show(bool p_show) const;
    Vector3 GetSpawnPosition(const std::string& p_name) const;  // a place by chance in that area, or in the default one
};

// The root of what a realm consists of: its ground and its sub rooms.
class WorldRoomInfo : public Component {
    EXPOSE(WorldRoomInfo, Component, voxelTerrain, subRooms, musicId, ambienceId)
public:
    Ref<VoxelTerrainControl> voxelTerrain;  // not every realm has one
    std::vector<Shared<WorldSubRoomInfo>> subRooms;
    std::string musicId, ambienceId;
    Shared<WorldSubRoomInfo> previousSubRoom, currentSubRoom;

    void Init();
    void OnWorldReady() const;
    void CallDestroy() const;
    Shared<WorldSubRoomInfo> GetMainRoom() const;
    Shared<WorldSubRoomInfo> GetSubRoom(const std::string& p_id) const;
    void SwitchMainRoom() { SwitchSubRoom(GetMainRoom()); }
    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);

    // All in the current sub room.
    Vector3 GetSpawnPositionFromRoom(const Shared<WorldRoomVO>& p_room) const;  // of the world
    Vector3 GetSpawnPositionFromPreviousSubRoom() const;
};

}  // namespace game
