#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Callback.h"
#include "game/data/ItemVO.h"

namespace game {

enum class ShopItemType { Coins = 0 };  // the only type that the shop sells

// An item as the coin shop offers it: the data of the catalogue, with changes from the server.
class ItemShopData : public Record {
public:
    explicit ItemShopData(const Shared<ItemVO>& p_item);

    std::string id;
    ShopItemType type = ShopItemType::Coins;
    Shared<ItemVO> itemVO;
    std::string name;
    float price = 0;
    float discount = 0;               // as a part of the price
    int amount = 0, bonusAmount = 0;  // the coins that come with the item
    std::string rewardItem;
    int rewardItemAmount = 0;
    std::vector<std::string> stores;
    std::string storeLocationId;  // the named place in the shop where it is shown
    bool isNonConsumable = false, isFeatured = false, isNew = false, isOnSale = false, isCommingSoon = false;
    double saleStartTime = 0, saleEndTime = 0;  // in game time

    const ShopInfo& shopInfo() const { return itemVO->shopInfo; }
    std::string priceText() const { return ToText(price); }
    bool IsSaleOver() const;
    bool IsOnSaleNow() const { return isOnSale && !IsSaleOver(); }
    float GetDiscount() const { return IsSaleOver() ? 0 : discount; }
    float GetDiscountedPrice() const;  // the current price
    bool IsOwned() const;              // whether the player has an item that can be owned only once
    bool IsAvailableForCatalog() const { return stores.empty() || IsAvailableForStore("Catalog"); }
    bool IsAvailableForStore(const std::string& p_store) const;
    void LoadData(const Table& p_entry);
    void EndAdvertising();  // resets what each update of the server sets anew
};

enum class PurchaseStatus { NONE = 0, WAIT = 1, SUCCESS = 2, FAIL = -1 };

class PurchaseData : public Record {
public:
    std::string referenceId;  // identifies the response of the server
    Shared<ItemShopData> item;
    int totalAmount = 0, totalCoin = 0;  // the player's totals after the purchase
    bool isGift = false;
    PurchaseStatus status = PurchaseStatus::NONE;
    std::string error;
    Callback<void(const Shared<PurchaseData>&, PurchaseStatus)> callback;

    const std::string& itemId() const { return item->id; }
    const ShopInfo& shopInfo() const { return item->shopInfo(); }
    float price() const { return item->price; }
};

// The coin shop. The server decides on every purchase and returns the new totals of the player, so the client never computes them.
class ShopManager {
public:
    using Items = std::vector<Shared<ItemShopData>>;
    using PurchaseProcess = Callback<void(const Shared<PurchaseData>&, PurchaseStatus)>;

    static constexpr float PATIENCE = 20;  // seconds until a purchase without a response fails

    static void Initialise();
    static void Clear();  // called when another player logs in

    // ---- Catalogue
    static Shared<ItemShopData> GetItemShop(const std::string& p_id);
    static Items GetFeaturedItems();
    static Items GetCatalogItems(ShopCategory p_category, ShopSubCategory p_subCategory);
    static Shared<ItemShopData> GetItemForLocation(const std::string& p_storeLocationId);
    static Shared<ItemShopData> GetItemForLocationOrDefault(const std::string& p_storeLocationId, const std::string& p_defaultItem);

    // ---- Buying, for the player or as a gift for a friend. Returns false if another purchase is running. The callback is called with WAIT, and then
    // with SUCCESS or FAIL. A purchase that has timed out may still be reported as a SUCCESS.
    static bool Purchase(const Shared<ItemShopData>& p_item, const std::string& p_friendUserName, const PurchaseProcess& p_callback);
    static const Shared<PurchaseData>& currentPurchase() { return current; }
    static Shared<PurchaseData> GetTrackingPurchase(const std::string& p_referenceId);  // until its response has arrived, even after a timeout

    // ---- Server responses
    static void OnLoadShopData(const Table& p_reply, const std::string& p_error);
    static void OnPurchaseItem(const Table& p_reply, const std::string& p_error);

    // ---- Events between the panels of the shop, to show or buy an item, and to choose the receiver of a gift
    static inline Signal<const Shared<ItemShopData>&, bool, const std::string&> EventSelectItem;
    static inline Signal<const Shared<ItemShopData>&> EventTriggerGiftItem;
    static void SelectItem(const Shared<ItemShopData>& p_item, bool p_isViewOnly, const std::string& p_friendUserName) {
        EventSelectItem(p_item, p_isViewOnly, p_friendUserName);
    }
    static void TriggerGiftItem(const Shared<ItemShopData>& p_item) { EventTriggerGiftItem(p_item); }

private:
    static void LoadItemShopData();
    static void UpdateOrCreateShopData(const Table& p_entry);
    static void RandomItemState();
    static void ProcessSuccessPurchase(PurchaseData& p_purchase, const Table& p_reply);
    static void TakeGift(const Table& p_reply);
    static void End(const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status, const std::string& p_error);

    static inline std::map<std::string, Shared<ItemShopData>> items;
    static inline std::map<std::string, Shared<PurchaseData>> trackedPurchases;
    static inline std::set<std::pair<std::string, std::string>> receivedGifts;  // senders and references
    static inline Shared<PurchaseData> current;
    static inline bool isInited = false;
};

}  // namespace game
