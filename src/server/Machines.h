#pragma once

#include <string>

#include "server/Profile.h"
#include "server/Storage.h"

namespace server {

// The machines that a player has built: {"i": id, "d": blueprint, "ic": icon}. They are large, so each is a record of its own, and
// commands that only need the profile do not load them.
class Machines {
public:
    Machines(Storage& p_storage, const std::string& p_owner) : storage(p_storage), prefix(p_owner + "/") {}

    static Value::List List(const StorageReader& p_storage, const std::string& p_owner);  // oldest first
    Table Get(const std::string& p_id) const;                                             // refuses the command when there is none
    void Save(Table p_machine);                                                           // refuses the command when the player's quota is used up
    void Remove(const std::string& p_id);
    void MigrateFrom(Profile& p_profile);  // older profiles hold the machines themselves

private:
    Storage& storage;
    const std::string prefix;
};

}  // namespace server
