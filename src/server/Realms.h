#pragma once

#include <string>
#include <string_view>

#include "server/Command.h"

namespace server {

// The "status" of a change to a realm: for the player who made it, and for the others.
constexpr int IS_DONE = 1, IS_FROM_ANOTHER = 2;

// A world that players visit and build in, with its permissions. Shipped realms have no owner. A player's realm is a record of the kind
// "realm", and its room opens with the first visitor.
class Realm {
public:
    static Realm Find(const Call& p_call, const std::string& p_id);  // refuses the command when there is none

    // One of "pm" (to see it), "bp" (to build), "tp" (to shape the ground). Whom the owner has blocked may do nothing there.
    bool Allows(const Call& p_call, std::string_view p_permission) const { return Allows(p_call, p_call.player, p_permission); }
    bool Allows(const Call& p_call, const Player& p_visitor, std::string_view p_permission) const;
    Room* FindRoom(const Call& p_call) const;  // none as long as nobody is there
    const std::string& owner() const { return record.Get<std::string>("ow"); }

    // The name of one of its blocks or chunks in the storage. Each reset begins a new generation of names.
    std::string NameOf(std::string_view p_part) const { return generation == 0 ? Text(id, "/", p_part) : Text(id, "#", generation, "/", p_part); }
    void Clear(Storage& p_storage);  // removes all blocks and terrain

    // Strokes on the ground are numbered in the order in which all players apply them. The room keeps the latest ones.
    int AddStroke(Storage& p_storage, Room& p_room, const std::string& p_text) const;
    int LastStroke(const Storage& p_storage, const Room* p_room) const;  // none has had a higher number

    // The edition validates a client's cache of the realm: it drops the cache when the edition differs.
    void StartNewEdition(Storage& p_storage) const;

    std::string id;
    Table record;  // as the game reads it
    int generation = 0;

    static constexpr std::string_view ID_PREFIX = "PW_";                                                 // of players' realms, and of their rooms
    static std::string BeginningFor(std::string_view p_owner) { return Text(ID_PREFIX, p_owner, "_"); }  // of the ids of one player's realms
};

// Gives a builder their items back, and returns the new amounts.
Value::List ReturnItems(Storage& p_storage, const std::string& p_owner, const Table& p_items);

// The same for whoever else has built in a realm that was cleared, one at a time: there may be hundreds. They learn of it when they are online.
bool ReturnNextItems(Storage& p_storage, const Zone& p_zone, const std::string& p_owner = "");  // of that player or of any; false when none are left

// Sends a player home from the realms that they may no longer see.
void EndUninvitedVisits(const Call& p_call, Player& p_visitor);

}  // namespace server
