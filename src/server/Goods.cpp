#include "server/Goods.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace server {

using Catalogue = std::map<std::string, Goods, std::less<>>;

// Returns whether items of a class are bought only once. A record can override this, as in the game.
static bool IsForGood(std::string_view p_class) {
    static const std::set<std::string_view> CLASSES{"CharacterVO",        "AccessoriesVO",        "HairVO",       "InstrumentVO", "WeaponVO",
                                                    "SkyDiveEquipmentVO", "BandGameInstrumentVO", "AvatarSkinVO", "PetSkinVO",    "ShipVO",
                                                    "CraftingRecipeVO",   "PaintMaterialVO"};
    return CLASSES.contains(p_class);
}

static void ReadFile(const std::string& p_file, Catalogue& p_goods) {
    InFile(p_file, [&] {
        const Value records = ParseJson(Files::Read(p_file));
        for (const auto& [id, record] : records.As<Table>()) {
            const auto& [kind, fields] = *record.As<Table>().begin();
            const Table& item = fields.As<Table>();
            const Table shop = item.Get("shopInfo", Table());
            if (!item.Get("isNotAvailable", false))
                p_goods[id] = {.price = shop.Get("price", 0.f),
                               .amount = shop.Get("amount", 1),
                               .atStart = item.Get("defaultInventoryAmount", 0),
                               .realm = item.Has("worldSize") ? item.Get<std::vector<int>>("worldSize").at(0) : 0,
                               .isAvailable = shop.Get("isAvailable", true),
                               .isNonConsumable = shop.Get("isNonConsumable", IsForGood(kind)),
                               .isUnlimited = item.Get("isUnlimitedAmount", false),
                               .isEgg = kind == "EggVO",
                               .isPet = kind == "PetVO",
                               .hatchTime = item.Get("hatchTime", 0.f),
                               .recipe = item.Has("fullItems") ? item : Table()};
        }
    });
}

const Catalogue& Goods::All() {
    static const Catalogue goods = [] {
        Catalogue read;
        std::error_code isMissing;
        for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/Records/Data", isMissing))
            if (entry.path().extension() == ".json") ReadFile(entry.path(), read);
        return read;
    }();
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
    for (const auto& [key, value] : own) changes[key] = value;
    return changes;
}

// A player who opened an offer just before its end can still buy it at that price.
static constexpr std::int64_t GRACE = 5 * 60'000;  // milliseconds

static float DiscountAt(const Table& p_changes, std::int64_t p_now) {
    const bool isOver = p_changes.Has("et") && p_changes.Get<std::int64_t>("et") + GRACE < p_now;
    return isOver ? 0 : p_changes.Get("dc", 0.f);
}

Goods Goods::FindOffer(const Call& p_call, const std::string& p_item) {
    Goods goods = Of(p_item);
    const std::int64_t now = Now();
    const Table changes = ChangesAt(p_call.zone, p_item, now);
    const float discount = std::max(DiscountAt(changes, now), DiscountAt(ChangesAt(p_call.zone, p_item, now - GRACE), now));
    const float price = changes.Get("p", goods.price) * (1 - discount);
    goods.price = std::nearbyint(price * 100) / 100;  // rounded like in the shop
    goods.amount = changes.Get("rw", goods.amount);
    goods.isNonConsumable = changes.Get("nc", goods.isNonConsumable);
    const bool isForSale = All().contains(p_item) && changes.Get("pc", goods.isAvailable) && goods.price > 0;
    return isForSale ? goods : throw Refusal(SFSErrorCode::ITEM_INVALID);
}

}  // namespace server
