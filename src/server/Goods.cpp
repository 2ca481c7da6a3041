/*
 * Reads the game's item records into a catalogue and works out what an item costs at a given time.
 * ReadCatalogue fills the catalogue once, and Of looks up the unchanged item. ChangesAt lays the
 * offers of the shop window and the server's own shop over it, and FindOffer applies the result to
 * a purchase or refuses it.
 */
#include "server/Goods.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "server/JsonFiles.h"
#include "server/Keys.h"

namespace server {

using Catalogue = std::map<std::string, Goods, std::less<>>;

// Returns whether items of a class are bought only once. A record can override this, as in the game.
static bool IsForGood(std::string_view p_class) {
    static const std::set<std::string_view> CLASSES{"CharacterVO",        "AccessoriesVO",        "HairVO",       "InstrumentVO", "WeaponVO",
                                                    "SkyDiveEquipmentVO", "BandGameInstrumentVO", "AvatarSkinVO", "PetSkinVO",    "ShipVO",
                                                    "CraftingRecipeVO",   "PaintMaterialVO"};
    return CLASSES.contains(p_class);
}

static Goods ReadGoods(const std::string& p_class, const Table& p_item) {
    // Without shopInfo the price is 0, so FindOffer refuses the item unless a change sets a price.
    const Table shop = p_item.Get("shopInfo", Table());
    return {.price = shop.Get("price", 0.f),
            .amount = shop.Get("amount", 1),
            .atStart = p_item.Get("defaultInventoryAmount", 0),
            .realm = p_item.Has("worldSize") ? p_item.Get<std::vector<int>>("worldSize").at(0) : 0,
            .isAvailable = shop.Get("isAvailable", true),
            .isNonConsumable = shop.Get("isNonConsumable", IsForGood(p_class)),
            .isUnlimited = p_item.Get("isUnlimitedAmount", false),
            .isEgg = p_class == "EggVO",
            .isPet = p_class == "PetVO",
            .hatchTime = p_item.Get("hatchTime", 0.f),
            .recipe = p_item.Has("fullItems") ? p_item : Table()};
}

static Catalogue ReadCatalogue() {
    Catalogue goods;
    ForEachRecordBelow("assets/Records/Data", [&goods](const std::string& p_id, const Table& p_record) {
        // The first entry of a record has the class as its key and the fields as its value, so a
        // record must not be empty.
        const auto& [itemClass, fields] = *p_record.begin();
        const Table& item = fields.As<Table>();
        if (!item.Get("isNotAvailable", false)) goods[p_id] = ReadGoods(itemClass, item);
    });
    return goods;
}

const Catalogue& Goods::All() {
    // Read on the first call and kept until the program ends, so references to its items stay
    // valid.
    static const Catalogue goods = ReadCatalogue();
    return goods;
}

const Goods& Goods::Of(const std::string& p_item) {
    static const Goods unknown;
    const auto found = All().find(p_item);
    return found == All().end() ? unknown : found->second;
}

Table Goods::ChangesAt(const Zone& p_zone, const std::string& p_item, std::int64_t p_time) {
    Table changes = p_zone.shopWindow.ListOffers(p_time).Get(p_item, Table());
    const Table own = p_zone.shop.Get(p_item, Table());
    // The server's own values win over those of the shop window, key by key.
    for (const auto& [key, value] : own) changes[key] = value;
    if (changes.Has(Key::PRICE)) changes[Key::PRICE] = std::ceil(changes.Get<double>(Key::PRICE));
    const double price = changes.Get<double>(Key::PRICE, Of(p_item).price), discount = changes.Get<double>(Key::DISCOUNT, 0);
    if (price <= 0 || discount <= 0) return changes;
    // Rounding to hundredths first keeps a tiny error from costing a whole coin: 100 with 0.7 off
    // can come out just above 30, which would become 31. A real fraction still rounds up: 15 with
    // 0.1 off is 13.5, so 14, and the discount becomes 1 - 14 / 15.
    const double reduced = std::ceil(std::nearbyint(price * (1 - discount) * 100) / 100);
    changes[Key::DISCOUNT] = 1 - reduced / price;
    if (reduced == price) changes[Key::SALE] = false;  // nothing is left of the discount, and its badge would say "-0%"
    return changes;
}

// A player who opened an offer just before its end can still buy it at that price.
static constexpr std::int64_t GRACE = 5 * 60'000;  // milliseconds

static float DiscountAt(const Table& p_changes, std::int64_t p_now) {
    const bool isOver = p_changes.Has(Key::END_TIMER) && p_changes.Get<std::int64_t>(Key::END_TIMER) + GRACE < p_now;
    return isOver ? 0 : p_changes.Get(Key::DISCOUNT, 0.f);
}

Goods Goods::FindOffer(const Call& p_call, const std::string& p_item) {
    Goods goods = Of(p_item);
    const std::int64_t now = Now();
    const Table changes = ChangesAt(p_call.zone, p_item, now);
    // The offers of five minutes ago count too, since the current ones may no longer contain the
    // discount. If 30% off 100 ended three minutes ago, the player still pays 70. Price and amount
    // are the current ones.
    const float discount = std::max(DiscountAt(changes, now), DiscountAt(ChangesAt(p_call.zone, p_item, now - GRACE), now));
    const float fullPrice = changes.Get(Key::PRICE, goods.price);
    goods.price = std::nearbyint(std::max(0.f, fullPrice * (1 - discount)));  // ChangesAt has made it whole but for rounding errors
    goods.amount = changes.Get(Key::REWARD, goods.amount);
    goods.isNonConsumable = changes.Get(Key::NON_CONSUMABLE, goods.isNonConsumable);
    // Tests the full price, so an item with a discount of 100% is free but still for sale. An
    // offer for an id outside the catalogue is refused.
    const bool isForSale = All().contains(p_item) && changes.Get(Key::PURCHASABLE, goods.isAvailable) && fullPrice > 0;
    return isForSale ? goods : throw Refusal(SFSErrorCode::ITEM_INVALID);
}

}  // namespace server
