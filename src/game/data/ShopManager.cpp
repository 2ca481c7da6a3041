/*
 * Builds the offers of the coin shop from the item catalogue, merges the server's changes into
 * them and runs purchases. Initialise fills the offers once, and OnLoadShopData then updates, adds
 * or removes them. Purchase sends a request under a reference and tracks it, and OnPurchaseItem
 * finds it again by that reference, applies the totals and ends it. One purchase at a time is
 * current, but those that have timed out stay tracked, so a late success still counts.
 */
#include "game/data/ShopManager.h"

#include <cmath>
#include <utility>

#include "engine/data/Find.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "game/core/DbLog.h"
#include "game/data/ItemManager.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"

namespace game {

// ---- ItemShopData

ItemShopData::ItemShopData(const Shared<ItemVO>& p_item)
    : id(p_item->id),
      itemVO(p_item),
      name(shopInfo().name.empty() ? p_item->displayName : shopInfo().name),
      price(shopInfo().price),
      rewardItemAmount(shopInfo().amount),
      stores(shopInfo().stores),
      isNonConsumable(shopInfo().isNonConsumable) {}

// An end time of 0 means that the sale has no end.
bool ItemShopData::IsSaleOver() const { return saleEndTime != 0 && saleEndTime <= Clock::realTime(); }

// Rounds to whole cents: a price of 9.99 with a discount of 0.15 gives 8.4915, which becomes 8.49.
float ItemShopData::GetDiscountedPrice() const { return std::nearbyint(price * (1 - GetDiscount()) * 100) / 100; }

bool ItemShopData::IsOwned() const { return (isNonConsumable || itemVO->isUnlimitedAmount) && PlayerManager::inventory().HasItem(id, 1); }

bool ItemShopData::IsAvailableForStore(const std::string& p_store) const { return Contains(stores, p_store); }

// Most values that the entry lacks keep their current value, so an entry can name just what
// changes. The reward amount falls back to 1 instead.
void ItemShopData::LoadData(const Table& p_entry) {
    if (const auto& newName = p_entry.Get<std::string>(Key::NAME); !newName.empty()) name = newName;
    price = p_entry.Get(Key::PRICE, price);
    bonusAmount = p_entry.Get(Key::REWARD_COIN, bonusAmount);
    rewardItem = p_entry.Get(Key::REWARD_ITEM, rewardItem);
    rewardItemAmount = p_entry.Get(Key::REWARD, 1);
    discount = p_entry.Get(Key::DISCOUNT, discount);
    isNonConsumable = p_entry.Get(Key::NON_CONSUMABLE, isNonConsumable);
    isFeatured = p_entry.Get(Key::IS_FEATURED, isFeatured);
    isNew = p_entry.Get(Key::IS_NEW, isNew);
    isOnSale = p_entry.Get(Key::SALE, isOnSale);
    isCommingSoon = p_entry.Get(Key::COMING_SOON, isCommingSoon);
    // The times are converted only when the entry has them, since the stored ones are already in
    // local time.
    if (p_entry.Has(Key::START_TIMER)) saleStartTime = SFSManager::ToLocalTime(p_entry.Get<std::int64_t>(Key::START_TIMER));
    if (p_entry.Has(Key::END_TIMER)) saleEndTime = SFSManager::ToLocalTime(p_entry.Get<std::int64_t>(Key::END_TIMER));
    if (p_entry.Has(Key::STORES)) stores = p_entry.Get<std::vector<std::string>>(Key::STORES);
    storeLocationId = p_entry.Get(Key::LOCATION, storeLocationId);
}

void ItemShopData::EndAdvertising() {
    isFeatured = isNew = isOnSale = false;
    discount = saleStartTime = saleEndTime = 0;
}

// ---- Catalogue

void ShopManager::Initialise() {
    // Sets the flag and tests its old value in one step, so later calls do nothing.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE ShopManager =====");
    LoadItemShopData();
}

void ShopManager::LoadItemShopData() {
    for (const Shared<ItemVO>& item : ItemManager::items.all())
        if (item->shopInfo.isAvailable && item->shopInfo.price > 0) items.emplace(item->id, std::make_shared<ItemShopData>(item));
}

Shared<ItemShopData> ShopManager::GetItemShop(const std::string& p_id) { return FindAt(items, p_id); }

// Returns the matching items in the order of the catalogue, which keeps related items together.
template <class Condition> static ShopManager::Items Select(Condition p_condition) {
    ShopManager::Items found;
    // Goes through the catalogue rather than the map, which is sorted by id. Catalogue items
    // without an offer are skipped.
    for (const Shared<ItemVO>& item : ItemManager::items.all())
        if (const Shared<ItemShopData> offer = ShopManager::GetItemShop(item->id); offer && p_condition(*offer)) found.push_back(offer);
    return found;
}

ShopManager::Items ShopManager::GetFeaturedItems() {
    return Select([](const ItemShopData& p_item) { return p_item.isFeatured && p_item.IsAvailableForCatalog(); });
}

ShopManager::Items ShopManager::GetCatalogItems(ShopCategory p_category, ShopSubCategory p_subCategory) {
    return Select([&](const ItemShopData& p_item) {
        return p_item.shopInfo().category == p_category && p_item.shopInfo().subCategory == p_subCategory && p_item.IsAvailableForCatalog();
    });
}

Shared<ItemShopData> ShopManager::GetItemForLocation(const std::string& p_storeLocationId) {
    // Offers without a place have an empty storeLocationId, so an empty argument must be ruled out
    // or it would match them all.
    const Items found = Select([&](const ItemShopData& p_item) { return !p_storeLocationId.empty() && p_item.storeLocationId == p_storeLocationId; });
    return found.empty() ? nullptr : found.front();
}

Shared<ItemShopData> ShopManager::GetItemForLocationOrDefault(const std::string& p_storeLocationId, const std::string& p_defaultItem) {
    const Shared<ItemShopData> found = GetItemForLocation(p_storeLocationId);
    return found ? found : GetItemShop(p_defaultItem);
}

// ---- Shop data from the server

void ShopManager::OnLoadShopData(const Table& p_reply, const std::string& p_error) {
    const auto entries = p_reply.Get(Key::DATA, Value::List());
    // After an error or an empty reply the offers stay as they were, with their advertising.
    if (!p_error.empty() || entries.empty()) return;
    // Advertising is cleared on all offers before the entries are read, so an item that the server
    // no longer lists loses its sale and its flags.
    for (const auto& [id, item] : items) item->EndAdvertising();
    for (const Value& entry : entries) UpdateOrCreateShopData(entry.As<Table>());
    if (GetFeaturedItems().empty()) RandomItemState();
}

void ShopManager::UpdateOrCreateShopData(const Table& p_entry) {
    const Shared<ItemVO> item = ItemManager::GetItem(p_entry.Get<std::string>(Key::ID));
    if (!item || p_entry.Get(Key::TYPE, ShopItemType::Coins) != ShopItemType::Coins) return;
    // This is written to the catalogue item itself, so it still holds for later updates that do
    // not mention it.
    item->shopInfo.isAvailable = p_entry.Get(Key::PURCHASABLE, item->shopInfo.isAvailable);
    // The lookup inserts a null entry for a new item, which the next line fills. An offer that was
    // removed earlier can return this way.
    Shared<ItemShopData>& merged = items[item->id];
    if (!merged) merged = std::make_shared<ItemShopData>(item);
    merged->LoadData(p_entry);
    // Has to come last, because erasing the entry leaves the reference merged invalid. A running
    // purchase holds its own pointer to the offer and is not affected.
    if (!item->shopInfo.isAvailable || merged->price <= 0) items.erase(item->id);
}

// Features random items if the server has not named any.
void ShopManager::RandomItemState() {
    constexpr float HOUR = 3600;
    for (const auto& [id, item] : items) {
        // One roll decides all the flags: 0.05 gives featured and on sale, 0.2 featured and new,
        // 0.5 only featured, and 0.9 nothing.
        const float chance = Random::Part();
        if (chance <= 0.75f) item->isFeatured = true;
        if (chance > 0.1f && chance <= 0.35f) item->isNew = true;
        if (chance > 0.1f) continue;
        item->isOnSale = true;
        item->saleStartTime = Clock::realTime() - 1;
        item->saleEndTime = Clock::realTime() + Random::Float(5 * HOUR, 20 * HOUR);
    }
}

// ---- Buying

void ShopManager::Clear() {
    current = nullptr;
    // With the tracking gone, neither a late response nor the timer of an old purchase finds
    // anything to end, so its callback is not called again.
    trackedPurchases.clear();
    receivedGifts.clear();
}

bool ShopManager::Purchase(const Shared<ItemShopData>& p_item, const std::string& p_friendUserName, const PurchaseProcess& p_callback) {
    if (current || !p_item || p_item->id.empty() || p_item->price <= 0) return false;
    // Setting current before the request is sent makes further calls return false until End clears
    // it.
    const Shared<PurchaseData> purchase = current = std::make_shared<PurchaseData>();
    const std::string reference = Text(p_item->id, "_", Random::Int(1000, 1'000'000));
    purchase->referenceId = reference;
    purchase->item = p_item;
    purchase->status = PurchaseStatus::WAIT;
    purchase->isGift = !p_friendUserName.empty();
    // The response and the timer both find the purchase through this entry.
    trackedPurchases[reference] = purchase;
    purchase->callback = p_callback;
    SFSHandlerExtension& extension = SFSManager::handlerExtension();
    if (purchase->isGift) extension.SendPurchaseGiftItem(reference, p_item->id, p_friendUserName, 1);
    else extension.SendPurchaseItem(reference, p_item->id, 1);
    // The timer holds only the reference. If the response has come by then, the entry is gone and
    // nothing happens. Otherwise the purchase fails but stays tracked, so that a late success can
    // still be applied.
    SFSManager::sfserver->CallLater(PATIENCE, [reference] {
        if (const Shared<PurchaseData> unanswered = GetTrackingPurchase(reference)) End(unanswered, PurchaseStatus::FAIL, "ERROR");
    });
    if (p_callback) p_callback(purchase, PurchaseStatus::WAIT);
    return true;
}

Shared<PurchaseData> ShopManager::GetTrackingPurchase(const std::string& p_referenceId) { return FindAt(trackedPurchases, p_referenceId); }

// Handles the response to a purchase, even a late one. Each counts only once, since its totals would be out of date the second time.
void ShopManager::OnPurchaseItem(const Table& p_reply, const std::string& p_error) {
    const bool isDone = p_error.empty();
    // A gift from another player has no tracked purchase here, so it is handled before the lookup.
    if (isDone && p_reply.Get(Key::GIFT, false) && p_reply.Get(Key::STATUS, 0) == SFSStatus::IS_FROM_ANOTHER) return TakeGift(p_reply);
    const Shared<PurchaseData> purchase = GetTrackingPurchase(p_reply.Get<std::string>(Key::REF_ID));
    // The item is compared only on success. A success that names another item is ignored, and the
    // purchase stays tracked until the timer fails it.
    if (!purchase || (isDone && p_reply.Get<std::string>(Key::ITEM_ID) != purchase->itemId())) return;
    // Removed before the totals are applied, so a repeated response finds no purchase.
    trackedPurchases.erase(purchase->referenceId);
    // The totals are set before End, so the callback already sees the new inventory and coins.
    if (isDone) ProcessSuccessPurchase(*purchase, p_reply);
    End(purchase, isDone ? PurchaseStatus::SUCCESS : PurchaseStatus::FAIL, p_error);
}

void ShopManager::ProcessSuccessPurchase(PurchaseData& p_purchase, const Table& p_reply) {
    p_purchase.totalAmount = p_reply.Get(Key::AMOUNT, 0);
    p_purchase.totalCoin = p_reply.Get<int>(Key::COIN);
    // The amount is a total and not an increase: a player with 3 who buys 1 gets a reply of 4. A
    // gift leaves the buyer's own inventory alone.
    if (!p_purchase.isGift && p_purchase.totalAmount > 0) PlayerManager::inventory().SetTotal(p_purchase.itemId(), p_purchase.totalAmount);
    PlayerManager::ReloadCoin(p_purchase.totalCoin);
}

void ShopManager::TakeGift(const Table& p_reply) {
    const auto& item = p_reply.Get<std::string>(Key::ITEM_ID);
    const auto& sender = p_reply.Get<std::string>(Key::FRIEND);
    // The sender is part of the entry because references are made by the buyer's client, and two
    // senders could draw the same one. The insertion fails for a gift that has been seen before.
    const bool isNew = receivedGifts.emplace(sender, p_reply.Get<std::string>(Key::REF_ID)).second;
    if (!isNew || !ItemManager::HasItem(item)) return;
    if (p_reply.Get<int>(Key::AMOUNT) > 0)
        PlayerManager::inventory().SetTotal(item, p_reply.Get<int>(Key::AMOUNT));  // 0 for an egg, which is sent separately
    NotificationMessageManager::AddReceiveGiftNotification(item, sender, p_reply.Get(Key::NAME, sender), true);
}

// Ends a purchase. If it has timed out before, the player has been told of the failure, and only needs to know of a success.
void ShopManager::End(const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status, const std::string& p_error) {
    // Cleared before the callback runs, so the callback can start the next purchase. If a purchase
    // times out and its response comes later, current no longer matches: a failure is dropped,
    // while a success goes on to the callback and leaves any newer purchase current.
    if (current == p_purchase) current = nullptr;
    else if (p_status != PurchaseStatus::SUCCESS) return;
    p_purchase->status = p_status;
    p_purchase->error = p_error;
    if (p_purchase->callback) p_purchase->callback(p_purchase, p_status);
}

}  // namespace game
