#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"

namespace server {

using namespace engine;

class Player;

// Where players meet: what one of them says or does there, the others are told.
class Room {
public:
    Room(int p_id, const RoomSettings& p_settings) : id(p_id), settings(p_settings) {}

    void Tell(ServerEventType p_type, const Table& p_params);
    void TellOthers(const Player& p_player, ServerEventType p_type, const Table& p_params, bool p_isQuick = false);

    // Changes them and tells everybody; an absent value removes one.
    void SetVariables(const Table& p_variables);

    bool Has(const Player& p_player) const;
    bool HasFreePlace(bool p_asSpectator) const {
        return p_asSpectator ? spectatorCount() < settings.maxSpectators : userCount() < settings.maxUsers;
    }
    int userCount() const;
    int spectatorCount() const;
    int PlayerIdOf(const Player& p_player) const;  // from 1 on; -1 for a spectator

    // The host of a game room is the player with the lowest player id, so the role passes on when they leave. Other rooms have none.
    bool IsHost(const Player& p_player) const;

    Table Describe() const;
    Table DescribeFully() const;  // for somebody who joins: with the players in it

    // What a search compares: a variable, or one of the names in MatchExpression.
    Value Property(const std::string& p_name) const;
    bool Meets(const MatchExpression& p_expression) const;

    struct Place {
        Player* player;
        int playerId;
    };
    const int id;
    RoomSettings settings;  // with its variables as they are now
    std::vector<Place> places;

    struct SocialGame {
        std::string id;
        std::int64_t start = 0;  // in milliseconds since 1970
    };
    std::map<std::string, SocialGame> socialGames;  // by the places where players join them

    std::string maker;  // who has opened it; it closes when nobody is in it. The server's own stay open.
    const Time::time_point opened = Time::now();
    bool isOpenToAll = true;  // otherwise only a command lets players in
    bool isChanged = false;   // the lists of rooms show an old state of it
};

}  // namespace server
