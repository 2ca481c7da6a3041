#pragma once

#include "game/shop/ShopCategoryPanel.h"

namespace game {

// Sells realms in three sizes. A tap on one shows a card with more about it.
class ShopRealmItemPanel : public ShopCategoryPanel {
    EXPOSE(ShopRealmItemPanel, ShopCategoryPanel, itemsContainer, itemSmallRealmInfo, itemMediumRealmInfo, itemBigRealmInfo, itemSmallRealm,
           itemMediumRealm, itemBigRealm, OnUIClickSmallRealm, OnUIClickMediumRealm, OnUIClickBigRealm, OnUIClickBack, OnUIBuySmallRealm,
           OnUIBuyMediumRealm, OnUIBuyBigRealm)
public:
    Ref<SceneObject> itemsContainer;  // the three main cards
    Ref<ShopItem> itemSmallRealmInfo, itemMediumRealmInfo, itemBigRealmInfo;
    Ref<ShopItem> itemSmallRealm, itemMediumRealm, itemBigRealm;
    Shared<ItemShopData> itemShopSmallRealm, itemShopMediumRealm, itemShopBigRealm;

    void LoadData() override {}  // it has no pages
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
    void ShowInfo(const Ref<ShopItem>& p_card);
    static void Buy(const Shared<ItemShopData>& p_entry);
};

}  // namespace game
