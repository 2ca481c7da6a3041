#pragma once

#include <cstddef>
#include <string>

#include "server/Profile.h"
#include "server/Storage.h"

namespace server {

// The machines that a player has built: MACHINE_ID, MACHINE_DATA (the blueprint) and ICON. They are large, so each is a separate record, and commands
// that only need the profile do not load them. Their parts are items of the player, which are used up while the machine exists.
class Machines {
public:
    Machines(Storage& p_storage, const std::string& p_owner) : storage(p_storage), prefix(p_owner + "/") {}

    static Value::List List(const StorageReader& p_storage, const std::string& p_owner);  // oldest first
    Table Get(const std::string& p_id) const;                                             // refuses the command if it does not exist
    void Save(Table p_machine, Profile& p_owner);  // refuses the command if parts are missing or the quota is exceeded
    void Remove(const std::string& p_id, Profile& p_owner);
    void MigrateFrom(Profile& p_profile);  // moves the machines from an older profile, which contained them

private:
    Storage& storage;
    const std::string prefix;
};

// The player's machines that are standing in a room, as user variables. USER_MACHINES lists their ids. The variable named like an id is the blueprint
// of that machine, and "mc_1_p" and the like are the transform of ann_mc_1.
class SpawnedMachines {
public:
    static constexpr std::size_t MAX_BYTES = 100 << 10;  // the sum of all blueprints; 500 painted, turned and stretched blocks take nearly as much

    explicit SpawnedMachines(const std::string& p_owner) : owner(p_owner) {}

    bool IsBlueprint(std::string_view p_variable) const { return p_variable.starts_with(owner + "_mc_"); }
    Table Blueprints(const Table& p_variables, bool p_isOthers = false) const;  // p_isOthers: all variables that are not blueprints

    // If the changes contain a new list of machines, returns the changes that remove the variables of machines that are no longer listed.
    Table FindLeftovers(const Table& p_variables, const Table& p_changes) const;

private:
    const std::string owner;
};

}  // namespace server
