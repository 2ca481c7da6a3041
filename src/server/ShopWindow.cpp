/*
 * Builds a table of changes by item id from settings read as JSON. Load replaces these settings;
 * without it, the result is empty. ListOffers derives the deals from the time it is given, so no
 * timer has to change them.
 */
#include "server/ShopWindow.h"

#include <vector>

#include "engine/data/JsonFile.h"
#include "server/Keys.h"

namespace server {

void ShopWindow::Load(const std::string& p_file) {
    if (!p_file.empty()) settings = ReadJson<Table>(p_file);
}

Table ShopWindow::ListOffers(std::int64_t p_now) const {
    constexpr std::int64_t DAY = 86'400'000;
    Table offers;
    const auto mark = [&](const Value::List& p_items, const Table& p_changes) {
        for (const Value& item : p_items) {
            // An item in several lists keeps the marks of each: a new item among today's deals has
            // both IS_NEW and SALE.
            Table changes = offers.Get(item.As<std::string>(), Table());
            for (const auto& [key, value] : p_changes) changes[key] = value;
            offers[item.As<std::string>()] = changes;
        }
    };
    mark(settings.Get("featured", Value::List()), {{Key::IS_FEATURED, true}});
    mark(settings.Get("new", Value::List()), {{Key::IS_NEW, true}});
    const auto deals = settings.Get("deals", Value::List());
    if (deals.empty()) return offers;
    // Milliseconds become whole days. With 3 deals, day 20000 picks index 20000 % 3 = 2, and day
    // 20001 starts again at 0.
    const std::int64_t day = p_now / DAY;
    mark(deals[static_cast<std::size_t>(day) % deals.size()].As<Value::List>(), {{Key::IS_FEATURED, true},
                                                                                 {Key::SALE, true},
                                                                                 {Key::DISCOUNT, settings.Get<float>("discount")},
                                                                                 {Key::START_TIMER, day * DAY},
                                                                                 {Key::END_TIMER, (day + 1) * DAY}});
    return offers;
}

}  // namespace server
