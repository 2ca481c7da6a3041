#pragma once

#include "engine/ui/Scrolling.h"
#include "game/shop/ShopCategoryPanel.h"

namespace game {

// The shop's home screen: an endless strip of featured items. Three large cards are followed by a pair of small ones.
class ShopFeaturePanel : public PageContainer<ItemShopData> {
    EXPOSE(ShopFeaturePanel, PageContainer, uIScrollView, wrapContent, itemPrefab2, PanRight, PanLeft)
public:
    Ref<ScrollView> uIScrollView;
    Ref<RecyclingList> wrapContent;  // contains the cards
    Ref<SceneObject> itemPrefab2;    // a template with two small cards

    ShopManager::Items items;
    Shared<ItemShopData> SelectedItem;

    void OnCreate() override { Init(); }
    void Init() override;
    void PopulateList();
    void AddItem(const Shared<ItemShopData>& p_entry) override;
    void AddItem(const ShopManager::Items& p_pair);
    void OnSelectItem(const Shared<Record>& p_data) override;

    void UpdateSelectedItem(const Shared<ItemShopData>& p_entry) { SelectedItem = p_entry; }
    Shared<ItemShopData> GetNextItem() const { return FindNeighbour(items, SelectedItem, 1); }
    Shared<ItemShopData> GetPreviousItem() const { return FindNeighbour(items, SelectedItem, -1); }

    void PanRight() { uIScrollView->Pan({1, 0}); }
    void PanLeft() { uIScrollView->Pan({-1, 0}); }
};

}  // namespace game
