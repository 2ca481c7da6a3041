#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/gameserver/ServerRecords.h"
#include "game/core/EventId.h"
#include "game/data/ActionRecords.h"

namespace game {

class MinigameVO;

// A message that waits for the player's answer. Its action is the type of the message, and its user the sender. For a gift, data is the item.
class NotificationMessageDAO : public ActionWithData<NotificationMessageDAO> {
public:
    Shared<ServerInvitation> invitation;  // an invitation to a game
    std::string displayName;              // of the sender
    float timeOut = 0;                    // seconds until the invitation expires
    double timer = 0;                     // the time at which the invitation arrived

    Shared<MinigameVO> GetInviteGameVO() const;  // null without an invitation, or for an unknown game
};

// The queue of buddy requests, gifts and invitations. The player is shown one at a time, oldest first.
class NotificationMessageManager {
public:
    static constexpr EventId<Shared<NotificationMessageDAO>> EVENT_NEW{"NOTIFICATION.NEW"};
    static constexpr EventId<int> EVENT_COUNTER{"NOTIFICATION.COUNTER"};  // messages waiting

    static constexpr const char *BUDDY_REQUEST = "b.req", *RECEIVED_GIFT = "i.rec", *INVITE_GAME = "g.inv", *INVITE_SOCIAL_GAME = "sg.inv";
    using Message = Shared<NotificationMessageDAO>;

    static std::vector<Message> notifications;

    static int counter() { return static_cast<int>(notifications.size()); }
    static bool hasNotification() { return !notifications.empty(); }
    static Message GetFirstNotification() { return notifications.empty() ? nullptr : notifications.front(); }

    // p_raiseEvent announces the notification. Otherwise only the counter changes.
    static void AddNotification(const Message& p_message, bool p_raiseEvent);
    static void AddBuddyRequestNotification(const std::string& p_userName, const std::string& p_displayName, bool p_raiseEvent);
    static void AddReceiveGiftNotification(const std::string& p_itemId, const std::string& p_userName, const std::string& p_displayName,
                                           bool p_raiseEvent);
    static void AddInviteGameNotification(const Shared<ServerInvitation>& p_invitation, bool p_raiseEvent);
    static void AddInviteSocialGameNotification(const Shared<ServerInvitation>& p_invitation, bool p_raiseEvent);

    static Message MakeInvitation(const char* p_kind, const Shared<ServerInvitation>& p_invitation);  // does not add it to the queue

    static void CompleteNotification(const Message& p_message);
    static void CompleteBuddyRequestNotification(const std::string& p_userName);  // the oldest request of that user
    static void CompleteNotificationsOf(const std::string& p_userName);
    static void Clear() { notifications.clear(); }
};

}  // namespace game
