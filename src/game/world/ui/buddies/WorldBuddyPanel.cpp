/*
 * Shows the friends, requests and blocked users kept by BuddyManager, and turns taps on their rows
 * into calls to it. Init wires the tabs and the list; after that, each list event copies all three
 * lists into their configurations and redraws only the current tab. Answers to requests are held
 * back briefly when rows have moved, using movedAt, which SetList writes and Answer reads and
 * resets.
 */
#include "game/world/ui/buddies/WorldBuddyPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/ui/dialogs/ConfirmationPanel.h"

namespace game {

REGISTER(WorldBuddyPanel)

WorldBuddyPanel& WorldBuddyPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<WorldBuddyPanel>(p_path); }

void WorldBuddyPanel::Init() {
    Parent::Init();
    tabButtons->Init();
    buddyListUI->Init();
    tabButtons->EventSelectTab = Call<&WorldBuddyPanel::EventSelectTab>(this);
    buddyListUI->EventSelectItem = Call<&WorldBuddyPanel::EventSelectItem>(this);
    buddyListUI->EventSelectPositiveAction = Call<&WorldBuddyPanel::EventSelectPositiveAction>(this);
    buddyListUI->EventSelectNegativeAction = Call<&WorldBuddyPanel::EventSelectNegativeAction>(this);
    // Forced, because currentTab is already BUDDY and ShowTab would otherwise return without
    // selecting anything.
    ShowTab(WorldBuddyPanelTab::BUDDY, true);
    RebuildAllList();
}

void WorldBuddyPanel::AddEvents() {
    for (const EventId<>& event : BuddyManager::LIST_EVENTS) Listen(event, Call<&WorldBuddyPanel::EventListChanged>(this));
    Listen(BuddyManager::UPDATE_BUDDY_INFO, Call<&WorldBuddyPanel::EventUpdateBuddyInfo>(this));
}

// The player may have been led here by the number of those who wait for an answer.
void WorldBuddyPanel::Show() {
    Parent::Show();
    // Not forced, so a panel reopened on the same tab skips the switch; RebuildAllList then
    // redraws it in either case.
    ShowTab(BuddyManager::listWaitingBuddies.empty() ? WorldBuddyPanelTab::BUDDY : WorldBuddyPanelTab::WAITING, false);
    RebuildAllList();
}

// The list stays where the player has scrolled to, or their next tap would answer somebody else.
void WorldBuddyPanel::EventListChanged() {
    RebuildAllList();
    // Has to follow the rebuild, which may have scheduled ResetScrollbar; cancelling that call is
    // what keeps the scroll position.
    buddyListUI->CancelCalls();
}

void WorldBuddyPanel::OnUIClickClose() {
    Parent::OnUIClickClose();
    Audio::Play("ui_exit");
}

void WorldBuddyPanel::ShowTab(WorldBuddyPanelTab p_tab, bool p_force) {
    if (p_tab == currentTab && !p_force) return;
    currentTab = p_tab;
    tabButtons->SelectTab(GetTabId(p_tab), false);
    buddyListUI->SwitchList(GetTabId(p_tab), false);
}

void WorldBuddyPanel::RebuildAllList() {
    RebuildBuddies();
    RebuildWaitingBuddies();
    RebuildBlockUsers();
    ReloadTotalBuddies();
}

void WorldBuddyPanel::RebuildBuddies() { SetList(WorldBuddyPanelTab::BUDDY, BuddyManager::listBuddies); }
void WorldBuddyPanel::RebuildWaitingBuddies() { SetList(WorldBuddyPanelTab::WAITING, BuddyManager::listWaitingBuddies); }
void WorldBuddyPanel::RebuildBlockUsers() { SetList(WorldBuddyPanelTab::BLOCK, BuddyManager::listBlockUsers); }

