#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "game/shop/ShopItem.h"
#include "game/ui/BaseUITabs.h"
#include "game/ui/PaginatedPanel.h"

namespace game {

class ShopSFXHandler;

// The entry before or after another one in a list that goes round; from none on, the last or the first. None when the list is empty.
Shared<ItemShopData> FindNeighbour(const ShopManager::Items& p_items, const Shared<ItemShopData>& p_item, int p_step);

// One page of cards.
class ShopPage : public PageContainer<ItemShopData> {
    EXPOSE(ShopPage, PageContainer)
public:
    Ref<ShopSFXHandler> sfxHandler;  // on its own object, if there is one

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
    Ref<SceneObject> emptyState;  // seen while there is nothing to buy

    ShopManager::Items items;
    Shared<ItemShopData> SelectedItem;

    void Init() override;
    void LoadData() override;  // keeps the pages when the catalogue has not changed
    void SetShopItems(const ShopManager::Items& p_entries);
    void Next() override;
    void Previous() override;
    void OnSelectItem(const Shared<Record>& p_data) override;
    void OnSelectTab(bool p_isSelected);

    void UpdateSelectedItem(const Shared<ItemShopData>& p_entry) { SelectedItem = p_entry; }
    Shared<ItemShopData> GetNextItem() const { return FindNeighbour(items, SelectedItem, 1); }
    Shared<ItemShopData> GetPreviousItem() const { return FindNeighbour(items, SelectedItem, -1); }
};

// The screen of a category: a list for each of its sub-categories, of which the tabs show one.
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
