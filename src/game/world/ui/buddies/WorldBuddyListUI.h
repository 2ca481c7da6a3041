#pragma once

#include <string>

#include "game/ui/BaseMultiListUI.h"
#include "game/world/ui/buddies/WorldBuddyItemUI.h"

namespace game {

// The configuration of one of the buddy lists.
class BuddyConfigListUI : public BaseConfigListUI<UserData> {
    EXPOSE(BuddyConfigListUI, BaseConfigListUI, isShowItemAction)
public:
    bool isShowItemAction = false;  // the rows have action buttons
};

// A list of users, which passes the clicks on their action buttons on to its owner. It is virtualised: only the rows in sight have views, so a long
// list costs no more than a short one.
class WorldBuddyListUI : public BaseMultiListUI<WorldBuddyItemUI, BuddyConfigListUI, UserData> {
    EXPOSE(WorldBuddyListUI, BaseMultiListUI, spacer)
public:
    Ref<Widget> spacer;  // in the container; it gives the scroll view the height of all rows
    Callback<void(WorldBuddyItemUI&)> EventSelectPositiveAction;
    Callback<void(WorldBuddyItemUI&)> EventSelectNegativeAction;

    using Parent::RebuildList;
    void RebuildList() override;  // goes back to the start of the list soon after
    void ResetScrollbar();

    using Parent::GetItem;
    Ref<WorldBuddyItemUI> GetItem(const std::string& p_username) override;
    WorldBuddyItemUI& GetPoolingOrCreateItem(const Shared<UserData>& p_user) override;
    void ReloadUser(const Shared<UserData>& p_user);

    void OnSelectPositiveAction(WorldBuddyItemUI& p_item) { EventSelectPositiveAction(p_item); }
    void OnSelectNegativeAction(WorldBuddyItemUI& p_item) { EventSelectNegativeAction(p_item); }

    void OnLateFrame() override { ShowRowsInSight(); }

private:
    void ShowRowsInSight();
    void AddRow(int p_index);

    int firstRow = 0;  // the index of listItems.front() among all records
};

}  // namespace game
