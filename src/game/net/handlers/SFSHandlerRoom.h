#pragma once

#include <deque>
#include <string>

#include "game/net/handlers/SFSHandler.h"

namespace game {

// Server rooms: joins and leaves them, creates, finds and closes those of minigames, and sets room variables. Users who are in a room before the
// player are announced as if they had just entered.
class SFSHandlerRoom : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    static inline bool DISABLE_SERVER_HOST_APP = false;

    Shared<ServerRoom> currentRoom() const { return sfs().lastJoinedRoom(); }
    bool HasRoom(const std::string& p_roomName) const { return sfs().FindRoom(p_roomName) != nullptr; }

    // Join a room. Realms of players, whose names begin with "PW_", are joined through a request to the server's extension.
    void JoinRoom(const std::string& p_roomName, const std::string& p_roomPass, bool p_asSpectator, bool p_checkRoom);
    void JoinRoom(const Shared<ServerRoom>& p_room, const std::string& p_roomPass, bool p_asSpectator);
    void JoinPlayerWorldRoom(const std::string& p_roomName);

    // Leaves a room, by default the one joined last. The callback is called once the player has left, or at once if they are in no room.
    void LeaveRoom(const Shared<ServerRoom>& p_room = nullptr, const Callback<void()>& p_onLeft = nullptr);

    void SubscriptRoomGroup(const std::string& p_groupId);
    void UnsubscriptRoomGroup(const std::string& p_groupId);

    // The rooms of minigames. GameCreateRoom and GameFindRoom are for games that a player hosts; SendExtGameCreateRoom and SendExtGameFindRoom ask
    // the server's extension, for games with a host application. Creating a room returns its name.
    struct GameRoom {
        std::string gameId, groupId, version;
        int maxUsers = 10, maxSpectators = 0;
        std::string roomName, password;  // an empty name is replaced by a generated one
        Table variables;
        std::string hostData;     // for the host application
        bool isAutoJoin = false;  // only for games that a player hosts
    };
    std::string GameCreateRoom(const GameRoom& p_room);
    std::string SendExtGameCreateRoom(const GameRoom& p_room);
    void GameFindRoom(MatchExpression p_expression, const std::string& p_gameId, const std::string& p_groupId, const std::string& p_version,
                      int p_limit);
    void SendExtGameFindRoom(const MatchExpression& p_expression, const std::string& p_gameId, const std::string& p_groupId,
                             const std::string& p_version, int p_limit);
    void GameCloseRoom(const std::string& p_roomName);
    void SendJoinOthers();  // asks for another lobby that has places for everybody in this one
    void SetRoomPassword(const std::string& p_password) { sfs().ChangeRoomPassword(p_password); }

    // Set room variables. An absent value removes the variable. The functions with Server in their names let the server's extension set them.
    void UpdateRoomVariable(const std::string& p_name, const Value& p_value, const Shared<ServerRoom>& p_room = nullptr);
    void UpdateRoomVariables(const Table& p_variables, const Shared<ServerRoom>& p_room = nullptr);
    void UpdateRoomVariableServer(const std::string& p_name, const Value& p_value);
    void UpdateRoomVariablesServer(const Table& p_variables);
    static Value::List VariablesToSFSArray(const Table& p_variables);
    static Table VariableToSFSObject(const std::string& p_name, const Value& p_value);

    void ForgetRooms();  // called when the connection has ended; cancels the requests in progress

    // ---- Responses of the server's extension
    void OnJoinPlayerWorldRoom(const std::string& p_error);
    void OnGameCreateRoom(const std::string& p_error);
    void OnGameFindRoom(const Table& p_response, const std::string& p_error);

    bool isJoiningRoom = false;
    bool isLeavingRoom = false;
    std::string joinRoomName;  // the room of the last attempt to join

private:
    void OnUserExitRoom(const ServerEvent& p_event);
    void OnRoomJoin(ServerEvent& p_event);
    void OnRoomJoinRefused(ServerEvent& p_event);
    void OnRoomJoinError(ServerEvent& p_event);
    void OnRoomAdd(ServerEvent& p_event);
    void OnRoomFind(ServerEvent& p_event);
    void OnRoomCreateError(ServerEvent& p_event);
    void OnRoomGroupSubscribe(ServerEvent& p_event);
    void OnRoomGroupSubscribeError(ServerEvent& p_event);
    void OnRoomVariablesUpdate(const ServerEvent& p_event);
    std::string NameOf(const GameRoom& p_room) const;

    std::deque<std::string> unansweredJoins;  // the names of the rooms, oldest first
    Callback<void()> trackLeaveRoomEvent;
};

}  // namespace game
