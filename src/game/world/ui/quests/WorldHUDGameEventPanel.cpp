#include "game/world/ui/quests/WorldHUDGameEventPanel.h"

#include <utility>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "game/progression/events/GameEventManager.h"

namespace game {

REGISTER(WorldHUDGameEventNotificationItem)
REGISTER(WorldHUDGameEventPanel)

// ---- One notification

void WorldHUDGameEventNotificationItem::Setup(const Shared<GameEventVO>& p_event) {
    gameEventVO = p_event;
    gameEventStarted = false;
    CheckEvent();
}

void WorldHUDGameEventNotificationItem::CheckEvent() {
    if (!gameEventVO) return;
    description->text = gameEventVO->displayName + " has started";
    gameEventStarted = true;
}

void WorldHUDGameEventNotificationItem::OnUIClickThis() {
    if (gameEventStarted) OnEventClickNotification(gameEventVO);
}

void WorldHUDGameEventNotificationItem::CallDestroy() {
    gameEventVO = nullptr;
    OnEventClickNotification = nullptr;
    Parent::CallDestroy();
}

// ---- The panel

void WorldHUDGameEventPanel::Init() {
    Parent::Init();
    HideEventPanels();
    ListRunningEvents();
}

void WorldHUDGameEventPanel::AddEvents() {
    Listen(GameEventManager::ACTIVE_GAME_EVENT, Call<&WorldHUDGameEventPanel::ListRunningEvents>(this));
    Listen(GameEventManager::END_GAME_EVENT, Call<&WorldHUDGameEventPanel::ListRunningEvents>(this));
    Listen(GameEventManager::COMPLETE_GAME_EVENT, Call<&WorldHUDGameEventPanel::ShowCompletion>(this));
}

// An event is announced once, and not in every realm. The notice stays for its time, whatever other events begin or end.
void WorldHUDGameEventPanel::ListRunningEvents() {
    CancelCalls();
    HideEventEntryPanel();
    eventNotificationPanel->DestroyChildren();
    gameEventDAO = nullptr;
    for (const Shared<GameEventDAO>& event : GameEventManager::gameEvents) {
        if (!event->isRunning() || event->isExpEvent()) continue;
        gameEventDAO = event;
        if (!std::exchange(event->isAnnounced, true)) announced.push_back(event->gameEventVO);
        if (Contains(announced, event->gameEventVO)) AddEventNotificationItem(event->gameEventVO);
        ShowCompletion(event);  // it may have been completed in a minigame, without this HUD
    }
    if (!gameEventDAO && !eventSuccessPanel->isActiveSelf()) return Hide();
    Show();
    ShowEventNotificationPanel();
    StartNoticeTime();
}

// Starts the notices' time, also when they come back: a window or the camera may have hidden them all along.
void WorldHUDGameEventPanel::StartNoticeTime() {
    constexpr float NOTICE_SECONDS = 30;
    CancelCalls();
    CallLater(NOTICE_SECONDS, Call<&WorldHUDGameEventPanel::EndNotices>(this));
}

void WorldHUDGameEventPanel::EndNotices() {
    if (!isShow() || !eventNotificationPanel->isActiveSelf()) return;
    announced.clear();
    HideEventNotificationPanel();
}

void WorldHUDGameEventPanel::SetCovered(bool p_isCovered) {
    if (announced.empty() || eventNotificationPanel->isActiveSelf() != p_isCovered) return;
    eventNotificationPanel->SetActive(!p_isCovered);
    if (!p_isCovered) StartNoticeTime();
}

void WorldHUDGameEventPanel::ShowCompletion(const Shared<GameEventDAO>& p_event) {
    if (!p_event->isCompleted() || std::exchange(p_event->isCompletionShown, true)) return;
    lblEventSuccessDescription->text = Text("You have completed ", p_event->gameEventVO->displayName, "!");
    HideEventEntryPanel();
    ShowEventSuccessPanel();
}

void WorldHUDGameEventPanel::AddEventNotificationItem(const Shared<GameEventVO>& p_event) {
    InstantiateEventNotificationItem(p_event);
    ArrangeLater(*eventNotificationPanel);
}

void WorldHUDGameEventPanel::InstantiateEventNotificationItem(const Shared<GameEventVO>& p_event) {
    auto& item = *eventNotificationPanelTemplate->Instantiate(*eventNotificationPanel).Get<WorldHUDGameEventNotificationItem>();
    item.Setup(p_event);
    item.Show();
    item.OnEventClickNotification = Call<&WorldHUDGameEventPanel::OnUIClickEventNotification>(this);
}

void WorldHUDGameEventPanel::HideEventPanels() {
    HideEventNotificationPanel();
    HideEventEntryPanel();
    HideEventSuccessPanel();
}

// ---- Clicks

void WorldHUDGameEventPanel::OnUIClickEventNotification(const Shared<GameEventVO>& p_event) {
    if (isLockedControl) return;
    gameEventVO = p_event;
    lblEventEntryDescription->text = p_event->fullDescription;
    ShowEventEntryPanel();
}

void WorldHUDGameEventPanel::OnUIClickCloseEntryPanel() {
    if (ForgetChoice()) HideEventEntryPanel();
}

void WorldHUDGameEventPanel::OnUIClickCloseSuccessPanel() {
    if (ForgetChoice()) HideEventSuccessPanel();
}

void WorldHUDGameEventPanel::OnUIClickClose() {
    if (ForgetChoice()) Parent::OnUIClickClose();
}

bool WorldHUDGameEventPanel::ForgetChoice() {
    if (!isLockedControl) gameEventVO = nullptr;
    return !isLockedControl;
}

}  // namespace game
