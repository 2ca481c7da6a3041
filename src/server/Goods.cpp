#include "server/Goods.h"

#include <cmath>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace server {

using Catalogue = std::map<std::string, Goods, std::less<>>;

static void ReadFile(const std::string& p_file, Catalogue& p_goods) {
    InFile(p_file, [&] {
        for (const auto& [id, record] : ParseJson(Files::Read(p_file)).As<Table>()) {
            const Table& item = record.As<Table>().begin()->second.As<Table>();
            const Table shop = item.Get("shopInfo", Table());
            if (!item.Get("isNotAvailable", false))
                p_goods[id] = {.price = shop.Get("isAvailable", true) ? shop.Get("price", 0.f) : 0,
                               .amount = shop.Get("amount", 1),
                               .atStart = item.Get("defaultInventoryAmount", 0),
                               .realm = item.Has("worldSize") ? item.Get<std::vector<int>>("worldSize").at(0) : 0,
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

Goods Goods::FindOffer(const Call& p_call, const std::string& p_item) {
    const auto found = All().find(p_item);
    if (found == All().end()) throw Refusal(SFSErrorCode::ITEM_INVALID);
    Goods goods = found->second;
    const Table changes = p_call.zone.shop.Get(p_item, Table());
    const float price = changes.Get("p", goods.price) * (1 - changes.Get("dc", 0.f));
    goods.price = changes.Get("pc", true) ? std::nearbyint(price * 100) / 100 : 0;  // as the shop shows it
    goods.amount = changes.Get("rw", goods.amount);
    return goods.price > 0 ? goods : throw Refusal(SFSErrorCode::ITEM_INVALID);
}

}  // namespace server
