/*
 * Shows a long list through a few row views, which it moves between listItems and a pool as the
 * player scrolls. RebuildList sizes the spacer for all records and starts afresh, and
 * ShowRowsInSight then works out the visible range and fills it, again on each late frame.
 * Throughout, listItems holds the rows from firstRow on, without gaps and in order.
 */
#include "game/world/ui/buddies/WorldBuddyListUI.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(BuddyConfigListUI)
REGISTER(WorldBuddyListUI)

void WorldBuddyListUI::RebuildList() {
    if (!config) return;
    ClearList();
    const float height = config->spaceY * static_cast<float>(config->allItems().size());
    spacer->size = {config->spaceX, height};
    // The spacer is placed by its centre and rows run downwards from 0: ten rows of 60 give a
    // height of 600 and a centre at -300.
    spacer->object().SetLocalPosition({config->spaceX / 2, -height / 2, 0});
    config->ShowEmptyState(config->allItems().empty());
    currentSelected = nullptr;
    ShowRowsInSight();
    constexpr float SCROLL_DELAY = 0.1f;  // the scroll view has measured the new rows by then
    if (scrollView && scrollView->verticalBar) CallLater(SCROLL_DELAY, Call<&WorldBuddyListUI::ResetScrollbar>(this));
}

// Rows that stay in sight keep their views, since a finger may lie on one.
void WorldBuddyListUI::ShowRowsInSight() {
    if (!config) return;
    const ClipPanel& pane = *scrollView->panel;
    // How far the list is scrolled past the top edge of the pane. With rows of 60, a pane 300 high
    // and a top of 130, first is 2 and end is 7 + 1 = 8, so rows 2 to 7 are shown if the list is
    // that long. The clamps keep both within the list when it is short or pulled beyond its ends.
    const float top = container->localPosition().y - pane.window().top;
    const int count = static_cast<int>(config->allItems().size());
    const int first = std::clamp(static_cast<int>(top / config->spaceY), 0, count);
    const int end = std::clamp(static_cast<int>((top + pane.size.y) / config->spaceY) + 1, first, count);
    const int oldFirst = firstRow, oldEnd = firstRow + static_cast<int>(listItems.size());
    if (first == oldFirst && end == oldEnd) return;

    const Pool old = std::exchange(listItems, {});
    // Rows out of sight go to the pool before new ones are added, so their views can be used again
    // at once. Going from rows 2–7 to 4–9 releases 2 and 3, keeps 4 to 7 and adds 8 and 9.
    for (int row = oldFirst; row < oldEnd; ++row) {
        if (row >= first && row < end) continue;
        old[row - oldFirst]->Show(false);
        listPoolingItems->push_back(old[row - oldFirst]);
    }
    for (int row = first; row < end; ++row) {
        if (row >= oldFirst && row < oldEnd) listItems.push_back(old[row - oldFirst]);
        else AddRow(row);
    }
    firstRow = first;
    // The selected view may have gone to the pool or now show somebody else, so the selection is
    // found again from the record.
    currentSelected = nullptr;
    ReSelectItem(currentItemData, false);
}

void WorldBuddyListUI::AddRow(int p_index) {
    const Shared<UserData>& user = config->allItems()[p_index];
    WorldBuddyItemUI& item = GetPoolingOrCreateItem(user);
    item.object().SetLocalPosition({config->spaceX / 2, -config->spaceY * (static_cast<float>(p_index) + 0.5f), 0});
    item.Show(true);
    item.SetItemData(user);
    // Comes last, because Show hides the buttons and the positive one depends on the status of
    // this user.
    item.ShowAction(config->isShowItemAction);
    listItems.push_back(&item);
}

void WorldBuddyListUI::ResetScrollbar() { scrollView->verticalBar->SetValue(0, true); }

Ref<WorldBuddyItemUI> WorldBuddyListUI::GetItem(const std::string& p_username) {
    // Searches only the rows in sight. ReloadUser thus does nothing for a user who is scrolled
    // away; their row is filled from the record when it comes into view.
    for (const auto& item : listItems)
        if (item->username == p_username) return item;
    return nullptr;
}

WorldBuddyItemUI& WorldBuddyListUI::GetPoolingOrCreateItem(const Shared<UserData>& p_user) {
    WorldBuddyItemUI& item = Parent::GetPoolingOrCreateItem(p_user);
    item.EventSelectPositiveAction = Call<&WorldBuddyListUI::OnSelectPositiveAction>(this);
    item.EventSelectNegativeAction = Call<&WorldBuddyListUI::OnSelectNegativeAction>(this);
    return item;
}

void WorldBuddyListUI::ReloadUser(const Shared<UserData>& p_user) {
    if (const auto item = GetItem(p_user->username)) item->SetUser(p_user);
}

}  // namespace game
