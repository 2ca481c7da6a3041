#pragma once

#include <map>
#include <string>

#include "server/Command.h"
#include "server/Keys.h"

namespace server {

// The server's view of an item in the catalogue: price, starting amount, recipe. The server is authoritative, and reads the game's own
// asset records for it.
struct Goods {
    float price = 0;                    // in coins; 0: not for sale
    int amount = 1;                     // the amount for that price
    int atStart = 0;                    // the amount that new players have
    int realm = 0;                      // the size of the realm that can be created with it; 0 for other items
    bool isAvailable = true;            // in the shop
    bool isNonConsumable = false;       // owned at most once
    bool isUnlimited = false;           // using it does not reduce the amount
    bool isEgg = false, isPet = false;  // each one is a UniqueItem
    float hatchTime = 0;                // the time to hatch an egg, in seconds
    Table recipe;                       // the record of a crafting recipe; empty for other items

    static const std::map<std::string, Goods, std::less<>>& All();  // by item id
    static const Goods& Of(const std::string& p_item);              // default values for unknown items

    // The changes of an item by ShopWindow and the server's own Shop.json. They lead to a whole price, so that the displayed price is the one that is
    // paid.
    static Table ChangesAt(const Zone& p_zone, const std::string& p_item, std::int64_t p_time);

    // Returns the item with these changes. Refuses the command if it is not for sale.
    static Goods FindOffer(const Call& p_call, const std::string& p_item);
};

// Runs a deal and returns the response. It contains the REF_ID and the ITEM_ID of the deal, even if the deal is refused.
template <class Deal> Table AnswerDeal(const Call& p_call, Deal p_deal) {
    Table answer{{Key::REF_ID, p_call.params.Get<std::string>(Key::REF_ID)}, {Key::ITEM_ID, p_call.params.Get<std::string>(Key::ITEM_ID)}};
    try {
        p_deal(answer);
    } catch (const Refusal& refusal) {  // a deal is refused before anything is written
        answer[Key::ERROR] = refusal.what();
    }
    return answer;
}

}  // namespace server
