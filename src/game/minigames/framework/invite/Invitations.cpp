#include "game/minigames/framework/invite/Invitations.h"

#include <algorithm>
#include <utility>

#include "engine/data/Contains.h"
#include "engine/object/Clock.h"
#include "engine/text/Markup.h"
#include "game/core/EventManager.h"
#include "game/data/BuddyManager.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/ui/StatusBanner.h"

namespace game {

static constexpr const char* LEAVE = "leave";  // the squad message of a member

void Invitations::Initialise() {
    EventManager::AddListener(AnswerTo(SFSCommand::GAME_END_INVITATION), Call<&Invitations::EventEnd>());
    EventManager::AddListener(SFSEventId::RECEIVE_SQUAD_DATA, Call<&Invitations::EventSquadData>());
    EventManager::AddListener(BuddyManager::UPDATE_BUDDY_INFO, Call<&Invitations::EventUpdateBuddyInfo>());
    EventManager::AddListener(BuddyManager::BLOCK_USER, Call<&Invitations::EventBlockUser>());
    EventManager::AddListener(GatewayEventId::USER_EXIT_ROOM, Call<&Invitations::EventUserExitRoom>());
}

// ---- Sent

// Compares names, since a user who answers from another realm or game has a new record.
std::vector<Invitations::Invitation>::iterator Invitations::Find(const Shared<UserData>& p_invitee) {
    return std::ranges::find_if(sent, [&](const Invitation& p_sent) { return p_invitee && p_sent.invitee->username == p_invitee->username; });
}

InvitationStatus Invitations::StatusOf(const Shared<UserData>& p_invitee) {
    const auto found = Find(p_invitee);
    if (found == sent.end()) return InvitationStatus::NONE;
    const bool isOver = found->status == InvitationStatus::BUSY && Clock::isPast(found->busyUntil);
    return isOver ? InvitationStatus::NONE : found->status;
}

std::vector<Shared<UserData>> Invitations::unanswered() {
    std::vector<Shared<UserData>> invitees;
    for (const Invitation& invitation : sent)
        if (invitation.status == InvitationStatus::WAITING) invitees.push_back(invitation.invitee);
    return invitees;
}

void Invitations::Add(const Shared<UserData>& p_invitee, InvitationStatus p_status) {
    if (const auto last = Find(p_invitee); last != sent.end()) sent.erase(last);
    sent.push_back({p_invitee, p_status});
    EventManager::DispatchEvent(EVENT_STATUS, p_invitee);
}

void Invitations::SetStatus(const Shared<UserData>& p_invitee, InvitationStatus p_status) {
    constexpr float SECONDS_BUSY = 20;  // whoever was in another game may be free again
    const auto found = Find(p_invitee);
    if (found == sent.end()) return;
    found->status = p_status;
    found->busyUntil = Clock::timeIn(SECONDS_BUSY);
    const auto announce = [p_invitee] { EventManager::DispatchEvent(EVENT_STATUS, p_invitee); };
    announce();
    if (p_status == InvitationStatus::BUSY) SFSManager::sfserver->CallLater(SECONDS_BUSY, announce);
}

void Invitations::Clear() {
    if (Contains(sent, InvitationStatus::WAITING, &Invitation::status) && SFSManager::isLoggedIn())
        SFSManager::handlerGame().SendWithdrawInvitations();
    sent.clear();
}

// ---- Squads

void Invitations::LeaveSquad(const Shared<UserData>& p_leader) { SFSManager::handlerGame().SendSquadData({p_leader}, {{Key::ACTION, LEAVE}}, false); }

void Invitations::RemoveMember(const Shared<UserData>& p_member, InvitationStatus p_status) {
    const auto isMember = [&](const Shared<UserData>& p_user) { return p_user->username == p_member->username; };
    const Shared<GameInviteData>& led = GameGateway::invitedData;
    if (led && led->isLeader()) std::erase_if(led->squad->members, isMember);
    SetStatus(p_member, p_status);
}

void Invitations::EventSquadData(const ServerEvent&, const Shared<ServerUser>& p_sender, const Table& p_data) {
    const Value& action = p_data.Find(Key::ACTION);
    if (action.Is<std::string>() && action.As<std::string>() == LEAVE) RemoveMember(PlayerManager::AddUser(p_sender));
}

// A member whose game has crashed sends no LEAVE, but goes offline. If that news crosses an invitation, the server knows no invitee, and sends no
// reply.
void Invitations::EventUpdateBuddyInfo(const Shared<UserData>& p_buddy) {
    if (p_buddy->isOnline()) return;
    if (StatusOf(p_buddy) == InvitationStatus::ACCEPTED) RemoveMember(p_buddy);
    else if (StatusOf(p_buddy) == InvitationStatus::WAITING) SetStatus(p_buddy, InvitationStatus::MISSED);
}

// A player who has come into the inviter's room leaves it without a LEAVE, whatever has become of the invitation.
void Invitations::EventUserExitRoom(const Shared<UserData>& p_user) {
    if (StatusOf(p_user) != InvitationStatus::NONE) RemoveMember(p_user);
}

// ---- Received

static bool IsSocial(const ServerInvitation& p_invitation) {
    const Value& kind = p_invitation.params.Find(Key::ACTION);
    return kind.Is<std::string>() && kind.As<std::string>() == NotificationMessageManager::INVITE_SOCIAL_GAME;
}

// Shows the player who has invited them: if two players invite each other from their own games, one of them can join the other. Whoever repeats their
// last question is shown once a minute.
void Invitations::RefuseAsBusy(const Shared<ServerInvitation>& p_invitation) {
    constexpr float SECONDS_QUIET = 60;
    const Table reason{{Key::IS_BUSY, true}};
    const bool isSocial = IsSocial(*p_invitation);
    if (isSocial) SFSManager::handlerGame().SendRefuseInviteSocialGame(*p_invitation, reason);
    else SFSManager::handlerGame().SendRefuseInviteGame(*p_invitation, reason);
    const auto message = NotificationMessageManager::MakeInvitation(NotificationMessageManager::INVITE_GAME, p_invitation);
    const Shared<MinigameVO> game = message->GetInviteGameVO();
    const std::string name = isSocial ? "catch" : game ? game->displayName : "a game";
    const std::string question = Text(WithoutMarks(message->displayName), " wants to play ", name, " with you.");
    Question& last = announced[p_invitation->inviter->name];
    if (last.text == question && !Clock::isPast(last.quietUntil)) return;
    last = {question, Clock::timeIn(SECONDS_QUIET)};
    StatusBanner::ShowNews(question);
}

void Invitations::RefuseQueued(bool p_isSocialOnly) {
    for (const auto& queued : std::vector(NotificationMessageManager::notifications)) {
        if (!queued->invitation || (p_isSocialOnly && !IsSocial(*queued->invitation))) continue;
        RefuseAsBusy(queued->invitation);
        NotificationMessageManager::CompleteNotification(queued);
    }
}

// Refuses the invitations of a player who has been blocked, before their notices disappear.
void Invitations::EventBlockUser(const Shared<UserData>& p_user, bool) {
    for (const auto& queued : NotificationMessageManager::notifications) {
        if (!queued->invitation || queued->user != p_user->username) continue;
        if (IsSocial(*queued->invitation)) GameGateway::RefuseSocialGameInvite(queued);
        else GameGateway::RefuseInviteGame(queued);
    }
}

void Invitations::Announce(const NotificationMessageDAO& p_message) {
    if (p_message.invitation) StatusBanner::ShowNews(WithoutMarks(p_message.displayName) + " invites you to a game.");
}

void Invitations::ShowEnd(const std::string& p_inviter) { StatusBanner::ShowNews(WithoutMarks(p_inviter) + " is no longer waiting for you."); }

// The invitation has expired, or its inviter has started or left. The question disappears. A player who has accepted meanwhile is told in the
// minigame.
void Invitations::EventEnd(const Table& p_reply, const std::string&) {
    const int id = p_reply.Get<int>(Key::ID);
    const Shared<GameInviteData>& accepted = GameGateway::invitedData;
    if (accepted && accepted->invitation && accepted->invitation->id == id) {
        accepted->isTooLate = true;
        if (IsSocial(*accepted->invitation)) ShowEnd(accepted->inviter->name);
    }
    for (const auto& queued : std::vector(NotificationMessageManager::notifications)) {
        if (!queued->invitation || queued->invitation->id != id) continue;
        ShowEnd(queued->displayName);
        NotificationMessageManager::CompleteNotification(queued);
    }
}

}  // namespace game
