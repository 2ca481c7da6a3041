#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Payload.h"
#include "engine/object/Shared.h"

namespace engine {

// A user as the client sees them. There is one record for each, which the client keeps up to date.
struct ServerUser : Record {
    int id = 0;
    std::string name;
    bool isItMe = false;
    bool isModerator = false, isAdministrator = false;
    Table variables;  // an absent value is one that has been removed

    int playerId = 0;  // in the game room joined last, from 1 on; 0 or less for spectators
};

struct ServerRoom : Record {
    int id = 0;
    std::string name, groupId;
    bool isGame = false, hasPassword = false, isJoined = false;
    int maxUsers = 0, maxSpectators = 0;
    int userCount = 0, spectatorCount = 0;  // also known for rooms that are not joined
    std::vector<Shared<ServerUser>> users;  // only for joined rooms; includes the local user
    Table variables;

    Shared<ServerUser> FindUser(std::string_view p_name) const;
};

struct ServerBuddy : Record {
    int id = -1;  // while online
    std::string name, nickname;
    bool isBlocked = false, isTemporary = false, isOnline = false;
    Table variables;  // those that stay while their owner is away begin with OFFLINE_PREFIX

    static constexpr std::string_view OFFLINE_PREFIX = "~", NICKNAME = "~nickname";
};

struct ServerInvitation : Record {
    int id = 0;
    Shared<ServerUser> inviter, invitee;
    int secondsForAnswer = 0;
    Table params;
};

// The events that the server sends, each with its parameters.
enum class ServerEventType {
    CONNECTION,         // success, errorMessage
    CONNECTION_LOST,    // reason: one of DisconnectReason
    CONNECTION_RETRY,   // the client tries to reconnect for a while
    CONNECTION_RESUME,  // the client has reconnected, and nothing has been lost
    SOCKET_ERROR,       // errorMessage
    LOGIN,              // user, data, deviceKey
    LOGIN_ERROR,        // errorMessage, errorCode
    LOGOUT,
    UDP_INIT,                    // success, errorMessage
    PING_PONG,                   // lagValue, in milliseconds; serverTime, in Unix milliseconds
    EXTENSION_RESPONSE,          // cmd, params, and room where one belongs to it
    ROOM_JOIN,                   // room, which lists its users and variables
    ROOM_JOIN_ERROR,             // errorMessage, errorCode
    ROOM_ADD,                    // room
    ROOM_REMOVE,                 // room
    ROOM_UPDATE,                 // room: its password or the number of its users has changed
    ROOM_CREATION_ERROR,         // errorMessage, errorCode
    ROOM_FIND_RESULT,            // rooms
    ROOM_GROUP_SUBSCRIBE,        // groupId, newRooms
    ROOM_GROUP_SUBSCRIBE_ERROR,  // errorMessage, errorCode
    ROOM_GROUP_UNSUBSCRIBE,      // groupId
    ROOM_VARIABLES_UPDATE,       // room, changedVars
    USER_ENTER_ROOM,             // room, user
    USER_EXIT_ROOM,              // room, user
    USER_VARIABLES_UPDATE,       // user, changedVars
    PROXIMITY_LIST_UPDATE,       // room, addedUsers, removedUsers; for servers that report only nearby users, which ours does not
    PUBLIC_MESSAGE,              // room, sender, message, data
    PRIVATE_MESSAGE,             // sender, message, data
    MODERATOR_MESSAGE,           // sender, message, data
    BUDDY_LIST_INIT,             // buddyList
    BUDDY_ADD,                   // buddy
    BUDDY_REMOVE,                // buddy
    BUDDY_ERROR,                 // errorMessage, errorCode
    BUDDY_ONLINE_STATE_UPDATE,   // buddy, isItMe
    BUDDY_VARIABLES_UPDATE,      // buddy, isItMe, changedVars
    BUDDY_MESSAGE,               // buddy, isItMe, message, data; raised only by servers with a command for it
    INVITATION,                  // invitation
    INVITATION_REPLY,            // invitee, reply, data
};

// An event of the server. Listeners may add and change parameters and pass the event on.
struct ServerEvent : Record {
    ServerEventType type{};
    std::map<std::string, Payload, std::less<>> params;

    ServerEvent() = default;
    explicit ServerEvent(ServerEventType p_type, std::map<std::string, Payload, std::less<>> p_params = {})
        : type(p_type), params(std::move(p_params)) {}
};

struct DisconnectReason {
    static constexpr const char *MANUAL = "manual", *UNKNOWN = "unknown", *IDLE = "idle", *KICK = "kick", *BAN = "ban";
};

enum class InvitationReply { ACCEPT, REFUSE, EXPIRED };

// Applies new values to variables; an absent value removes its variable. Returns the names.
std::vector<std::string> ChangeVariables(Table& p_variables, const Table& p_changed);

// A search filter for rooms: a chain of conditions.
//     MatchExpression("ve", "=", version).And("rp", "=", false)
struct MatchExpression {
    enum class Kind { BOOL, NUMBER, TEXT };
    struct Condition {
        bool isAnd = true;  // how it is combined with the conditions before it: "and" or "or"
        std::string name;
        std::string symbol;  // "=", "!=", "<", "<=", ">", ">="; for texts also "contains", "startsWith", "endsWith"
        Value value;

        Kind kind() const { return value.Is<bool>() ? Kind::BOOL : value.Is<std::string>() ? Kind::TEXT : Kind::NUMBER; }
        bool IsMetBy(const Value& p_value) const;
    };
    std::vector<Condition> conditions;

    // Names of properties that every room has, beside its variables.
    static constexpr const char *HAS_FREE_PLACES = "room.hasFreePlaces", *IS_GAME = "room.isGame", *IS_PRIVATE = "room.isPrivate";

    MatchExpression() = default;
    MatchExpression(std::string p_name, std::string p_symbol, Value p_value) { And(std::move(p_name), std::move(p_symbol), std::move(p_value)); }
    MatchExpression& And(std::string p_name, std::string p_symbol, Value p_value) {
        conditions.push_back({true, std::move(p_name), std::move(p_symbol), std::move(p_value)});
        return *this;
    }
    MatchExpression& Or(std::string p_name, std::string p_symbol, Value p_value) {
        conditions.push_back({false, std::move(p_name), std::move(p_symbol), std::move(p_value)});
        return *this;
    }

    // One table for each condition: "n" its name, "lg" 1 for "and" or 0 for "or", "ty" its kind, "mt" the symbol, "d" the value.
    Value::List ToList() const;
    static MatchExpression FromList(const Value::List& p_list);
};

struct RoomSettings {
    std::string name, groupId = "default", password;
    bool isGame = false;
    int maxUsers = 10, maxSpectators = 0, maxVariables = 5;
    bool mayChangePassword = true, maySendMessages = true;
    bool mayResize = false, isOwnerOnlyInvitation = true;  // for other servers: in ours nobody resizes rooms, and everybody may invite
    Table variables;

    Table ToTable() const;
    static RoomSettings FromTable(const Table& p_table);
};

}  // namespace engine
