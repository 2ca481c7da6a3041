#include "server/Goods.h"

#include <cmath>
#include <filesystem>
#include <set>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace server {

using Catalogue = std::map<std::string, Goods, std::less<>>;

// Unless a record says otherwise, it goes by its class, as in the game.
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

Goods Goods::FindOffer(const Call& p_call, const std::string& p_item) {
    Goods goods = Of(p_item);
    const Table changes = p_call.zone.shop.Get(p_item, Table());
    const float price = changes.Get("p", goods.price) * (1 - changes.Get("dc", 0.f));
    goods.price = std::nearbyint(price * 100) / 100;  // as the shop shows it
    goods.amount = changes.Get("rw", goods.amount);
    goods.isNonConsumable = changes.Get("nc", goods.isNonConsumable);
    const bool isForSale = All().contains(p_item) && changes.Get("pc", goods.isAvailable) && goods.price > 0;
    return isForSale ? goods : throw Refusal(SFSErrorCode::ITEM_INVALID);
}

}  // namespace server