void WorldBuddyPanel::SetList(WorldBuddyPanelTab p_tab, const std::vector<Shared<UserData>>& p_users) {
    BuddyConfigListUI& list = *buddyListUI->GetListFromId(GetTabId(p_tab));
    // Compared before SetItems replaces the old rows. From A, B to A, B, C the old list is matched
    // to its end, so nothing has moved. From A, B, C to A, C the match stops at B, so a tap meant
    // for B could now hit C.
    const bool isMoved = std::ranges::mismatch(list.allItems(), p_users).in1 != list.allItems().end();  // and not just longer
    list.SetItems(p_users);
    // The other lists are stored without being drawn and do not touch movedAt, since no finger can
    // be over their rows.
    if (p_tab != currentTab) return;
    if (isMoved) movedAt = Clock::realTime();
    buddyListUI->SwitchList(GetTabId(p_tab), true);
}

void WorldBuddyPanel::ReloadTotalBuddies() { lblTotalBuddies->text = BuddyManager::CountText(); }

void WorldBuddyPanel::ReloadUser(const Shared<UserData>& p_user) {
    if (p_user) buddyListUI->ReloadUser(p_user);
}

std::string WorldBuddyPanel::GetTabId(WorldBuddyPanelTab p_tab) {
    if (p_tab == WorldBuddyPanelTab::BLOCK) return "block";
    return p_tab == WorldBuddyPanelTab::WAITING ? "wait" : "buddy";
}

WorldBuddyPanelTab WorldBuddyPanel::GetTabType(const std::string& p_id) {
    if (p_id == "block") return WorldBuddyPanelTab::BLOCK;
    // An unknown or empty id leads to the buddy tab, which also covers a null button in
    // EventSelectTab.
    return p_id == "wait" ? WorldBuddyPanelTab::WAITING : WorldBuddyPanelTab::BUDDY;
}

void WorldBuddyPanel::EventSelectTab(Ref<BaseButtonUI> p_button) { ShowTab(GetTabType(p_button ? p_button->id : ""), false); }

void WorldBuddyPanel::EventSelectItem(WorldBuddyItemUI& p_item, bool p_selected) {
    // Deselecting a row leaves the card as it is.
    if (p_selected) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, PlayerManager::GetUser(p_item.username));
}

// Answers a request, unless the tap may be meant for another one, which somebody else has just moved away from under the finger. After an answer, the
// player expects the next one there.
void WorldBuddyPanel::Answer(const WorldBuddyItemUI& p_request, void (*p_answer)(std::string)) {
    constexpr float SECONDS_TO_NOTICE = 0.5f;
    // If rows moved at 10.0 s, a tap at 10.3 s is ignored and one at 10.5 s counts. The value -1
    // lies far enough back for a tap to pass at once.
    if (Clock::realTime() - movedAt < SECONDS_TO_NOTICE) return;
    p_answer(p_request.username);
    // Reset after the answer, not before: if the answer changes the list straight away, SetList
    // has just set movedAt, and a quick tap on the next request would be lost.
    movedAt = -1;
}

void WorldBuddyPanel::EventSelectPositiveAction(WorldBuddyItemUI& p_item) {
    if (currentTab == WorldBuddyPanelTab::WAITING) Answer(p_item, &BuddyManager::AcceptBuddyRequest);
}

void WorldBuddyPanel::EventSelectNegativeAction(WorldBuddyItemUI& p_item) {
    // The username is copied into the callback, because the row may show another user by the time
    // the player confirms.
    if (currentTab == WorldBuddyPanelTab::BUDDY)
        ConfirmationPanel::ShowConfirmation({this, [user = p_item.username] { BuddyManager::RemoveBuddy(user, true); }}, {},
                                            Text("Stop being friends with ", p_item.lblName->text, "?"));
    if (currentTab == WorldBuddyPanelTab::WAITING) Answer(p_item, &BuddyManager::RefuseBuddyRequest);
}

void WorldBuddyPanel::EventUpdateBuddyInfo(const Shared<UserData>& p_user) {
    // Refreshes just the one row, if it is in sight. The order of the list is untouched, so
    // movedAt need not change.
    ReloadUser(p_user);
    ReloadTotalBuddies();
}

}  // namespace game
