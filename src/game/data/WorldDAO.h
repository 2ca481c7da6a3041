#pragma once

#include <string>

#include "engine/data/Table.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// Who has a permission in a realm. Owners always have it, except with NONE.
enum class WorldPermission { NONE = -1, PRIVATE, FRIENDS, CUSTOM, PUBLIC };

// A realm that belongs to a player. The user of the record is the owner's login name.
class WorldDAO : public BaseDAO<WorldDAO> {
public:
    std::string id, name, ownerName;
    std::string sfsRoomName;  // equal to the id
    int terrainSize = 512;
    WorldPermission viewPermission{}, terraformPermission{}, builderPermission{}, machinePermission{}, collectPermission{};

    static Shared<WorldDAO> Load(const Table& p_table);  // null without an id
    std::string FullName() const;                        // with the owner, unless that is the local player
    void SetOwner(const std::string& p_userName, const std::string& p_displayName);
    std::string ToString() override { return id; }
};

}  // namespace game
