#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/data/Table.h"
#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"
#include "engine/maths/Vector.h"
#include "server/Matchmaking.h"

namespace server {

using namespace engine;

class Connection;
class Room;
struct Minigame;

enum class Right { GUEST, PLAYER, MODERATOR, ADMINISTRATOR };  // each right includes the ones before it; a guest can only register

enum class Delivery {
    RELIABLE,  // state that the client must not miss
    RELAYED,   // another player's message; dropped if that player floods a client that reads too slowly
    QUICK,     // like RELAYED, but over UDP where possible
};

// The session of a logged-in player. The saved data are in their Profile.
class Player {
public:
    Player(Connection& p_connection, int p_id, const std::string& p_name, Right p_right)
        : connection(p_connection), id(p_id), name(p_name), right(p_right) {}

    void Send(ServerEventType p_type, const Table& p_params, Delivery p_delivery = Delivery::RELIABLE);
    void Send(const Packet& p_packet, Delivery p_delivery = Delivery::RELIABLE);
    void Answer(std::string_view p_command, const Table& p_params) {
        Send(ServerEventType::EXTENSION_RESPONSE, {{"cmd", p_command}, {"params", p_params}});
    }

    // Disconnects after the current command, with one of DisconnectReason.
    void Disconnect(const std::string& p_reason);

    void OpenQuickLink();
    bool isSilent() const;  // a client that is playing changes a variable every three seconds

    // Whether the player works in a restaurant. The variable is empty once they have left it.
    bool isStaff() const { return variables.Find("IsStaff").Is<std::string>() && !variables.Get<std::string>("IsStaff").empty(); }

    // The user record on the wire: without variables, with them, and as an entry of a buddy list.
    Table Describe() const;
    Table DescribeFully() const;
    Table DescribeAsBuddy(bool p_isOnline) const;

    Connection& connection;
    const int id;
    const std::string name;
    const Right right;
    Table variables;                                       // changed by Zone::SetVariables
    Vector3 position;                                      // the last one that the client has sent
    Time::time_point lastChange{};                         // the last change of a variable by the player's client
    std::vector<Room*> rooms;                              // in the order of joining
    std::set<std::string, std::less<>> groups{"default"};  // the subscribed room groups

    // Movement that those in a crowd who are further away have not been told of yet.
    struct DistantMovement {
        std::set<std::string> names;  // of changed variables
        std::set<int> receivers;
        bool isScheduled = false;
    };
    DistantMovement distantMovement;

    bool isLeaving = false;  // nothing is sent to this player any more

    struct Removal {
        Time::time_point when;
        const char* reason;  // one of DisconnectReason
    };
    std::optional<Removal> removal;  // a moderator's delayed kick or ban

    struct MinigameSession {
        const Minigame* game;
        Time::time_point start;
        bool isStarted;  // with "game.startGame"
    };
    std::optional<MinigameSession> minigame;  // the current minigame, which has not been paid yet
    bool isPlaying() const { return minigame && minigame->isStarted; }

    Matchmaking matchmaking;
    std::pair<std::string, int> loadedRealm;  // the id of the last loaded realm, and its generation at that time

    // ---- Buddies, by their login names
    std::set<std::string, std::less<>> buddies;
    std::set<std::string, std::less<>> followed;  // whose presence is sent: buddies, and who asks to be one; empty until the list is requested
    std::set<std::string, std::less<>> blocked;   // players who cannot contact this one, and see them as offline
    Table buddyVariables;                         // the variables that buddies see
    bool HasBuddy(const Player& p_player) const { return buddies.contains(p_player.name) && !HasBlockWith(p_player); }
    bool HasBlockWith(const Player& p_player) const { return blocked.contains(p_player.name) || p_player.blocked.contains(name); }
};

}  // namespace server
