#pragma once

#include <string>

#include "engine/data/Table.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// Who may do something in a realm; its owner may do everything but what nobody may.
enum class WorldPermission { NONE = -1, PRIVATE, FRIENDS, CUSTOM, PUBLIC };

// A realm that belongs to a player, whose login name is the user of the record.
class WorldDAO : public BaseDAO<WorldDAO> {
public:
    std::string id, name, ownerName;
    std::string sfsRoomName;  // the same as the id
    int terrainSize = 512;
    WorldPermission viewPermission{}, terraformPermission{}, builderPermission{}, machinePermission{}, collectPermission{};

    static Shared<WorldDAO> Load(const Table& p_table);  // none without an id
    void SetOwner(const std::string& p_userName, const std::string& p_displayName);
    std::string ToString() override { return id; }
};

}  // namespace game
