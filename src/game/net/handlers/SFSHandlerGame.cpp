#include "game/net/handlers/SFSHandlerGame.h"

#include <algorithm>

#include "engine/data/Names.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerMessage.h"

namespace game {

static constexpr const char *MINIGAME = "g.inv", *SOCIAL_GAME = "sg.inv";

// Reads a text that another player has sent. A value of another type reads as empty.
static std::string FindText(const Table& p_params, std::string_view p_key) {
    const Value& value = p_params.Find(p_key);
    return value.Is<std::string>() ? value.As<std::string>() : "";
}

void SFSHandlerGame::InitSFSEvents() {
    sfs().AddEventListener(ServerEventType::INVITATION, Call<&SFSHandlerGame::OnReceiveInvitation>(this));
    sfs().AddEventListener(ServerEventType::INVITATION_REPLY, Call<&SFSHandlerGame::OnInvitationReply>(this));
}

// ---- Invitations

SFSHandlerGame::Users SFSHandlerGame::FindUsers(const std::vector<std::string>& p_userNames) const {
    Users users;
    for (const std::string& name : p_userNames) {
        const Shared<UserData> known = PlayerManager::GetUser(name);
        if (const auto user = sfs().FindUser(name)) users.push_back(user);
        else if (known && known->sfsUser) users.push_back(known->sfsUser);
    }
    return users;
}

SFSHandlerGame::Users SFSHandlerGame::FindUsers(const std::vector<Shared<UserData>>& p_users) const {
    Users users;
    for (const auto& user : p_users)
        if (const auto found = !user ? nullptr : user->sfsUser ? user->sfsUser : sfs().FindUser(user->username)) users.push_back(found);
    return users;
}

void SFSHandlerGame::SendInviteGame(const std::vector<Shared<UserData>>& p_users, const std::string& p_gameId, const Table& p_params) {
    if (!p_gameId.empty()) SendInviteGame(FindUsers(p_users), p_gameId, -1, p_params);
}
void SFSHandlerGame::SendInviteGame(const std::vector<std::string>& p_userNames, const std::string& p_gameId, const Table& p_params) {
    if (!p_gameId.empty()) SendInviteGame(FindUsers(p_userNames), p_gameId, -1, p_params);
}
void SFSHandlerGame::SendInviteGame(const Users& p_users, const std::string& p_gameId, int p_seconds, const Table& p_params) {
    Invite(MINIGAME, p_users, p_gameId, p_seconds, p_params);
}

void SFSHandlerGame::SendInviteSocialGame(const std::vector<Shared<UserData>>& p_users, const std::string& p_gameId, const Table& p_params) {
    if (!p_gameId.empty()) SendInviteSocialGame(FindUsers(p_users), p_gameId, -1, p_params);
}
void SFSHandlerGame::SendInviteSocialGame(const std::vector<std::string>& p_userNames, const std::string& p_gameId, const Table& p_params) {
    if (!p_gameId.empty()) SendInviteSocialGame(FindUsers(p_userNames), p_gameId, -1, p_params);
}
void SFSHandlerGame::SendInviteSocialGame(const Users& p_users, const std::string& p_gameId, int p_seconds, const Table& p_params) {
    Invite(SOCIAL_GAME, p_users, p_gameId, p_seconds, p_params);
}

void SFSHandlerGame::Invite(const char* p_kind, const Users& p_users, const std::string& p_gameId, int p_seconds, Table p_params) {
    constexpr int SECONDS_FOR_ANSWER = 20;
    if (p_users.empty()) return;
    Log(Text("Send Invite Game '", p_gameId, "' to ", p_users.size(), " users"));
    p_params[Key::ACTION] = p_kind;
    p_params[Key::NAME] = PlayerManager::name();
    p_params[Key::ID] = p_gameId;
    sfs().InviteUsers(p_users, p_seconds < 1 ? SECONDS_FOR_ANSWER : p_seconds, p_params);
}

void SFSHandlerGame::SendWithdrawInvitations() { SendExtension(SFSCommand::GAME_WITHDRAW_INVITATIONS, {}); }
void SFSHandlerGame::SendLeaveCompanions() { SendExtension(SFSCommand::GAME_LEAVE_COMPANIONS, {}); }

void SFSHandlerGame::Answer(const char* p_kind, const ServerInvitation& p_invitation, InvitationReply p_reply, Table p_params) {
    Log(Text("Send ", p_reply == InvitationReply::ACCEPT ? "accept " : "refuse ", p_kind == SOCIAL_GAME ? "social game " : "", "invitation (",
             p_invitation.id, ")"));
    p_params[Key::ACTION] = p_kind;
    p_params[Key::NAME] = PlayerManager::name();
    sfs().ReplyToInvitation(p_invitation, p_reply, p_params);
}

void SFSHandlerGame::SendAcceptInviteGame(const ServerInvitation& p_invitation, const Table& p_params) {
    Answer(MINIGAME, p_invitation, InvitationReply::ACCEPT, p_params);
}
void SFSHandlerGame::SendRefuseInviteGame(const ServerInvitation& p_invitation, const Table& p_params) {
    Answer(MINIGAME, p_invitation, InvitationReply::REFUSE, p_params);
}
void SFSHandlerGame::SendAcceptInviteSocialGame(const ServerInvitation& p_invitation, const Table& p_params) {
    Answer(SOCIAL_GAME, p_invitation, InvitationReply::ACCEPT, p_params);
}
void SFSHandlerGame::SendRefuseInviteSocialGame(const ServerInvitation& p_invitation, const Table& p_params) {
    Answer(SOCIAL_GAME, p_invitation, InvitationReply::REFUSE, p_params);
}

void SFSHandlerGame::OnReceiveInvitation(const ServerEvent& p_event) {
    const Shared<ServerInvitation> invitation = SFSExtensions::GetInvitation(p_event);
    const std::string kind = FindText(invitation->params, Key::ACTION);
    const std::string from = Text(" Game Invitation (", invitation->id, ") / from: ", invitation->inviter->name);
    if (kind == MINIGAME) {
        Log("Receive Play" + from);
        EventReceiveInviteGame(invitation);
    } else if (kind == SOCIAL_GAME) {
        Log("Receive Social" + from);
        EventReceiveInviteSocialGame(invitation);
    }
}

void SFSHandlerGame::OnInvitationReply(const ServerEvent& p_event) {
    const GameInvitationReply reply{SFSExtensions::GetInviteeUser(p_event), SFSExtensions::GetInvitationReply(p_event),
                                    SFSExtensions::GetData(p_event)};
    if (!reply.invitee) return;
    const std::string kind = FindText(reply.params, Key::ACTION);
    const std::string from = Text("Invite Game Reply ", NameOf(reply.answer), " / from: ", reply.invitee->name);
    if (kind == MINIGAME) {
        Log("Receive " + from);
        EventReceiveInviteGameReply(reply);
    } else if (kind == SOCIAL_GAME) {
        Log("Receive Social " + from);
        EventReceiveInviteSocialGameReply(reply);
    }
}

// ---- Squads

bool SFSHandlerGame::IsMember(const std::string& p_userName) const {
    return squad && std::ranges::any_of(squad->members, [&](const auto& p_member) { return p_member && p_member->username == p_userName; });
}

static Table Describe(bool p_isGameRoom, const std::string& p_roomName, const std::string& p_roomPassword) {
    SFSManager::Log("Send squad room: " + p_roomName);
    return {{Key::ACTION, p_isGameRoom ? "gameRoom" : "room"}, {Key::ROOM, p_roomName}, {Key::PASSWORD, p_roomPassword}};
}

void SFSHandlerGame::SendSquadRoom(bool p_isGameRoom, const std::string& p_roomName, const std::string& p_roomPassword) {
    if (squad) SendSquadData(squad->members, Describe(p_isGameRoom, p_roomName, p_roomPassword), false);
}

void SFSHandlerGame::SendSquadRoom(const Shared<UserData>& p_member, bool p_isGameRoom, const std::string& p_roomName,
                                   const std::string& p_roomPassword) {
    if (p_member && IsMember(p_member->username)) SendSquadData({p_member}, Describe(p_isGameRoom, p_roomName, p_roomPassword), false);
}

void SFSHandlerGame::SendRequestSquadRoom(bool p_isGameRoom) {
    if (!squad) return;
    Log("Request squad room from " + squad->leader->username);
    SendSquadData({squad->leader}, {{Key::ACTION, p_isGameRoom ? "requestGameRoom" : "requestRoom"}}, false);
}

void SFSHandlerGame::SendSquadData(const std::vector<Shared<UserData>>& p_users, const Table& p_params, bool p_isIncludeMe) {
    for (const auto& user : FindUsers(p_users))
        if (p_isIncludeMe || !user->isItMe) sfserver.handlerMessage->SendSquadData(user->id, p_params);
}

void SFSHandlerGame::ReceivedSquadData(ServerEvent& p_event, const Shared<ServerUser>& p_sender) {
    if (!squad) return;  // the player has left this squad, but its other members do not know that yet
    const Table params = SFSExtensions::GetData(p_event);
    const std::string action = FindText(params, Key::ACTION);
    const bool isFromLeader = p_sender->name == squad->leader->username;
    const bool isOrder = action == "gameRoom" || action == "room";
    if (isOrder ? !isFromLeader : !IsMember(p_sender->name))
        return Log(Text("Ignore squad message of ", p_sender->name, ": ", action));  // they may not know yet that the player leads another squad
    if (action == "gameRoom") EventReceiveSquadRoom(FindText(params, Key::ROOM), FindText(params, Key::PASSWORD));
    if (action == "requestGameRoom") EventReceiveRequestSquadRoom(p_sender);
    EventManager::DispatchEvent(SFSEventId::RECEIVE_SQUAD_DATA, p_event, p_sender, params);
}

void SFSHandlerGame::SendRequesstKickPlayer(const std::string& p_userName) {
    if (p_userName.empty()) return;
    Log("Send request kick player: " + p_userName);
    SendExtension(SFSCommand::GAME_KICK_PLAYER, {{Key::USER, p_userName}});
}

}  // namespace game
