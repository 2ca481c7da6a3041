#pragma once

#include <cstddef>
#include <string>

#include "server/Profile.h"
#include "server/Storage.h"

namespace server {

// The machines that a player has built: {"i": id, "d": blueprint, "ic": icon}. They are large, so each is a record of its own, and
// commands that only need the profile do not load them. Their parts are items of the player, used up as long as the machine exists.
class Machines {
public:
    Machines(Storage& p_storage, const std::string& p_owner) : storage(p_storage), prefix(p_owner + "/") {}

    static Value::List List(const StorageReader& p_storage, const std::string& p_owner);  // oldest first
    Table Get(const std::string& p_id) const;                                             // refuses the command when there is none
    void Save(Table p_machine, Profile& p_owner);                                         // refuses when parts are missing or the quota is used up
    void Remove(const std::string& p_id, Profile& p_owner);
    void MigrateFrom(Profile& p_profile);  // older profiles hold the machines themselves

private:
    Storage& storage;
    const std::string prefix;
};

// The machines that a player has standing in a room, in the player's variables: "mcs" lists their ids, the variable with an id as its name says
// what that machine is made of, and "mc_1_p" and the like say where ann_mc_1 is.
class SpawnedMachines {
public:
    static constexpr std::size_t MAX_BYTES = 100 << 10;  // of all blueprints together; 500 painted, turned and stretched blocks take nearly as much

    explicit SpawnedMachines(const std::string& p_owner) : owner(p_owner) {}

    bool IsBlueprint(std::string_view p_variable) const { return p_variable.starts_with(owner + "_mc_"); }
    Table Blueprints(const Table& p_variables, bool p_isOthers = false) const;  // or all the others

    // When the changes bring another list, those that take away whatever belongs to machines that it lacks.
    Table FindLeftovers(const Table& p_variables, const Table& p_changes) const;

private:
    const std::string owner;
};

}  // namespace server
