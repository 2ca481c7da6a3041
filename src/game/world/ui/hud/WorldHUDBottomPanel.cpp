/*
 * Runs the bar at the bottom of the world's screen. A touch on a button of the strip first closes
 * the other menus through HideAllMenu, then changes the selection, and only then reaches the menu
 * that belongs to the button. Events of the realm arrive through the listeners of AddEvents and
 * are passed to the menus concerned. New notifications go to the notification panel, or are
 * announced in a banner as well if they are invitations that the hidden HUD would keep from view.
 */
#include "game/world/ui/hud/WorldHUDBottomPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/ui/BackKey.h"
#include "game/ui/StatusBanner.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"
#include "game/world/ui/hud/WorldHUDButtons.h"
#include "game/world/ui/hud/WorldHUDChatPanel.h"
#include "game/world/ui/hud/WorldHUDNotificationMessagePanel.h"
#include "game/world/ui/menus/WorldHUDCharacterActionPanel.h"
#include "game/world/ui/menus/WorldHUDTerraformActionPanel.h"

namespace game {

REGISTER(WorldHUDBottomPanel)

std::vector<Ref<WorldBaseMenuPanel>> WorldHUDBottomPanel::Menus() const {
    std::vector<Ref<WorldBaseMenuPanel>> menus{emoticonPanel, quickActionPanel, characterActionPanel, terraformActionPanel, shooterPanel,
                                               petPanel,      helpPanel};
    // Removes the menus that this layout lacks, so that callers can use each entry without a check
    // for null.
    std::erase(menus, nullptr);
    return menus;
}

void WorldHUDBottomPanel::Init() {
    Parent::Init();
    if (chatPanel) chatPanel->Init();
    for (const auto& menu : Menus()) menu->Init();
    if (notificationPanel) {
        notificationPanel->Init();
        // The panel starts hidden, and ShowWaitingInvitation may open it again directly
        // afterwards, so these two steps cannot change places.
        notificationPanel->Hide();
        ShowWaitingInvitation();
    }
    if (hudButtons) InitMenuButtons();
    // Notifications may have been counted before this panel began to listen, so the first value is
    // fetched here and later ones come with the event.
    SetNotificationCounter(NotificationMessageManager::counter());
    ShowMenu(true);
}

// The strip takes over each button's callback, so its menu listens to the touch itself, which is dispatched after the strip.
void WorldHUDBottomPanel::InitMenuButtons() {
    hudButtons->Init();
    hudButtons->EventSelectButton = Call<&WorldHUDBottomPanel::HideAllMenu>(this);
    // A menu whose button is not in the strip gets no extra listener here, since the strip has not
    // taken over its callback.
    for (const auto& menu : Menus())
        if (Contains(hudButtons->buttons, menu->actionButton()))
            menu->btnAction->Get<TouchArea>()->EventClick.Add(Call<&WorldBaseMenuPanel::OnUIClickButtonAction>(menu.Get()));
}

void WorldHUDBottomPanel::AddEvents() {
    if (petPanel) Listen(WorldEventId::ALLOW_USE_PET, Call<&WorldBaseMenuPanel::SetButtonActionEnable>(petPanel.Get()));
    if (shooterPanel) Listen(WorldEventId::ALLOW_SHOOTER_MODE, Call<&WorldBaseMenuPanel::SetButtonActionEnable>(shooterPanel.Get()));
    // The three modes of building share one menu, which keeps a separate permission for each of
    // them.
    if (const auto tools = terraformActionPanel.Get()) {
        Listen(WorldEventId::ALLOW_TERRAFORM_MODE, Call<&WorldHUDTerraformActionPanel::SetAllowTerraform>(tools));
        Listen(WorldEventId::ALLOW_GLOBAL_BUILDER_MODE, Call<&WorldHUDTerraformActionPanel::SetAllowGlobalBuilder>(tools));
        Listen(WorldEventId::ALLOW_MACHINE_BUILDER_MODE, Call<&WorldHUDTerraformActionPanel::SetAllowMachineBuilder>(tools));
    }
    Listen(NotificationMessageManager::EVENT_COUNTER, Call<&WorldHUDBottomPanel::SetNotificationCounter>(this));
    Listen(NotificationMessageManager::EVENT_NEW, Call<&WorldHUDBottomPanel::EventNewNotification>(this));
    Listen(WorldEventId::SOCIAL_CATCH, Call<&WorldHUDBottomPanel::EventCatch>(this));
    Listen(WorldEventId::SOCIAL_ANGEL, Call<&WorldHUDBottomPanel::EventSnowAngel>(this));
    Listen(WorldEventId::SKYDIVE, Call<&WorldHUDBottomPanel::EventSkyDive>(this));
}

void WorldHUDBottomPanel::CallDestroy() {
    Parent::CallDestroy();
    if (notificationPanel) notificationPanel->CallDestroy();
}

// ---- Opening and closing

void WorldHUDBottomPanel::ShowMenu(bool p_show) {
    Parent::ShowMenu(p_show);
    if (hideBtnIcon) hideBtnIcon->spriteName = p_show ? hideBtnNormal : hideBtnSelected;
    if (!btnAction) return;
    btnAction->SetLocalPosition({0, p_show ? 66.f : -40.f, 0});
    btnAction->SetLocalRotation(Quaternion::FromEuler({0, 0, p_show ? 0.f : 180.f}));
    // The opposite of the bar's state: the arrow reacts to the key only while the bar is closed,
    // which is when the return key has to open it.
    if (const auto key = btnAction->Get<NextKey>()) key->enabled = !p_show;
}

void WorldHUDBottomPanel::OpenChat() {
    ShowMenu(true);
    Touch(chatPanel->inputChat->object());
}

void WorldHUDBottomPanel::ForceBottomHUD(bool p_show) {
    constexpr float DIMMED = 0.7f;
    // The click flips the state, so it is made only when the state differs from the wanted one.
    // Two calls in a row to hide the bar leave it closed, where a second flip would open it again.
    if (isShowMenu() != p_show) OnUIClickButtonAction();
    SetButtonActionEnable(p_show);
    if (hideBtnIcon) hideBtnIcon->alpha = p_show ? 1 : DIMMED;
}

bool WorldHUDBottomPanel::hasOpenMenu() const {
    // Asks the menus only. The bar is a menu itself, but its own state does not count here.
    return std::ranges::any_of(Menus(), [](const Ref<WorldBaseMenuPanel>& p_menu) { return p_menu->isShowMenu(); });
}

// Also tells closed menus, since the strip of buttons has just shown all others as unused, even that of a tool in hand.
void WorldHUDBottomPanel::HideAllMenu(const Ref<BaseButtonUI>& p_except) {
    for (const auto& menu : Menus())
        if (menu->actionButton() != p_except) menu->ShowMenu(false);
}

void WorldHUDBottomPanel::LockControl(bool p_lock) {
    if (chatPanel) chatPanel->LockControl(p_lock);
    for (const auto& menu : Menus()) {
        // Unlocking must not give back what the room forbids. With p_lock false in a room without
        // pets, petPanel still gets true, while the emoticon menu gets false. A missing petPanel
        // or shooterPanel matches nothing, as Menus has removed the null entries.
        const bool isForbidden =
            (menu == petPanel && !WorldRoomManager::isAllowPet()) || (menu == shooterPanel && !WorldRoomManager::isAllowShooterMode());
        menu->LockControl(p_lock || isForbidden);
    }
    // The buttons of the large panels follow the lock alone, without regard to the room's
    // permissions.
    for (TouchArea& button : LiveList(panelButtons)) button.enabled = !p_lock;
}

// ---- Permissions of the realm

void WorldHUDBottomPanel::EventCatch(bool p_isPlaying) {
    if (!characterActionPanel) return;
    characterActionPanel->ShowCatchExitUI(p_isPlaying);
    characterActionPanel->EnablePlayCatchBtn(!p_isPlaying);  // the partner may have ended it
    if (p_isPlaying) ShowMenu(true);                         // the button that ends the game is on the bar
}

void WorldHUDBottomPanel::EventSnowAngel() {
    if (characterActionPanel) characterActionPanel->EnableSnowAngel(isSnowAngelAllowable());
}

bool WorldHUDBottomPanel::isSnowAngelAllowable() const {
    const Shared<WorldRoomVO>& room = WorldRoomManager::currentRoom;
    // Rooms are compared by id, so another object that describes the same room matches too.
    // Without a current room, or with neither realm set, the answer is false.
    return room && ((arcticRealm && room->id == arcticRealm->id) || (desertRealm && room->id == desertRealm->id));
}

// ---- Notifications

void WorldHUDBottomPanel::SetNotificationCounter(int p_count) {
    if (!lblNotificationCounter) return;
    lblNotificationCounter->text = ToText(p_count);
    // Hides the whole badge at zero, so that the player never sees a 0 in it.
    lblNotificationCounter->object().parent()->SetActive(p_count > 0);
}

// An invitation would run out unseen while an editor or a help video hides the HUD.
void WorldHUDBottomPanel::EventNewNotification(const Shared<NotificationMessageDAO>& p_message) {
    // A new notification takes the place of the one on display, which is not completed by this and
    // can be shown again later. A friend request is left to the Friends window while that is open,
    // though its sound still plays.
    if (notificationPanel && !notificationPanel->IsInFriendsWindow(*p_message)) notificationPanel->Show(p_message);
    Audio::Play("oru_store_notifyfriend");
    if (!p_message->invitation) return;
    if (isShow() && !VideoPlayerManager::isPlaying) StatusBanner::Hide();  // it may still say that this friend has withdrawn an earlier invitation
    else Invitations::Announce(*p_message);
}

// The banner that has announced an invitation would lie over its question, which appears with the HUD.
void WorldHUDBottomPanel::OnEnable() {
    // Asks for the panel's own active flag, since a notification can be set on it while the HUD
    // around it is hidden.
    if (!notificationPanel || !notificationPanel->object().isActiveSelf()) return;
    if (const auto message = notificationPanel->notification; message && message->invitation) StatusBanner::Hide();
}

// Shows an invitation that arrived while the realm was loading.
void WorldHUDBottomPanel::ShowWaitingInvitation() {
    // Stops at the first invitation in the queue. Friend requests and gifts are not opened here
    // and show only in the counter.
    for (const auto& message : NotificationMessageManager::notifications)
        if (message->invitation) return notificationPanel->Show(message);
}

// ---- Buttons

void WorldHUDBottomPanel::OnUIClickBtnCamera() { Audio::Play("dari_menu_selectcamera"); }

// Notifications come first. The button that has opened the Friends window also closes it.
void WorldHUDBottomPanel::OnUIClickBtnBuddies() {
    const bool isOpen = SceneObject::FindFirst<WorldBuddyPanel>() != nullptr;
    // A notification that is already on display does not count as waiting, so a second press goes
    // on to the Friends window instead of showing the same thing again.
    const bool isWaiting = NotificationMessageManager::hasNotification() && notificationPanel && !notificationPanel->isShow();
    // While the window is closed, no friend request is left to it, so Show can pick the first
    // notification in the queue, whatever its kind.
    if (isWaiting && !isOpen) notificationPanel->Show();
    else ToggleFriendsWindow();
    Audio::Play("dari_menu_select");
}

// The window takes the place of a request or a gift, which can wait. An invitation would run out.
void WorldHUDBottomPanel::ToggleFriendsWindow() const {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::TOGGLE);
    // Looks only after the event, to learn whether the toggle has opened or closed the window.
    // This relies on the listeners having run by the time DispatchEvent returns.
    const bool isOpen = SceneObject::FindFirst<WorldBuddyPanel>() != nullptr;
    // Hiding is not an answer: the notification is not completed, and the button can bring it back
    // once the window is closed.
    if (isOpen && notificationPanel && notificationPanel->isShow() && !notificationPanel->notification->invitation) notificationPanel->Hide();
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_FRIENDSMANAGER);
}

void WorldHUDBottomPanel::OnUIClickBtnHome() {
    // Passes the player's own data, as the receiver is told whose world to show.
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_WORLD, PanelState::TOGGLE, PlayerManager::playerData());
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_PLAYERPRIVACY);
    Audio::Play("dari_menu_select");
}

void WorldHUDBottomPanel::OnUIClickBtnPet() {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PETS, PanelState::TOGGLE);
    Audio::Play("dari_menu_selectpets");
}

void WorldHUDBottomPanel::OnUIClickBtnShop() {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_SHOP, PanelState::TOGGLE);
    Audio::Play("dari_menu_select");
}

void WorldHUDBottomPanel::OnUIClickBtnCrafting() {
    EventManager::DispatchEvent(WorldEventId::CRAFTING_MODE_TRIGGER, true);
    Audio::Play("dari_menu_select");
}

void WorldHUDBottomPanel::OnUIClickBtnShooterMode() {
    // Sends the state that is wanted, not a request to toggle, so it has to be worked out from the
    // controller's current mode. The controller must therefore exist when this is called.
    EventManager::DispatchEvent(WorldEventId::SHOOTER, !WorldController::instance->isShooterMode);
    Audio::Play("dari_menu_select");
}

}  // namespace game
