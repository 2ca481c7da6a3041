/*
 * Fetches the shop entries of the three realm sizes each time the panel is shown, fills the cards
 * with them and switches between the main cards and one detail card. A purchase hands the stored
 * entry to ShopManager, so Show has to run before a buy handler can do anything.
 */
#include "game/shop/ShopRealmItemPanel.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ShopRealmItemPanel)

static Shared<ItemShopData> Offer(const char* p_id, const Ref<ShopItem>& p_info, const Ref<ShopItem>& p_card) {
    const Shared<ItemShopData> entry = ShopManager::GetItemShop(p_id);
    for (const Ref<ShopItem>& card : {p_info, p_card}) {
        card->SetData(entry);
        card->SetShopDetails();
    }
    return entry;
}

void ShopRealmItemPanel::Show() {
    Parent::Show();
    itemShopSmallRealm = Offer("ItemCreateWorld", itemSmallRealmInfo, itemSmallRealm);
    itemShopMediumRealm = Offer("ItemCreateWorldMedium", itemMediumRealmInfo, itemMediumRealm);
    itemShopBigRealm = Offer("ItemCreateWorldBig", itemBigRealmInfo, itemBigRealm);
    ShowMainList();
}

void ShopRealmItemPanel::Hide() {
    ShowMainList();
    Parent::Hide();
}

void ShopRealmItemPanel::ShowMainList() { ShowInfo(nullptr); }

// A null card equals none of the three, so all detail cards go inactive and the main cards return.
void ShopRealmItemPanel::ShowInfo(const Ref<ShopItem>& p_card) {
    itemsContainer->SetActive(!p_card);
    for (const Ref<ShopItem>& card : {itemSmallRealmInfo, itemMediumRealmInfo, itemBigRealmInfo}) card->object().SetActive(card == p_card);
}

// Opens the purchase of a realm. p_entry is null if that size is not for sale.
void ShopRealmItemPanel::Buy(const Shared<ItemShopData>& p_entry) {
    if (p_entry) ShopManager::SelectItem(p_entry, false, "");
}

}  // namespace game
