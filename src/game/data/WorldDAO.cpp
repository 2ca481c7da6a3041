#include "game/data/WorldDAO.h"

namespace game {

Shared<WorldDAO> WorldDAO::Load(const Table& p_table) {
    if (!p_table.Has("i")) return nullptr;
    const Shared<WorldDAO> world = GetNewDAO();
    world->id = world->sfsRoomName = p_table.Get<std::string>("i");
    world->name = p_table.Get<std::string>("n");
    world->SetOwner(p_table.Get<std::string>("ow"), p_table.Get<std::string>("on"));
    world->terrainSize = p_table.Get("sz", world->terrainSize);
    world->viewPermission = p_table.Get("pm", world->viewPermission);
    world->terraformPermission = p_table.Get("tp", world->terraformPermission);
    world->builderPermission = p_table.Get("bp", world->builderPermission);
    world->machinePermission = p_table.Get("mp", world->builderPermission);
    world->collectPermission = p_table.Get("cp", world->collectPermission);
    return world;
}

void WorldDAO::SetOwner(const std::string& p_userName, const std::string& p_displayName) {
    user = p_userName;
    ownerName = p_displayName;
}

}  // namespace game
