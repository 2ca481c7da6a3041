#pragma once

#include <string>
#include <vector>

#include "server/Command.h"
#include "server/Profile.h"

namespace server {

// Something that a player earns, finds, buys or is given.
struct Reward {
    enum class Type { ITEM, COIN, BADGE, EXP, UNLOCK, TRACK };

    Type type = Type::ITEM;
    double amount = 1;
    std::string id;  // of the item, badge or unlock, or the full key of the counter

    static Reward Item(const std::string& p_id, int p_amount = 1) { return {Type::ITEM, static_cast<double>(p_amount), p_id}; }
    static Reward Coins(int p_amount) { return {Type::COIN, static_cast<double>(p_amount), ""}; }
    static Reward Exp(double p_amount) { return {Type::EXP, p_amount, ""}; }
    static Reward Counter(const std::string& p_key, double p_amount = 1) { return {Type::TRACK, p_amount, p_key}; }

    // On the wire: {"ty", "a", "i"}
    static Reward FromTable(const Table& p_table);
    Table ToTable() const;
};

// How the client learns of coins. It adds those of an "rw" list as it shows them, while "player.updateCoin" sets its total: never both.
enum class CoinUpdate { IN_LIST, PUSH_TOTAL };

// Gives rewards of any type and saves the profile. A player who is online is sent their new eggs ("pet.collectEgg"), counters ("wp.trdt")
// and, last, experience ("player.updateExp"), which timed events multiply and new levels reward. Returns the "rw" list of what the client adds by
// itself: stacks of items, and coins.
Value::List GiveRewards(const Call& p_call, Profile& p_profile, const std::vector<Reward>& p_rewards, CoinUpdate p_coins = CoinUpdate::IN_LIST);

}  // namespace server
