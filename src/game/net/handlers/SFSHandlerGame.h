#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"
#include "game/net/handlers/SFSHandler.h"

namespace game {

struct GameInvitationReply {
    Shared<ServerUser> invitee;
    InvitationReply answer;
    Table params;
};

// Multiplayer sessions: invitations to minigames and to social games of the realm, and the messages by which the members of a squad find the room of
// their leader.
class SFSHandlerGame : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    using Users = std::vector<Shared<ServerUser>>;

    // Users who are offline are left out, and nothing is sent if nobody remains. If p_seconds is below 1, they have 20 seconds to answer.
    void SendInviteGame(const std::vector<Shared<UserData>>& p_users, const std::string& p_gameId, const Table& p_params = {});
    void SendInviteGame(const std::vector<std::string>& p_userNames, const std::string& p_gameId, const Table& p_params = {});
    void SendInviteGame(const Users& p_users, const std::string& p_gameId, int p_seconds, const Table& p_params = {});
    void SendAcceptInviteGame(const ServerInvitation& p_invitation, const Table& p_params = {});
    void SendRefuseInviteGame(const ServerInvitation& p_invitation, const Table& p_params = {});

    void SendInviteSocialGame(const std::vector<Shared<UserData>>& p_users, const std::string& p_gameId, const Table& p_params = {});
    void SendInviteSocialGame(const std::vector<std::string>& p_userNames, const std::string& p_gameId, const Table& p_params = {});
    void SendInviteSocialGame(const Users& p_users, const std::string& p_gameId, int p_seconds, const Table& p_params = {});
    void SendAcceptInviteSocialGame(const ServerInvitation& p_invitation, const Table& p_params = {});
    void SendRefuseInviteSocialGame(const ServerInvitation& p_invitation, const Table& p_params = {});

    void SendWithdrawInvitations();  // ends all unanswered invitations
    void SendLeaveCompanions();      // the player plays no other match with those of the last one

    // The player's squad. Only its leader can send the others to a room, and only its members receive that message.
    Shared<const UserSquad> squad;
    void SendSquadRoom(bool p_isGameRoom, const std::string& p_roomName, const std::string& p_roomPassword);
    void SendSquadRoom(const Shared<UserData>& p_member, bool p_isGameRoom, const std::string& p_roomName, const std::string& p_roomPassword);
    void SendRequestSquadRoom(bool p_isGameRoom);
    void SendSquadData(const std::vector<Shared<UserData>>& p_users, const Table& p_params, bool p_isIncludeMe);
    void ReceivedSquadData(ServerEvent& p_event, const Shared<ServerUser>& p_sender);

    void SendRequesstKickPlayer(const std::string& p_userName);

    // Set by the registry of the minigames.
    using InvitationProcess = Callback<void(const Shared<ServerInvitation>&)>;
    using ReplyProcess = Callback<void(const GameInvitationReply&)>;
    InvitationProcess EventReceiveInviteGame, EventReceiveInviteSocialGame;
    ReplyProcess EventReceiveInviteGameReply, EventReceiveInviteSocialGameReply;
    Callback<void(const std::string&, const std::string&)> EventReceiveSquadRoom;  // the room's name and password
    Callback<void(const Shared<ServerUser>&)> EventReceiveRequestSquadRoom;

private:
    void OnReceiveInvitation(const ServerEvent& p_event);
    void OnInvitationReply(const ServerEvent& p_event);

    Users FindUsers(const std::vector<std::string>& p_userNames) const;
    Users FindUsers(const std::vector<Shared<UserData>>& p_users) const;
    void Invite(const char* p_kind, const Users& p_users, const std::string& p_gameId, int p_seconds, Table p_params);
    void Answer(const char* p_kind, const ServerInvitation& p_invitation, InvitationReply p_reply, Table p_params);
    bool IsMember(const std::string& p_userName) const;
};

}  // namespace game
