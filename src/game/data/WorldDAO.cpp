/*
 * Turns a table of keyed values into the record of a realm, and builds the full name that is shown
 * for it.
 */
#include "game/data/WorldDAO.h"

#include "game/data/PlayerManager.h"
#include "game/net/SFSVariable.h"

namespace game {

Shared<WorldDAO> WorldDAO::Load(const Table& p_table) {
    if (!p_table.Has(Key::USER_WORLD_ID)) return nullptr;
    const Shared<WorldDAO> world = GetNewDAO();
    world->id = world->sfsRoomName = p_table.Get<std::string>(Key::USER_WORLD_ID);
    world->name = p_table.Get<std::string>(Key::USER_WORLD_NAME);
    world->SetOwner(p_table.Get<std::string>(Key::OWNER), p_table.Get<std::string>(Key::OWNER_NAME));
    world->terrainSize = p_table.Get(Key::SIZE, world->terrainSize);
    world->viewPermission = p_table.Get(Key::PERMISSION, world->viewPermission);
    world->terraformPermission = p_table.Get(Key::TERRAFROM_PERMISSION, world->terraformPermission);
    world->builderPermission = p_table.Get(Key::BUILDER_PERMISSION, world->builderPermission);
    // Falls back to the builder permission, so that one must be read first: a table with FRIENDS
    // for builders and no machine entry gives FRIENDS here, too.
    world->machinePermission = p_table.Get(Key::MACHINE_PERMISSION, world->builderPermission);
    world->collectPermission = p_table.Get(Key::COLLECT_PERMISSION, world->collectPermission);
    return world;
}

// A realm "Farm" reads "Farm by Owner" to others, but plain "Farm" to its owner or when the
// owner's name is empty.
std::string WorldDAO::FullName() const { return ownerName.empty() || user == PlayerManager::userName() ? name : Text(name, " by ", ownerName); }

void WorldDAO::SetOwner(const std::string& p_userName, const std::string& p_displayName) {
    user = p_userName;
    ownerName = p_displayName;
}

}  // namespace game
