#pragma once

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

    // Realms of players, whose names begin with "PW_", are joined by asking the server.
    void JoinRoom(const std::string& p_roomName, const std::string& p_roomPass, bool p_asSpectator, bool p_checkRoom);
    void JoinRoom(const Shared<ServerRoom>& p_room, const std::string& p_roomPass, bool p_asSpectator);
    void JoinPlayerWorldRoom(const std::string& p_roomName);

    // Without a room it is the one joined last. The callback comes once the player has left, or at once when they are in no room.
    void LeaveRoom(const Shared<ServerRoom>& p_room = nullptr, const Callback<void()>& p_onLeft = nullptr);

    void SubscriptRoomGroup(const std::string& p_groupId);
    void UnsubscriptRoomGroup(const std::string& p_groupId);

    // Rooms of minigames, run by one of the players or, with SendExt, by the server. Creating one returns its name.
    struct GameRoom {
        std::string gameId, groupId, version;
        int maxUsers = 10, maxSpectators = 0;
        std::string roomName, password;  // without a name it gets one
        Table variables;
        std::string hostData;     // for the server
        bool isAutoJoin = false;  // for a player's
    };
    std::string GameCreateRoom(const GameRoom& p_room);
    std::string SendExtGameCreateRoom(const GameRoom& p_room);
    void GameFindRoom(MatchExpression p_expression, const std::string& p_gameId, const std::string& p_groupId, const std::string& p_version,
                      int p_limit);
    void SendExtGameFindRoom(const MatchExpression& p_expression, const std::string& p_gameId, const std::string& p_groupId,
                             const std::string& p_version, int p_limit);
    void GameCloseRoom(const std::string& p_roomName);
    void SetRoomPassword(const std::string& p_password) { sfs().ChangeRoomPassword(p_password); }

    // An absent value removes a variable. With Server, the server's own logic sets them.
    void UpdateRoomVariable(const std::string& p_name, const Value& p_value, const Shared<ServerRoom>& p_room = nullptr);
    void UpdateRoomVariables(const Table& p_variables, const Shared<ServerRoom>& p_room = nullptr);
    void UpdateRoomVariableServer(const std::string& p_name, const Value& p_value);
    void UpdateRoomVariablesServer(const Table& p_variables);
    static Value::List VariablesToSFSArray(const Table& p_variables);
    static Table VariableToSFSObject(const std::string& p_name, const Value& p_value);

    void ForgetRooms();  // the connection has ended, and with it whatever was under way

    // ---- Answers of the server's own logic
    void OnJoinPlayerWorldRoom(const std::string& p_error);
    void OnGameCreateRoom(const std::string& p_error);
    void OnGameFindRoom(const Table& p_response, const std::string& p_error);

    bool isJoiningRoom = false;
    bool isLeavingRoom = false;
    std::string joinRoomName;  // of the last attempt

private:
    void OnUserExitRoom(const ServerEvent& p_event);
    void OnRoomJoin(ServerEvent& p_event);
    void OnRoomJoinError(ServerEvent& p_event);
    void OnRoomAdd(ServerEvent& p_event);
    void OnRoomFind(ServerEvent& p_event);
    void OnRoomCreateError(ServerEvent& p_event);
    void OnRoomGroupSubscribe(ServerEvent& p_event);
    void OnRoomGroupSubscribeError(ServerEvent& p_event);
    void OnRoomVariablesUpdate(ServerEvent& p_event);
    std::string NameOf(const GameRoom& p_room) const;

    Callback<void()> trackLeaveRoomEvent;
};

}  // namespace game
