#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"

namespace server {

using namespace engine;

class Connection;
class Room;

enum class Right { GUEST, PLAYER, MODERATOR, ADMINISTRATOR };  // each may do what those before it may; a guest can only register

// Somebody who is logged in.
class Player {
public:
    Player(Connection& p_connection, int p_id, const std::string& p_name, Right p_right)
        : connection(p_connection), id(p_id), name(p_name), right(p_right) {}

    void Tell(ServerEventType p_type, const Table& p_params);
    void Tell(std::string_view p_packed, bool p_isQuick = false);
    void Answer(std::string_view p_command, const Table& p_params) {
        Tell(ServerEventType::EXTENSION_RESPONSE, {{"cmd", p_command}, {"params", p_params}});
    }

    // For good, unless he comes back: one of DisconnectReason.
    void Disconnect(const std::string& p_reason);

    void OpenQuickLink();

    // As others see him, with his variables or without them; and as those see him who have him for a buddy.
    Table Describe() const;
    Table DescribeFully() const;
    Table DescribeAsBuddy(bool p_isOnline) const;

    Connection& connection;
    const int id;
    const std::string name;
    const Right right;
    Table variables;                                       // changed by Zone::SetVariables
    std::vector<Room*> rooms;                              // in the order in which he has joined them
    std::set<std::string, std::less<>> groups{"default"};  // whose rooms are listed for him

    bool isLeaving = false;  // he is told nothing any more

    struct Removal {
        Time::time_point when;
        const char* reason;  // one of DisconnectReason
    };
    std::optional<Removal> removal;  // a moderator puts him out

    std::optional<Time::time_point> gameStart;  // of the minigame that he plays

    // ---- Buddies, by their login names
    std::set<std::string, std::less<>> buddies;  // of whom he is told; none before he has asked for his list
    std::set<std::string, std::less<>> blocked;  // who cannot reach him, and see him as away
    Table buddyVariables;                        // what he says of himself to those who have him for a buddy
};

}  // namespace server
