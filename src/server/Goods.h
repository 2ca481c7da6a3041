#pragma once

#include <map>
#include <string>

#include "server/Command.h"

namespace server {

// The server's view of an item in the catalogue: price, starting amount, recipe. The server is authoritative, and reads the game's own
// asset records for it.
struct Goods {
    float price = 0;                    // in coins; 0 is not for sale
    int amount = 1;                     // for that price
    int atStart = 0;                    // what a new player has of it
    int realm = 0;                      // how far the realm reaches that can be made of it; 0 for anything else
    bool isAvailable = true;            // in the shop
    bool isNonConsumable = false;       // nobody needs a second one
    bool isUnlimited = false;           // whoever has it never runs out of it
    bool isEgg = false, isPet = false;  // each one is a UniqueItem
    float hatchTime = 0;                // of an egg, in seconds
    Table recipe;                       // what it tells to make out of what; empty for anything else

    static const std::map<std::string, Goods, std::less<>>& All();  // by the ids of the items
    static const Goods& Of(const std::string& p_item);              // nothing of all that for an item that the catalogue lacks

    // What the shop's window and the server's own file change about an item.
    static Table ChangesAt(const Zone& p_zone, const std::string& p_item, std::int64_t p_time);

    // With these changes. Refuses the command when it is not for sale.
    static Goods FindOffer(const Call& p_call, const std::string& p_item);
};

// The answer to a deal: it names the deal by its reference "ri" and its item "i", also when that is refused.
template <class Deal> Table AnswerDeal(const Call& p_call, Deal p_deal) {
    Table answer{{"ri", p_call.params.Get<std::string>("ri")}, {"i", p_call.params.Get<std::string>("i")}};
    try {
        p_deal(answer);
    } catch (const Refusal& refusal) {  // nothing has been written yet
        answer["error"] = refusal.what();
    }
    return answer;
}

}  // namespace server
