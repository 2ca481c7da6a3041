#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/data/NotificationMessageManager.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

class ItemPicture;
class UserData;

// The pop-up for buddy requests, gifts and invitations. It shows one queued notification at a time, carries out the answer and moves on to the
// next. Its widgets are optional.
class WorldHUDNotificationMessagePanel : public WorldBasePanel {
    EXPOSE(WorldHUDNotificationMessagePanel, WorldBasePanel, lblName, lblContent, playerIcon, itemIcon, itemPicture, lblBtnAccept, lblBtnCancel,
           OnUIClickAccept, OnUIClickCancel)
public:
    Ref<Label> lblName, lblContent, lblBtnAccept, lblBtnCancel;
    Ref<Sprite> playerIcon, itemIcon;
    Ref<ItemPicture> itemPicture;                 // the picture of a gift, on a plate that hides the player's icon
    Shared<NotificationMessageDAO> notification;  // the one on display

    void AddEvents() override;
    void Show() override;  // shows the first queued notification that the open Friends window does not list
    virtual void Show(const Shared<NotificationMessageDAO>& p_notification);
    void CheckNextNotification();

    // Whether the open Friends window lists the notification, which then need not cover it.
    static bool IsInFriendsWindow(const NotificationMessageDAO& p_notification);

    void SetName(const std::string& p_name);
    void SetName(const NotificationMessageDAO& p_notification);  // shows the sender's name
    void SetContent(const std::string& p_text);
    void SetBtnAcceptName(const std::string& p_text);
    void SetBtnCancelName(const std::string& p_text);
    void ShowItem(const std::string& p_itemId);
    void HideItem();

    void OnUIClickAccept();
    void OnUIClickCancel();
    void OnUIClickClose() override;  // the notification stays queued

    void OnFrame() override;

private:
    bool isJustReplaced() const;
    void SetTexts(const std::string& p_content, const std::string& p_accept, const std::string& p_cancel);
    void Complete(Shared<NotificationMessageDAO> p_notification);

    void EventCompleteBuddyRequest(const Shared<UserData>& p_user);
    void EventQueueChanged();

    double replacedAt = -1;  // when a new notification took the place of another one, in real time
};

}  // namespace game
