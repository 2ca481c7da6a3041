#pragma once

#include <string>
#include <vector>

#include "server/Command.h"
#include "server/Profile.h"

namespace server {

// Something that a player receives, such as an item, coins or experience.
struct Reward {
    enum class Type { ITEM, COIN, BADGE, EXP, UNLOCK, TRACK };

    Type type = Type::ITEM;
    double amount = 1;
    std::string id;  // the id of the item, badge or unlock, or the full key of the counter

    static Reward Item(const std::string& p_id, int p_amount = 1) { return {Type::ITEM, static_cast<double>(p_amount), p_id}; }
    static Reward Coins(int p_amount) { return {Type::COIN, static_cast<double>(p_amount), ""}; }
    static Reward Exp(double p_amount) { return {Type::EXP, p_amount, ""}; }
    static Reward Counter(const std::string& p_key, double p_amount = 1) { return {Type::TRACK, p_amount, p_key}; }

    // The wire format: TYPE, AMOUNT and ITEM_ID
    static Reward FromTable(const Table& p_table);
    Table ToTable() const;
};

// How the client is told about new coins. It adds the coins of a REWARD list when it shows them, while "player.updateCoin" sets the total, so only
// one of them may be sent.
enum class CoinUpdate { IN_LIST, PUSH_TOTAL };

// Gives rewards of any type and writes the profile. If the player is online, they are sent their new eggs ("pet.collectEgg"), counters ("wp.trdt")
// and finally experience ("player.updateExp"), which timed events multiply, and which can bring level rewards. Returns the REWARD list of the rewards
// that the client shows, and adds itself unless they are eggs: items and coins.
Value::List GiveRewards(const Call& p_call, Profile& p_profile, const std::vector<Reward>& p_rewards, CoinUpdate p_coins = CoinUpdate::IN_LIST);

}  // namespace server
