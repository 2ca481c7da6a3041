/*
 * Finds the templates and the server room of a world room on demand, and fits the shared room to
 * the realm that it shows.
 */
#include "game/data/WorldRoomVO.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(RoomBound)
REGISTER(WorldRoomVO)
REGISTER(MiniMapVO)

static Ref<SceneObject> Find(const std::string& p_path) { return p_path.empty() ? nullptr : Templates::Find(p_path); }

Ref<SceneObject> WorldRoomVO::LoadWorldPrefab() const { return Find(worldPath); }
Shared<ServerRoom> WorldRoomVO::GetSFSRoom() const { return SFSManager::sfs().FindRoom(sfsRoomName); }

// Copies the realm's room name and the player's rights, so later changes to the record need
// another call. Null only detaches the realm and leaves the copied values as they are.
void WorldRoomVO::SetWorldDAO(const Shared<WorldDAO>& p_world) {
    worldDAO = p_world;
    if (!p_world) return;
    sfsRoomName = p_world->sfsRoomName;
    isAllowTerraform = PlayerManager::GetAllowPermission(p_world->terraformPermission, p_world->user);
    isAllowGlobalBuilder = PlayerManager::GetAllowPermission(p_world->builderPermission, p_world->user);
    isAllowMachineBuilder = PlayerManager::GetAllowPermission(p_world->machinePermission, p_world->user);
}

Ref<SceneObject> MiniMapVO::imagePrefab() const { return Find(imagePath); }
Ref<SceneObject> MiniMapVO::pointPrefab() const { return Find(pointPath); }

}  // namespace game
