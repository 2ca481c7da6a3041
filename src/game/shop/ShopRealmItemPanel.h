/*
 * Keeps a panel with two views, the main cards and a detail card for one realm size, of which one
 * is visible at a time. The click handlers choose the view through ShowInfo, and the buy handlers
 * pass on the entry that Show stored for their size.
 */
#pragma once

#include "game/shop/ShopCategoryPanel.h"

namespace game {

// Sells realms in three sizes. Tapping one shows a card with details.
class ShopRealmItemPanel : public ShopCategoryPanel {
    EXPOSE(ShopRealmItemPanel, ShopCategoryPanel, itemsContainer, itemSmallRealmInfo, itemMediumRealmInfo, itemBigRealmInfo, itemSmallRealm,
           itemMediumRealm, itemBigRealm, OnUIClickSmallRealm, OnUIClickMediumRealm, OnUIClickBigRealm, OnUIClickBack, OnUIBuySmallRealm,
           OnUIBuyMediumRealm, OnUIBuyBigRealm)
public:
    Ref<SceneObject> itemsContainer;  // the three main cards
    Ref<ShopItem> itemSmallRealmInfo, itemMediumRealmInfo, itemBigRealmInfo;
    Ref<ShopItem> itemSmallRealm, itemMediumRealm, itemBigRealm;
    // Set by Show; until then they are null, and the buy handlers do nothing.
    Shared<ItemShopData> itemShopSmallRealm, itemShopMediumRealm, itemShopBigRealm;

    void LoadData() override {}  // this panel has no pages
    void Show() override;
    void Hide() override;

    void ShowMainList();
    void OnUIClickSmallRealm() { ShowInfo(itemSmallRealmInfo); }
    void OnUIClickMediumRealm() { ShowInfo(itemMediumRealmInfo); }
    void OnUIClickBigRealm() { ShowInfo(itemBigRealmInfo); }
    void OnUIClickBack() { ShowMainList(); }
    void OnUIBuySmallRealm() { Buy(itemShopSmallRealm); }
    void OnUIBuyMediumRealm() { Buy(itemShopMediumRealm); }
    void OnUIBuyBigRealm() { Buy(itemShopBigRealm); }

private:
    // Null brings back the main cards.
    void ShowInfo(const Ref<ShopItem>& p_card);
    static void Buy(const Shared<ItemShopData>& p_entry);
};

}  // namespace game
