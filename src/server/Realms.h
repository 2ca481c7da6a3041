#pragma once

#include <string>
#include <string_view>

#include "server/Command.h"

namespace server {

// Places where players meet and build. Some come with the game and belong to nobody; the others belong to a player and have a record of
// the kind "realm", whose room opens when somebody comes.
class Realm {
public:
    static Realm Find(const Call& p_call, const std::string& p_id);  // refuses the command when there is none

    // One of "pm" (to see it), "bp" (to build), "tp" (to shape the ground).
    bool Allows(const Call& p_call, std::string_view p_permission) const;
    Room* FindRoom(const Call& p_call) const;  // none as long as nobody is there
    const std::string& owner() const { return record.Get<std::string>("ow"); }

    std::string id;
    Table record;  // as the game reads it

    static std::string BeginningFor(std::string_view p_owner) { return Text("PW_", p_owner, "_"); }  // of the ids of his realms
};

}  // namespace server
