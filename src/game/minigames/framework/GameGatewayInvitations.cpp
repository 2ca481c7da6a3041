/*
 * Carries invitations to minigames and social games in both directions between this player and
 * others. The callbacks set in ReceiveInvitations bring in what the server sends, and the Send,
 * Accept and Refuse methods answer through the same network handler. The shared state is
 * invitedData: with an invitation in it the player is a guest, without one they are inviting.
 * Replies become a status in Invitations, and for minigames an acceptance also adds a squad
 * member. ClearInvitedData ends all of this and tells the other side where needed.
 */
#include <utility>

#include "engine/data/Contains.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/ActionRecords.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerGame.h"

namespace game {

void GameGateway::ReceiveInvitations() {
    SFSHandlerGame& network = SFSManager::handlerGame();
    network.EventReceiveInviteGame = Call<&GameGateway::ReceiveInviteGameAction>();
    network.EventReceiveInviteGameReply = Call<&GameGateway::ReceiveInviteGameReply>();
    network.EventReceiveInviteSocialGame = Call<&GameGateway::ReceiveSocialGameInviteAction>();
    network.EventReceiveInviteSocialGameReply = Call<&GameGateway::ReceiveSocialGameInviteReply>();
    network.EventReceiveSquadRoom = Call<&GameGateway::ReceiveSquadRoom>();
    network.EventReceiveRequestSquadRoom = Call<&GameGateway::ReceiveRequestSquadRoom>();
    Invitations::Initialise();
}

// The marker travels in the place of a room name. At the other end ReceiveSquadRoom recognises it
// and sets isTooLate, so that isLeaderLost becomes true there.
static void TurnAway(const GameGateway::Users& p_users) {
    const Table message{{Key::ACTION, GameInviteData::ACTION_GAME_ROOM}, {Key::ROOM, GameInviteData::ROOM_NOT_AVAILABLE}, {Key::PASSWORD, ""}};
    SFSManager::handlerGame().SendSquadData(p_users, message, false);
}

// A member who has come into the leader's room stays in the squad while they are there, and may invite others.
void GameGateway::ClearInvitedData() {
    // The member is emptied first, so that code reached from below finds no invitation. The local
    // pointer keeps the squad and the inviter alive for the messages.
    const Shared<GameInviteData> ended = std::exchange(invitedData, nullptr);
    const bool isWithLeader = ended && ended->isFollower() && gameHandler && gameHandler->FindPlayer(ended->inviter->username);
    if (ended && ended->isFollower()) DrawSeed();  // the leader's seed is in the name of their squad's room
    // The seed is drawn before this test, so a former follower gets a new one even without a
    // server object.
    if (!SFSManager::sfserver) return;
    Invitations::Clear();
    if (ended && SFSManager::isLoggedIn()) {
        if (ended->isLeader()) TurnAway(ended->squad->members);
        // A follower who was turned away has isTooLate set and sends nothing, because the leader
        // has already dropped them.
        if (ended->isFollower() && !isWithLeader && !ended->isLeaderLost()) Invitations::LeaveSquad(ended->inviter);
    }
    // MakeSquad put the same squad into the network handler. If it stayed there, messages would
    // still be filtered by a squad that has ended.
    SFSManager::handlerGame().squad = nullptr;
}

// Values that the caller has already set are kept. The invitee reads both in SetInvitation, the
// name for display and the seed for the game.
void GameGateway::AddInviterData(Table& p_data) {
    if (!p_data.Has(SFSVariable::NAME)) p_data[SFSVariable::NAME] = PlayerManager::name();
    if (!p_data.Has(SFSVariable::SEED)) p_data[SFSVariable::SEED] = randomSeed;
}

void GameGateway::TakeInvitation(const Shared<ServerInvitation>& p_invitation) {
    invitedData = std::make_shared<GameInviteData>();
    invitedData->SetInvitation(p_invitation);
    // A seed of 0 means that the parameter was missing or not a whole number, and the player's own
    // seed stays. A seed of 4711 replaces it, so that both sides use the same one.
    if (invitedData->randomSeed > 0) randomSeed = invitedData->randomSeed;
}

// The record of an invitee who has replied. If they are in another room, only their login name is known, and the reply brings the display name. An
// expired invitation comes back with the inviter's own parameters.
static Shared<UserData> AddInvitee(const GameInvitationReply& p_reply) {
    const Shared<UserData> user = PlayerManager::AddUser(p_reply.invitee);
    const Value& name = p_reply.params.Find(SFSVariable::NAME);
    // A name equal to the login name marks a record without a display name, so a known display
    // name is not overwritten. Without the test for EXPIRED, the inviter's own name from
    // AddInviterData would end up on the invitee.
    if (p_reply.answer != InvitationReply::EXPIRED && name.Is<std::string>() && user->name == user->username) user->name = name.As<std::string>();
    return user;
}

static InvitationStatus StatusAfter(const GameInvitationReply& p_reply) {
    if (p_reply.answer == InvitationReply::ACCEPT) return InvitationStatus::ACCEPTED;
    if (p_reply.answer == InvitationReply::EXPIRED) return InvitationStatus::MISSED;
    // Only the presence of IS_BUSY counts, not its value. Every answer other than accepted or
    // expired ends up here.
    return p_reply.params.Has(Key::IS_BUSY) ? InvitationStatus::BUSY : InvitationStatus::REFUSED;
}

// ---- Minigames

void GameGateway::SendInviteGame(const Users& p_users, const Shared<MinigameVO>& p_game, Table p_data) {
    if (p_users.empty() || !p_game) return;
    Users invitees = p_users;
    // Without a game handler there are no places to count, and everybody stays on the list.
    std::erase_if(invitees, [](const Shared<UserData>& p_user) { return gameHandler && !gameHandler->HasPlaceFor(p_user); });
    // Those without a place are listed too, but are sent nothing. Of three buddies with one turned
    // down by HasPlaceFor, two are shown as WAITING and one as NO_PLACE, and the request goes to
    // two.
    for (const Shared<UserData>& user : p_users)
        Invitations::Add(user, Contains(invitees, user) ? InvitationStatus::WAITING : InvitationStatus::NO_PLACE);
    if (invitees.empty()) return;
    AddInviterData(p_data);
    SFSManager::handlerGame().SendInviteGame(invitees, p_game->id, p_data);
    EventManager::DispatchEvent(EVENT_INVITE_GAME, invitees, p_game, p_data);
}

void GameGateway::ReceiveInviteGameAction(const Shared<ServerInvitation>& p_invitation) {
    // A game handler means that the player is in a game already. The inviter gets an answer at
    // once, and neither a notification nor an event is raised.
    if (gameHandler) return Invitations::RefuseAsBusy(p_invitation);
    NotificationMessageManager::AddInviteGameNotification(p_invitation, true);
    EventManager::DispatchEvent(EVENT_RECEIVE_INVITE, p_invitation);
}

void GameGateway::AcceptInviteGame(const Notification& p_notification) {
    if (!p_notification) return;
    const Shared<ServerInvitation> invitation = p_notification->invitation;
    SFSManager::handlerGame().SendAcceptInviteGame(*invitation);
    if (!SetPlayGame(p_notification->GetInviteGameVO())) return;
    LeaveCompanions();  // they may still be asked whether to hunt again
    LoadGame();
    TakeInvitation(invitation);  // after LoadGame, which draws a seed of its own
    // This creates the squad with the inviter at its head. Without it isFollower would be false,
    // and ClearInvitedData would not tell the leader that the player has left.
    invitedData->SetSquadLeader(invitedData->inviter);
}

void GameGateway::RefuseInviteGame(const Notification& p_notification) {
    if (p_notification) RefuseInviteGame(p_notification->invitation);
}

void GameGateway::RefuseInviteGame(const Shared<ServerInvitation>& p_invitation) {
    if (p_invitation) SFSManager::handlerGame().SendRefuseInviteGame(*p_invitation);
}

void GameGateway::ReceiveInviteGameReply(const GameInvitationReply& p_reply) {
    if (!p_reply.invitee) return;
    const Shared<UserData> invitee = AddInvitee(p_reply);
    // An acceptance can arrive after the player has left the game or has followed somebody else's
    // invitation. It counts only while they are in a game and invitedData holds no invitation.
    const bool isStillInviting = gameHandler && invitedData && !invitedData->invitation;
    InvitationStatus status = StatusAfter(p_reply);
    // The place is tested again, because it may have gone between the invitation and the answer.
    // The status then becomes NO_PLACE, while the event below still carries the original answer.
    if (status == InvitationStatus::ACCEPTED && !(isStillInviting && gameHandler->HasPlaceFor(invitee))) {
        status = InvitationStatus::NO_PLACE;
        TurnAway({invitee});
    } else if (status == InvitationStatus::ACCEPTED) {
        // The squad begins with the first acceptance, led by this player. Later ones only add
        // members.
        if (!invitedData->squad) invitedData->SetSquadLeader(PlayerManager::playerData());
        invitedData->AddSquadMember(invitee);
    }
    Invitations::SetStatus(invitee, status);
    EventManager::DispatchEvent(EVENT_RECEIVE_INVITE_REPLY, invitee, p_reply.answer, p_reply.params);
}

void GameGateway::ReceiveSquadRoom(const std::string& p_roomName, const std::string& p_roomPass) {
    // This is noted even without a game handler, because isLeaderLost depends on it.
    if (invitedData && p_roomName == GameInviteData::ROOM_NOT_AVAILABLE) invitedData->isTooLate = true;
    if (!gameHandler) return;
    DbLog::Log("ReceiveSquadRoom: " + p_roomName);
    gameHandler->ReceiveSquadRoom(p_roomName, p_roomPass);
}

void GameGateway::ReceiveRequestSquadRoom(const Shared<ServerUser>& p_sender) {
    if (!p_sender || !gameHandler) return;
    DbLog::Log("ReceiveRequestSquadRoom: " + p_sender->name);
    gameHandler->ReceiveRequestSquadRoom(p_sender);
}

// ---- Social games

void GameGateway::SendInviteSocialGame(const Shared<UserData>& p_user, const std::string& p_gameId, Table p_data) {
    if (!p_user || p_gameId.empty()) return;
    const Users users{p_user};
    AddInviterData(p_data);
    Invitations::Add(p_user);
    SFSManager::handlerGame().SendInviteSocialGame(users, p_gameId, p_data);
    EventManager::DispatchEvent(EVENT_SOCIAL_INVITE_GAME, users, p_gameId, p_data);
}

void GameGateway::ReceiveSocialGameInviteAction(const Shared<ServerInvitation>& p_invitation) {
    if (gameHandler) return Invitations::RefuseAsBusy(p_invitation);
    NotificationMessageManager::AddInviteSocialGameNotification(p_invitation, true);
    EventManager::DispatchEvent(EVENT_RECEIVE_SOCIAL_GAME_INVITE, p_invitation);
}

void GameGateway::AcceptSocialGameInvite(const Notification& p_notification) {
    if (!p_notification) return;
    SFSManager::handlerGame().SendAcceptInviteSocialGame(*p_notification->invitation);
    // No squad is made for a social game, so ClearInvitedData sends no squad messages for it. This
    // must come before Perform below, which reads the inviter from invitedData.
    TakeInvitation(p_notification->invitation);
    NotificationMessageManager::CompleteNotification(p_notification);  // the others are refused when the game begins
    SocialGameActionDAO::Perform(SocialGameActionDAO::JOIN_BASEBALL, invitedData->inviter->username);
}

void GameGateway::RefuseSocialGameInvite(const Notification& p_notification) {
    if (p_notification) RefuseSocialGameInvite(p_notification->invitation);
}

void GameGateway::RefuseSocialGameInvite(const Shared<ServerInvitation>& p_invitation) {
    if (p_invitation) SFSManager::handlerGame().SendRefuseInviteSocialGame(*p_invitation);
}

// Unlike a minigame's reply, an acceptance reserves no place and adds nobody to a squad; it only
// changes the status shown and raises the event.
void GameGateway::ReceiveSocialGameInviteReply(const GameInvitationReply& p_reply) {
    if (!p_reply.invitee) return;
    const Shared<UserData> invitee = AddInvitee(p_reply);
    Invitations::SetStatus(invitee, StatusAfter(p_reply));
    EventManager::DispatchEvent(EVENT_RECEIVE_SOCIAL_GAME_INVITE_REPLY, invitee, p_reply.answer, p_reply.params);
}

}  // namespace game
