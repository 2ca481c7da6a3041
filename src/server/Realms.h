#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "server/Command.h"
#include "server/Keys.h"

namespace server {

// A world that players visit and build in, with its permissions. The realms that come with the game have no owner. A player's realm is stored as a
// record "realm", and its room is opened for the first visitor.
class Realm {
public:
    static Realm Find(const Call& p_call, const std::string& p_id);  // refuses the command if it does not exist

    // Checks a permission: PERMISSION to see the realm, BUILDER_PERMISSION to build, TERRAFROM_PERMISSION to terraform. Players whom the owner has
    // blocked have none. Moderators see all realms.
    bool Allows(const Call& p_call, std::string_view p_permission) const { return Allows(p_call, p_call.player, p_permission); }
    bool Allows(const Call& p_call, const Player& p_visitor, std::string_view p_permission) const;
    Room* FindRoom(const Call& p_call) const;  // null while nobody is there
    const std::string& owner() const { return record.Get<std::string>(Key::OWNER); }

    static constexpr int CHUNK_SIZE = 32;                           // of the terrain, in columns along each side
    int terrainSize() const { return record.Get(Key::SIZE, 512); }  // in columns, too

    // Returns the storage name of a block or chunk of the realm. Each reset starts a new generation of names.
    std::string NameOf(std::string_view p_part) const { return generation == 0 ? Text(id, "/", p_part) : Text(id, "#", generation, "/", p_part); }
    void Clear(Storage& p_storage);  // removes all blocks and terrain; ReturnNextItems gives the builders their items back
    // Whether the player's game still shows the realm as it was before a reset. Changes to that have no effect.
    bool IsOutdatedFor(const Player& p_player) const { return p_player.loadedRealm.first == id && p_player.loadedRealm.second != generation; }

    // Terraforming strokes are numbered in the order in which all clients apply them. The room keeps the latest ones. When there are too many, only
    // those stay that a stored chunk lacks, since the game of their player may have ended before it could upload the chunk. When the room closes,
    // they are stored for the next one.
    int AddStroke(Storage& p_storage, Room& p_room, const std::string& p_text) const;
    int LastStroke(const Storage& p_storage, const Room* p_room) const;  // the highest number so far
    std::deque<Room::Stroke> LatestStrokes(const Storage& p_storage, const Room* p_room) const;
    std::deque<Room::Stroke> FindUnsavedStrokes(const Storage& p_storage, const Room& p_room) const;
    static void KeepStrokes(Storage& p_storage, const Room& p_room);

    // Starts a new edition. A client drops its cache of the realm if the edition has changed.
    void StartNewEdition(Storage& p_storage) const;

    std::string id;
    Table record;  // in the format of the client
    int generation = 0;

    static constexpr std::string_view ID_PREFIX = "PW_";  // of the ids of players' realms, and of their rooms
    static std::string BeginningFor(std::string_view p_owner) { return Text(ID_PREFIX, p_owner, "_"); }  // of the ids of one player's realms

    static constexpr std::size_t MAX_OF_PLAYER = 20;
    static std::vector<Storage::Record> ListOf(const Storage& p_storage, const std::string& p_owner);
};

// Returns the items of removed blocks to a player. The result is the list of new amounts.
Value::List ReturnItems(Storage& p_storage, const std::string& p_owner, const Table& p_items);

// Does the same for other players who have built in a realm that was cleared. It handles one player at a time, since there may be hundreds. Players
// who are online are notified.
bool ReturnNextItems(Storage& p_storage, const Zone& p_zone, const std::string& p_owner = "");  // for p_owner or anybody; false if none are left

// Sends a player home from the realms that they are no longer allowed to see.
void EndUninvitedVisits(const Call& p_call, Player& p_visitor);

}  // namespace server
