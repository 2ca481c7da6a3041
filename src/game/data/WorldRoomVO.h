#pragma once

#include <string>

#include "engine/gameserver/ServerRecords.h"
#include "engine/maths/Bounds.h"
#include "game/data/WorldDAO.h"

namespace engine {
class SceneObject;
}

namespace game {

enum class RoomType { EXTERIOR = 1, INTERIOR = 2, SPACE = 100 };

struct RoomBound {
    EXPOSE(RoomBound, void, center, halfSize)
public:
    Vector3 center, halfSize;
};

// A place in the world: a realm, an interior, space, or the player's realm that is being visited.
class WorldRoomVO : public Asset {
    EXPOSE(WorldRoomVO, Asset, isScene, type, sfsRoomName, bound, chunkSize, worldPath, mainPlayerPrefab, remotePlayerPrefab, playerDiverPrefab,
           isPlayerWorld, isAllowTerraform, isAllowGlobalBuilder, isAllowMachineBuilder, isAllowPet, isAllowShooterMode, hasDiveEntrance,
           worldInfoName, worldInfoDescripition)
public:
    bool isScene = false;  // true: has its own scene; false: is a template in the scene that all realms share
    RoomType type = RoomType::EXTERIOR;
    std::string sfsRoomName;  // the name of the server room
    RoomBound bound;
    int chunkSize = 16;     // for terrain and blocks
    std::string worldPath;  // the path of the scene or the template
    Ref<SceneObject> mainPlayerPrefab, remotePlayerPrefab, playerDiverPrefab;
    bool isPlayerWorld = false;
    bool isAllowTerraform = false, isAllowGlobalBuilder = false, isAllowMachineBuilder = false, isAllowPet = false, isAllowShooterMode = false;
    bool hasDiveEntrance = false;  // players who enter start with a sky dive
    std::string worldInfoName, worldInfoDescripition;
    Shared<WorldDAO> worldDAO;  // the player's realm that the room shows now

    const std::string& worldId() const { return worldDAO && !worldDAO->id.empty() ? worldDAO->id : id; }
    Bounds bounds() const { return Bounds::Around(bound.center, bound.halfSize); }
    Ref<SceneObject> LoadWorldPrefab() const;
    Shared<ServerRoom> GetSFSRoom() const;
    void SetWorldDAO(const Shared<WorldDAO>& p_world);  // also sets the player's permissions
};

// The map of a room.
class MiniMapVO : public Asset {
    EXPOSE(MiniMapVO, Asset, mapName, mapMinPos, mapMaxPos, imagePath, pointPath)
public:
    std::string mapName;  // the name of the room
    Vector3 mapMinPos, mapMaxPos;
    std::string imagePath, pointPath;  // paths of templates

    Ref<SceneObject> imagePrefab() const;  // null if there is no such template
    Ref<SceneObject> pointPrefab() const;
};

}  // namespace game
