#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"
#include "server/Player.h"
#include "server/ShiftLedger.h"

namespace server {

using namespace engine;

// A room that players join: the scope of broadcasts and of room variables. Realms and minigames each have one.
class Room {
public:
    Room(int p_id, const RoomSettings& p_settings);

    void Broadcast(ServerEventType p_type, const Table& p_params, Delivery p_delivery = Delivery::RELIABLE);
    void BroadcastToOthers(const Player& p_player, ServerEventType p_type, const Table& p_params, Delivery p_delivery = Delivery::RELIABLE);

    // Broadcasts the changes. An absent value removes a variable. Variables with an owner are removed when that player leaves.
    void SetVariables(const Table& p_variables, const Player* p_owner = nullptr);
    void SetVariablesFor(const Player& p_player, const Table& p_variables, bool p_areLasting);  // lasting ones stay when the player leaves
    void RemoveVariablesOf(const Player& p_player);
    void ChangeAndBroadcast(const Table& p_variables);  // without limits, for the server's own variables

    // Returns the social game that is waiting for players at that place, or a new one. A player can only wait for one game at a time.
    struct SocialGame {
        std::string id;
        std::int64_t start = 0;  // in milliseconds since 1970
        std::set<int> players;
    };
    const SocialGame& JoinSocialGame(const Player& p_player, const std::string& p_place);
    void LeaveSocialGame(const Player& p_player);

    Players players() const;
    bool Has(const Player& p_player) const;
    bool HasFreePlace(bool p_asSpectator) const;

    bool isMatchUnderWay() const;  // a player who joined now would miss its set-up; continuous games never say so
    bool isLobby() const { return settings.isGame && !isMatchUnderWay(); }
    int userCount() const;
    int spectatorCount() const;
    int PlayerIdOf(const Player& p_player) const;  // starts at 1; -1 for a spectator
    int NextPlayerId() const;                      // for the next player who joins

    // Returns whether a player is the host of a game room, which is the one with the lowest player id. When they leave, the role passes on. Other
    // rooms have no host.
    bool IsHost(const Player& p_player) const;

    Table Describe() const;
    Table DescribeFully() const;  // with the players in it, for a player who joins

    // Returns a value for a search: a variable, or one of the names in MatchExpression.
    Value Property(const std::string& p_name) const;
    bool Matches(const MatchExpression& p_expression) const;

    struct Place {
        Player* player;
        int playerId;
    };
    const int id;
    RoomSettings settings;   // with the current variables
    const std::string mode;  // its players have come for this one, whatever somebody writes into its variable
    std::vector<Place> places;
    ShiftLedger shifts;                                         // only for game rooms
    std::map<std::string, Time::time_point, std::less<>> left;  // the players who have left, by login name; only for game rooms

    // The latest terraforming strokes, for players who join before the chunks that contain them are uploaded.
    struct Stroke {
        int number;
        std::string text;
    };
    std::deque<Stroke> strokes;
    int lastStroke = 0;  // the highest number since the room was opened

    std::string maker;         // the player who has created the room; empty for the server's rooms
    bool isPermanent = false;  // false: closes when it is empty
    const Time::time_point opened = Time::now();
    bool isOpenToAll = true;  // false: players can only enter through a command
    bool isChanged = false;   // the room lists of the clients are out of date

private:
    void CheckQuotaOf(const Player& p_owner, const Table& p_changes) const;
    void CheckShareOf(const Player& p_writer, const Table& p_changes) const;
    void CheckDoorsOf(const Player& p_writer, const Table& p_changes) const;

    std::map<std::string, int> variableOwners;           // player ids by variable name
    std::map<std::string, std::string> variableWriters;  // the login names of the players who have changed them last
    std::map<std::string, SocialGame> socialGames;       // by the places where players join them
};

}  // namespace server
