#pragma once

#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseMultiListUI.h"

namespace game {

// An item of the quick inventory. With a DragItemUIControl on its object it can be dragged into the world.
class WorldQuickInventoryItemUI : public BaseItemUI<WorldQuickInventoryItemUI> {
    EXPOSE(WorldQuickInventoryItemUI, BaseItemUI, OnHoverOver, OnHoverOut)
public:
    void SetItemData(const Shared<ItemVO>& p_item) override;
    void OnHoverOver() { background->spriteName = spriteSelected; }
    void OnHoverOut() { SelectEffect(isSelected); }
};

// The lists of the quick inventory, which keep no selection. "food" shows the food and pet toys that the player owns, and "snacks" shows food for
// people.
class WorldQuickInventoryListUI : public BaseMultiListUI<WorldQuickInventoryItemUI> {
    EXPOSE(WorldQuickInventoryListUI, BaseMultiListUI)
public:
    using Parent::RebuildList;
    void RebuildList() override;
    void ReloadStoreSelectedItem() override;
};

}  // namespace game
