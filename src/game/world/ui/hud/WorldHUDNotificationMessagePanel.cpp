/*
 * Shows one notification from the queue of NotificationMessageManager at a time and carries out
 * the player's answer. Show picks the texts by the kind of notification, and the two answer
 * buttons branch on the same kind. Gifts and invitations are completed as soon as they are
 * accepted, while a friend request waits for the event from BuddyManager. When a change of the
 * queue removes the displayed notification, EventQueueChanged moves on to the next one.
 */
#include "game/world/ui/hud/WorldHUDNotificationMessagePanel.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "game/data/BuddyManager.h"
#include "game/data/ItemManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/ui/ItemPictures.h"
#include "game/ui/StatusBanner.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"
#include "game/world/ui/quests/WorldHUDGameEventPanel.h"

namespace game {

REGISTER(WorldHUDNotificationMessagePanel)

void WorldHUDNotificationMessagePanel::AddEvents() {
    // Both answers end in the same handler, since the request is finished either way.
    Listen(BuddyManager::REFUSE_BUDDY_REQUEST, Call<&WorldHUDNotificationMessagePanel::EventCompleteBuddyRequest>(this));
    Listen(BuddyManager::ACCEPT_BUDDY_REQUEST, Call<&WorldHUDNotificationMessagePanel::EventCompleteBuddyRequest>(this));
    Listen(NotificationMessageManager::EVENT_COUNTER, Call<&WorldHUDNotificationMessagePanel::EventQueueChanged>(this));
}

// ---- Showing

bool WorldHUDNotificationMessagePanel::IsInFriendsWindow(const NotificationMessageDAO& p_notification) {
    return p_notification.action == NotificationMessageManager::BUDDY_REQUEST && SceneObject::FindFirst<WorldBuddyPanel>();
}

void WorldHUDNotificationMessagePanel::Show() {
    // Takes the first in the queue that the Friends window is not already showing. If there is
    // none, the panel stays as it is.
    const auto next = FindWhere(NotificationMessageManager::notifications, [](const auto& p_message) { return !IsInFriendsWindow(*p_message); });
    if (next) Show(next);
}

// An invitation runs out, so it lies over everything. The others can wait behind a menu.
void WorldHUDNotificationMessagePanel::Show(const Shared<NotificationMessageDAO>& p_notification) {
    constexpr float BEHIND_MENUS = 150;
    // Must come before the two lines below, which make the panel visible and overwrite the old
    // notification. The time is noted only when a visible notification gives way to a different
    // one, so showing the same one again does not block the buttons.
    if (isShow() && notification != p_notification) replacedAt = Clock::realTime();
    Parent::Show();
    notification = p_notification;
    const Vector3& place = container->localPosition();
    container->SetLocalPosition({place.x, place.y, notification->invitation ? 0 : BEHIND_MENUS});
    // Only a gift shows an item, so the picture of an earlier gift has to go before any other kind
    // is displayed.
    HideItem();
    const std::string& kind = notification->action;
    if (kind == NotificationMessageManager::BUDDY_REQUEST) {
        SetTexts("Wants to be your friend.", "+ Accept", "No Thanks");
    } else if (kind == NotificationMessageManager::RECEIVED_GIFT) {
        // The texts are set before the item, because ShowItem adds the item's name to the content.
        // For an item named Hat, the label reads "Sent you a gift." with "Hat" on the line below.
        SetTexts("Sent you a gift.", "Ok", "Later");
        ShowItem(notification->data.empty() ? "Icon_Crate" : notification->data);
    } else if (kind == NotificationMessageManager::INVITE_GAME) {
        // The game may be unknown here, in which case the question is still asked, with a
        // placeholder for its name.
        const Shared<MinigameVO> game = notification->GetInviteGameVO();
        SetTexts(Text("Join game ", game ? game->displayName : "UNKNOWN", " ?"), "Accept", "No Thanks");
    } else if (kind == NotificationMessageManager::INVITE_SOCIAL_GAME) {
        SetTexts("Join Game of Catch?", "Accept", "No Thanks");
    }
}

void WorldHUDNotificationMessagePanel::SetTexts(const std::string& p_content, const std::string& p_accept, const std::string& p_cancel) {
    SetName(*notification);
    SetContent(p_content);
    SetBtnAcceptName(p_accept);
    SetBtnCancelName(p_cancel);
}

static void SetText(const Ref<Label>& p_label, const std::string& p_text) {
    if (p_label) p_label->text = p_text;
}

void WorldHUDNotificationMessagePanel::SetName(const std::string& p_name) { SetText(lblName, WithoutMarks(p_name)); }
void WorldHUDNotificationMessagePanel::SetName(const NotificationMessageDAO& p_notification) {
    // Falls back to the user name when the sender has no display name.
    SetName(p_notification.displayName.empty() ? p_notification.user : p_notification.displayName);
}
void WorldHUDNotificationMessagePanel::SetContent(const std::string& p_text) { SetText(lblContent, p_text); }
void WorldHUDNotificationMessagePanel::SetBtnAcceptName(const std::string& p_text) { SetText(lblBtnAccept, p_text); }
void WorldHUDNotificationMessagePanel::SetBtnCancelName(const std::string& p_text) { SetText(lblBtnCancel, p_text); }

void WorldHUDNotificationMessagePanel::ShowItem(const std::string& p_itemId) {
    const Shared<ItemVO> item = ItemManager::GetItem(p_itemId);
    // For an unknown item the gift is still announced, just without a name or picture.
    if (!item) return HideItem();
    if (!itemIcon) return;
    itemIcon->spriteName = item->icon;
    itemIcon->object().SetActive(true);
    if (lblContent) lblContent->text = Text(lblContent->text, "\n", item->displayName);
    if (!itemPicture) return;
    itemPicture->object().parent()->SetActive(true);
    itemPicture->Show(item);
}

void WorldHUDNotificationMessagePanel::HideItem() {
    if (itemIcon) itemIcon->object().SetActive(false);
    if (itemPicture) itemPicture->object().parent()->SetActive(false);
}

// Makes way for news that hangs below the dock, and would hide who is asking, and for the notices of timed events.
void WorldHUDNotificationMessagePanel::OnFrame() {
    constexpr float TOP = 160, BELOW_NEWS = 240;
    const float top = StatusBanner::isBelowDock() || SceneObject::FindFirst<WorldHUDGameEventNotificationItem>() ? BELOW_NEWS : TOP;
    Edges& edges = *container->Get<Edges>();
    // The layout is redone only when the distance changes. When news appears, the exchange returns
    // 160 against a new 240 and the panel is placed; on the next frame it returns 240, and nothing
    // is done.
    if (std::exchange(edges.top, top) != top) edges.Place();
}

// The next one appears anew, so that the second tap of a double tap does not answer it.
void WorldHUDNotificationMessagePanel::CheckNextNotification() {
    Hide();
    // Nothing appears if the queue holds no other notification for this panel, which then stays
    // hidden.
    Show();
}

// ---- Answers. A buddy request is completed once BuddyManager reports the answer.

// Returns whether an answer was meant for the notification before, whose place a new one has just taken under the finger.
bool WorldHUDNotificationMessagePanel::isJustReplaced() const {
    constexpr float SECONDS_TO_NOTICE = 0.5f;
    // If the replacement came at 10.0 seconds, a tap at 10.3 is ignored and one at 10.5 counts.
    return Clock::realTime() - replacedAt < SECONDS_TO_NOTICE;
}

void WorldHUDNotificationMessagePanel::OnUIClickAccept() {
    if (isJustReplaced()) return;
    Audio::Play("dari_opengift");
    // Keeps its own reference, since completing a notification can bring up the next one, which
    // overwrites the member while this method is still at work.
    const Shared<NotificationMessageDAO> answered = notification;
    if (answered->action == NotificationMessageManager::BUDDY_REQUEST) return BuddyManager::AcceptBuddyRequest(answered->user);
    if (answered->action == NotificationMessageManager::RECEIVED_GIFT)  // otherwise the server sends the notice again at the next login
        SFSManager::handlerExtension().SendExtension(SFSCommand::PLAYER_SEE_GIFT, {{Key::ITEM_ID, answered->data}, {Key::FRIEND, answered->user}});
    // A notification has one kind, so at most one of these calls is made. Gifts and both sorts of
    // invitation then meet at Complete.
    if (answered->action == NotificationMessageManager::INVITE_GAME) GameGateway::AcceptInviteGame(answered);
    if (answered->action == NotificationMessageManager::INVITE_SOCIAL_GAME) GameGateway::AcceptSocialGameInvite(answered);
    Complete(answered);
}

void WorldHUDNotificationMessagePanel::OnUIClickCancel() {
    if (isJustReplaced()) return;
    Audio::Play("dari_menu_toggle");
    const Shared<NotificationMessageDAO> answered = notification;
    if (answered->action == NotificationMessageManager::BUDDY_REQUEST) return BuddyManager::RefuseBuddyRequest(answered->user);
    // "Later" only closes the panel. The gift is not completed and the server is not told that it
    // was seen, so it can be shown again.
    if (answered->action == NotificationMessageManager::RECEIVED_GIFT) return Close(false);
    if (answered->action == NotificationMessageManager::INVITE_GAME) GameGateway::RefuseInviteGame(answered);
    if (answered->action == NotificationMessageManager::INVITE_SOCIAL_GAME) GameGateway::RefuseSocialGameInvite(answered);
    Complete(answered);
}

void WorldHUDNotificationMessagePanel::OnUIClickClose() {
    Audio::Play("dari_menu_toggle");
    // Closing gives no answer, so unlike the other two buttons it needs no check for a
    // notification that has just been replaced.
    Hide();
}

void WorldHUDNotificationMessagePanel::Complete(Shared<NotificationMessageDAO> p_notification) {
    // The parameter is a copy of the pointer, so the notification lives on here even if the
    // caller's reference pointed into the queue.
    NotificationMessageManager::CompleteNotification(p_notification);
}

// The player may have answered in the Friends window, too.
void WorldHUDNotificationMessagePanel::EventCompleteBuddyRequest(const Shared<UserData>& p_user) {
    // Searches from the newest to the oldest and completes one request at most. The return is
    // needed, because completing may change the queue that the loop is going through.
    for (const auto& queued : std::views::reverse(NotificationMessageManager::notifications)) {
        if (queued->action != NotificationMessageManager::BUDDY_REQUEST || queued->user != p_user->username) continue;
        Complete(queued);
        // If completing has already brought up the next notification, that one is left alone.
        if (!isShow()) Show();
        return;
    }
}

// The displayed notification may be gone from the queue, for example when the player has blocked its sender, or when an invitation has ended
// while an editor hides the HUD.
void WorldHUDNotificationMessagePanel::EventQueueChanged() {
    // The active flag is asked instead of isShow, so that an outdated notification is replaced
    // even while the HUD is hidden. If the displayed one is still in the queue, a change of the
    // others does not disturb it.
    if (object().isActiveSelf() && !Contains(NotificationMessageManager::notifications, notification)) CheckNextNotification();
}

}  // namespace game
