#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gameserver/Link.h"
#include "server/EventCalendar.h"
#include "server/Player.h"
#include "server/RateLimiter.h"
#include "server/Room.h"
#include "server/ShopWindow.h"

namespace server {

// The server's in-memory state: the players who are online, the rooms, and the pending invitations.
class Zone {
public:
    // ---- Players
    void Enter(Player& p_player);
    void Leave(Player& p_player);  // and all of their rooms
    Player* FindPlayer(std::string_view p_name) const;
    Player* FindPlayer(int p_id) const;
    const std::map<int, Player*>& allPlayers() const { return players; }

    // Changes user variables, and sends them to the player and everybody in their rooms; an absent value removes one.
    void SetVariables(Player& p_player, const Table& p_variables);

    // Sends an event to the player's buddies, with the parameter "buddy" added.
    void NotifyBuddiesOf(const Player& p_player, ServerEventType p_type, Table p_params = {});

    void RemoveDue(Player& p_player);  // carries out a delayed kick or ban when it is due

    // ---- Players who have left a room for a minigame. The others go on seeing them there, in variables of the room.
    void ShowIdle(const Player& p_player, Room& p_room, const Table& p_shown);
    void HideIdle(const Player& p_player, Room& p_room);
    static bool IsSeenIn(const Player& p_player, const Room& p_room);  // is there, or shown as idle
    static bool IsIdleVariable(std::string_view p_name);               // only the server writes those

    std::optional<RateLimiter> signUps;      // new accounts, by network address
    RateLimiter wrongRoomPasswords{5, 0.2};  // by account

    Table shop;  // what the server's own file Shop.json changes in the shop, by the ids of the items
    ShopWindow shopWindow;
    Table codes;  // the rewards for the promo codes of its file Codes.json

    EventCalendar events;

    // ---- The realms that come with the game, by their ids, as the game reads them
    std::map<std::string, Table, std::less<>> shippedRealms;
    int ChunkSizeOf(const std::string& p_realm) const;

    // ---- Rooms
    Room& Open(const RoomSettings& p_settings, const std::string& p_maker = "");  // an error when there is one of that name
    Room* FindRoom(std::string_view p_name) const;
    Room* FindRoom(int p_id) const;
    const std::map<int, std::unique_ptr<Room>>& allRooms() const { return rooms; }

    void Join(Player& p_player, Room& p_room, bool p_asSpectator = false);
    void Leave(Player& p_player, Room& p_room);

    // ---- Invitations, which their inviter waits for
    struct Invitation {
        int inviter, invitee;
        Table inviteeRecord;  // for the reply, since they may go offline
        Table params;
        Time::time_point end;
    };
    std::map<int, Invitation> invitations;
    void EndInvitations(const std::function<bool(const Invitation&)>& p_isOver);  // tells the invitees

    void Tick();  // once a second

private:
    void CountModel(const Player& p_player);  // refuses the command when there have been too many
    void Close(Room& p_room);
    void ExpireInvitations(Time::time_point p_now);
    void NotifyGroup(const Room& p_room, ServerEventType p_type, const Table& p_params);

    // By account: arrivals, avatars, pets, held items and machines. All others in the room build a model of each.
    RateLimiter models{60, 2};

    std::map<int, Player*> players;
    std::map<int, std::unique_ptr<Room>> rooms;
    int lastRoomId = 0;
};

}  // namespace server
