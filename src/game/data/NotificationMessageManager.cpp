/*
 * Queues messages for the player and tells listeners when the queue changes. The specific Add
 * methods build a message with Make or MakeInvitation and pass it to AddNotification, which stores
 * it before it sends the counter event and, if wanted, the event for the new message. The Complete
 * methods take messages out and send the counter again. The queue is static and shared by all
 * callers.
 */
#include "game/data/NotificationMessageManager.h"

#include <algorithm>

#include "game/core/EventManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSVariable.h"

namespace game {

Shared<MinigameVO> NotificationMessageDAO::GetInviteGameVO() const {
    // The type is checked first because the parameters come with the invitation and may lack a
    // game id.
    if (!invitation || !invitation->params.Find(Key::ID).Is<std::string>()) return nullptr;
    return GameGateway::GetGame(invitation->params.Get<std::string>(Key::ID));
}

std::vector<NotificationMessageManager::Message> NotificationMessageManager::notifications;

static void NotifyCounter() { EventManager::DispatchEvent(NotificationMessageManager::EVENT_COUNTER, NotificationMessageManager::counter()); }

void NotificationMessageManager::AddNotification(const Message& p_message, bool p_raiseEvent) {
    constexpr std::size_t MAX_COUNT = 1000;  // a limit, since a server could send them endlessly
    // A full queue drops the new message without either event; the older ones stay.
    if (notifications.size() >= MAX_COUNT) return;
    notifications.push_back(p_message);
    NotifyCounter();
    if (p_raiseEvent) EventManager::DispatchEvent(NotificationMessageManager::EVENT_NEW, p_message);
}

static NotificationMessageManager::Message Make(const char* p_kind, const std::string& p_userName, const std::string& p_displayName) {
    const auto message = NotificationMessageDAO::GetNewDAO();
    message->Set(p_userName, p_kind);
    message->displayName = p_displayName;
    return message;
}

void NotificationMessageManager::AddBuddyRequestNotification(const std::string& p_userName, const std::string& p_displayName, bool p_raiseEvent) {
    AddNotification(Make(BUDDY_REQUEST, p_userName, p_displayName), p_raiseEvent);
}

void NotificationMessageManager::AddReceiveGiftNotification(const std::string& p_itemId, const std::string& p_userName,
                                                            const std::string& p_displayName, bool p_raiseEvent) {
    const Message message = Make(RECEIVED_GIFT, p_userName, p_displayName);
    message->data = p_itemId;
    AddNotification(message, p_raiseEvent);
}

NotificationMessageManager::Message NotificationMessageManager::MakeInvitation(const char* p_kind, const Shared<ServerInvitation>& p_invitation) {
    const std::string& userName = p_invitation->inviter->name;
    const Shared<UserData> user = PlayerManager::GetUser(userName);
    const Value& name = p_invitation->params.Find(Key::NAME);
    // Prefers the name sent with the invitation, then that of the known user, and last the
    // inviter's user name.
    const auto message = Make(p_kind, userName, name.Is<std::string>() ? name.As<std::string>() : user ? user->name : userName);
    message->invitation = p_invitation;
    message->timeOut = static_cast<float>(p_invitation->secondsForAnswer);
    // Together with timeOut this gives the end: an invitation that arrives at 100 with 30 seconds
    // to answer expires at 130.
    message->timer = Clock::realTime();
    return message;
}

void NotificationMessageManager::AddInviteGameNotification(const Shared<ServerInvitation>& p_invitation, bool p_raiseEvent) {
    AddNotification(MakeInvitation(INVITE_GAME, p_invitation), p_raiseEvent);
}
void NotificationMessageManager::AddInviteSocialGameNotification(const Shared<ServerInvitation>& p_invitation, bool p_raiseEvent) {
    AddNotification(MakeInvitation(INVITE_SOCIAL_GAME, p_invitation), p_raiseEvent);
}

void NotificationMessageManager::CompleteNotification(const Message& p_message) {
    // The copy is needed because p_message may refer to an element of this very list, as in
    // CompleteBuddyRequestNotification; erasing moves elements and would change the value during
    // the comparison.
    std::erase(notifications, Message(p_message));
    NotifyCounter();
}

void NotificationMessageManager::CompleteBuddyRequestNotification(const std::string& p_userName) {
    const auto found = std::ranges::find_if(
        notifications, [&](const auto& p_message) { return p_message->action == BUDDY_REQUEST && p_message->user == p_userName; });
    // Without a match there is no counter event, unlike in the other Complete methods, which send
    // it even if nothing was removed.
    if (found != notifications.end()) CompleteNotification(*found);
}

void NotificationMessageManager::CompleteNotificationsOf(const std::string& p_userName) {
    // Removes messages of every kind from that user, and the counter is sent once for all of them.
    std::erase_if(notifications, [&](const Message& p_message) { return p_message->user == p_userName; });
    NotifyCounter();
}

}  // namespace game
