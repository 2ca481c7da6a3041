#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Table.h"

namespace server {

using namespace engine;

// The offers of the shop: featured and new items, and deals that change every day at midnight (UTC).
class ShopWindow {
public:
    void Load(const std::string& p_file);  // assets/Shop.json; empty: no offers

    // Returns the offers by item id, in the format of the server's own file Shop.json.
    Table ListOffers(std::int64_t p_now) const;

private:
    Table settings;
};

}  // namespace server
