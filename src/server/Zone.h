#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/WordFilter.h"
#include "engine/gameserver/Link.h"
#include "server/EventCalendar.h"
#include "server/Player.h"
#include "server/RateLimiter.h"
#include "server/Room.h"
#include "server/ShopWindow.h"

namespace server {

class SpawnedMachines;

// The server's in-memory state: the players who are online, the rooms, and the pending invitations.
class Zone {
public:
    // ---- Players
    void Enter(Player& p_player);
    void Leave(Player& p_player);  // also leaves all their rooms
    Player* FindPlayer(std::string_view p_name) const;
    Player* FindPlayer(int p_id) const;
    const std::map<int, Player*>& allPlayers() const { return players; }

    // Changes user variables, and sends them to the player and everybody in their rooms. An absent value removes a variable.
    void SetVariables(Player& p_player, const Table& p_variables);

    // Sends an event to the player's buddies, with the parameter "buddy" added.
    void NotifyBuddiesOf(const Player& p_player, ServerEventType p_type, Table p_params = {});

    void RemoveDue(Player& p_player);  // performs a delayed kick or ban when it is due

    // ---- Players who have left a room for a minigame. Other players still see them there, through variables of the room.
    void ShowIdle(const Player& p_player, Room& p_room, const Table& p_shown);
    void HideIdle(const Player& p_player, Room& p_room);
    static bool IsSeenIn(const Player& p_player, const Room& p_room);  // in the room, or shown as idle
    static bool IsIdleVariable(std::string_view p_name);               // only the server can write these variables

    // ---- Rooms
    Room& Open(const RoomSettings& p_settings, const std::string& p_maker = "");  // throws an error if the name is taken
    Room* FindRoom(std::string_view p_name) const;
    Room* FindRoom(int p_id) const;
    const std::map<int, std::unique_ptr<Room>>& allRooms() const { return rooms; }

    void Join(Player& p_player, Room& p_room, bool p_asSpectator = false);
    void Leave(Player& p_player, Room& p_room);
    void MoveAll(Room& p_from, Room& p_to);    // also closes the room that they leave
    std::function<void(const Room&)> onClose;  // called before a room is removed

    // ---- Pending invitations
    struct Invitation {
        int inviter, invitee;
        Table inviteeRecord;  // for the reply, since the invitee may go offline
        Table params;
        Time::time_point end;
    };
    std::map<int, Invitation> invitations;
    void EndInvitations(const std::function<bool(const Invitation&)>& p_isOver);  // also notifies the invitees

    void Tick();  // called once a second

    // ---- What the host has read at the start
    std::map<std::string, Table, std::less<>> shippedRealms;  // the realms that come with the game, by their ids, as the game reads them
    int ChunkSizeOf(const std::string& p_realm) const;
    WordFilter badWords;  // for names
    Table shop;           // changes to the shop by item id, from the server's own file Shop.json
    ShopWindow shopWindow;
    Table codes;  // the rewards for promo codes, from the server's file Codes.json
    EventCalendar events;

    // When the server has started and ended, in turn, in milliseconds since 1970. What clients have cached at any other time is unknown to the
    // database, since a backup has been restored.
    std::vector<std::int64_t> runs;

    // ---- Limits
    std::optional<RateLimiter> signUps;          // new accounts, by network address
    RateLimiter wrongRoomPasswords{5, 0.2};      // by account
    RateLimiter chatLines{5, 1};                 // by account
    RateLimiter invitedPlayers{60, 1};           // by account of the inviter
    RateLimiter enemyLoot{20, 0.1};              // by account
    RateLimiter moderatorMessages{1, 1 / 60.0};  // by the session of the moderator, and text

private:
    Players FindPlayers(const Value& p_names) const;
    void CheckVariables(const Player& p_player, const SpawnedMachines& p_machines, const Table& p_changes);
    void SendLater(Player& p_player, const Table& p_changes, const Player& p_receiver);
    void SendDistantMovement(Player& p_player);
    void CountModel(const Player& p_player);  // refuses the command after too many
    void Admit(Player& p_player, Room& p_room, bool p_asSpectator);
    void Close(Room& p_room);
    void ExpireInvitations(Time::time_point p_now);
    void NotifyGroup(const Room& p_room, ServerEventType p_type, const Table& p_params);

    // Limits, by account, arrivals and changes of avatars, pets, held items and machines, since every other client in the room has to build a model
    // for each.
    RateLimiter models{60, 2};

    std::map<int, Player*> players;
    std::map<int, std::unique_ptr<Room>> rooms;
    int lastRoomId = 0;
};

}  // namespace server
