#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "game/shop/ShopItem.h"
#include "game/ui/BaseUITabs.h"
#include "game/ui/PaginatedPanel.h"

namespace game {

class ShopSFXHandler;

// Returns the next or previous entry of a list, which wraps around. Without p_item it returns the first or last entry, and null if the list is empty.
Shared<ItemShopData> FindNeighbour(const ShopManager::Items& p_items, const Shared<ItemShopData>& p_item, int p_step);

// One page of shop cards.
class ShopPage : public PageContainer<ItemShopData> {
    EXPOSE(ShopPage, PageContainer)
public:
    Ref<ShopSFXHandler> sfxHandler;  // the component on the same object, if there is one

    void Init() override;
    void AddItem(const Shared<ItemShopData>& p_entry) override;
    void OnSelectItem(const Shared<Record>& p_data) override;
};

// All entries of one sub-category, page by page.
class ShopCategoryPanel : public PaginatedPanel {
    EXPOSE(ShopCategoryPanel, PaginatedPanel, category, subCategory, emptyState)
public:
    ShopCategory category = ShopCategory::NONE;
    ShopSubCategory subCategory = ShopSubCategory::None;
    Ref<SceneObject> emptyState;  // shown while there are no items

    ShopManager::Items items;
    Shared<ItemShopData> SelectedItem;

    void Init() override;
    void LoadData() override;  // keeps the pages if the catalogue has not changed
    void SetShopItems(const ShopManager::Items& p_entries);
    void Next() override;
    void Previous() override;
    void OnSelectItem(const Shared<Record>& p_data) override;
    void OnSelectTab(bool p_isSelected);

    void UpdateSelectedItem(const Shared<ItemShopData>& p_entry) { SelectedItem = p_entry; }
    Shared<ItemShopData> GetNextItem() const { return FindNeighbour(items, SelectedItem, 1); }
    Shared<ItemShopData> GetPreviousItem() const { return FindNeighbour(items, SelectedItem, -1); }
};

// The screen of a category, with a tab and a list for each of its sub-categories.
class ShopCategoryTabsPanel : public BaseUITabs {
    EXPOSE(ShopCategoryTabsPanel, BaseUITabs, tabs)
public:
    std::vector<Ref<Toggle>> tabs;  // in the order of the lists

    Ref<ShopCategoryPanel> selectedList() const { return SelectedTab.As<ShopCategoryPanel>(); }

    void OnCreate() override;
    void Show() override;
    void ChangeTab(PaginatedPanel& p_list) override;
};

}  // namespace game
