/*
 * Books a list of rewards on a profile and tells the player about them. Payout first takes each
 * reward in turn, adding items, coins and counters at once but only summing up experience. Finish
 * then settles the coin total and the experience and writes the profile. The messages collected on
 * the way are sent last, in the order in which they were added, if the player is online.
 */
#include "server/Rewards.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "server/Goods.h"
#include "server/Keys.h"
#include "server/Pets.h"

namespace server {

Reward Reward::FromTable(const Table& p_table) {
    return {p_table.Get<Type>(Key::TYPE), p_table.Get<double>(Key::AMOUNT), p_table.Get<std::string>(Key::ITEM_ID)};
}

Table Reward::ToTable() const {
    Table table{{Key::TYPE, type}, {Key::AMOUNT, amount}};
    if (!id.empty()) table[Key::ITEM_ID] = id;
    return table;
}

namespace {

// Adds rewards to a profile, and collects the parts of the response to the client.
struct Payout {
    Profile& profile;
    const CoinUpdate coinUpdate;
    Value::List listed;
    std::vector<std::pair<std::string_view, Table>> pushes;
    std::optional<double> exp;
    bool isTotalDue = false;

    void Book(const Reward& p_reward) {
        // Converting a double beyond the range of int is undefined, hence the limits. Fractions
        // are cut off, so 2.9 coins become 2; experience and counters keep theirs.
        const int whole = static_cast<int>(std::clamp(p_reward.amount, -2e9, 2e9));
        switch (p_reward.type) {
            case Reward::Type::ITEM:
                if (Goods::Of(p_reward.id).isEgg) AddEggs(p_reward.id, whole);
                else profile.AddItem(p_reward.id, whole);
                return listed.push_back(p_reward.ToTable());
            case Reward::Type::COIN:
                profile.AddCoins(whole);
                isTotalDue = coinUpdate == CoinUpdate::PUSH_TOTAL;
                if (!isTotalDue) listed.push_back(p_reward.ToTable());
                return;
            // Several experience rewards become one sum, so the levels are worked out once and one
            // update is sent. An empty value means that there was none.
            case Reward::Type::EXP: exp = exp.value_or(0) + p_reward.amount; return;
            case Reward::Type::BADGE: return Count("Badge|" + p_reward.id, p_reward.amount);
            case Reward::Type::UNLOCK: return Count("Unlock|" + p_reward.id, p_reward.amount);
            case Reward::Type::TRACK: return Count(p_reward.id, p_reward.amount);
        }
        // Reached when the type is a number outside the enum. Finish has not written the profile
        // at this point.
        throw Refusal(SFSErrorCode::INVALID_DATA);
    }

    void Count(const std::string& p_key, double p_amount) {
        pushes.emplace_back(SFSCommand::PROCESS_TRACK_DATA, Table{{Key::DATA, profile.AddToCounter(p_key, p_amount)}});
    }

    void AddEggs(const std::string& p_item, int p_count) {
        for (int i = 0; i < p_count; ++i) {
            // Each egg is an item with its own id, so each needs its own message. A count of zero
            // or less adds none.
            const UniqueItem& egg = AddEgg(profile, p_item);
            pushes.emplace_back(SFSCommand::PET_COLLECT_EGG,
                                Table{{Key::OWNER, profile.player}, {Key::UNIQUE_ID, egg.instanceId}, {Key::ITEM, egg.ToTable()}});
        }
    }

    // Adds experience. Each new level pays coins, which the client adds when it shows them, so an earlier total must not include them.
    void AddExp(double p_exp) {
        constexpr int COINS_PER_LEVEL = 10;
        const int before = profile.gameData.Get<int>(Key::LEVEL);
        Table update = profile.AddExp(p_exp);
        int coins = 0;
        // Every level passed pays: going from 3 to 5 gives 40 + 50 = 90 coins. An update without a
        // level falls back to the old one and pays nothing.
        for (int level = before + 1; level <= update.Get(Key::LEVEL, before); ++level) coins += COINS_PER_LEVEL * level;
        profile.AddCoins(coins);
        if (coins > 0) update[Key::REWARD] = Value::List{Reward::Coins(coins).ToTable()};
        pushes.emplace_back(SFSCommand::PLAYER_UPDATE_EXP, update);
    }

    void Finish(const Call& p_call) {
        // Must precede AddExp. With 100 coins and a level reward of 50, the client is told 100 and
        // adds 50; a total taken afterwards would make it show 200.
        if (isTotalDue) pushes.emplace_back(SFSCommand::PLAYER_UPDATE_COIN, Table{{Key::COIN, profile.coins()}});
        // Events multiply only gains; a loss of experience stays as it is.
        if (exp) AddExp(*exp > 0 ? *exp * p_call.zone.events.GetExpMultiplier(p_call.storage) : *exp);
        profile.Write();
    }
};

}  // namespace

Value::List GiveRewards(const Call& p_call, Profile& p_profile, const std::vector<Reward>& p_rewards, CoinUpdate p_coins) {
    Payout payout{.profile = p_profile, .coinUpdate = p_coins};
    for (const Reward& reward : p_rewards) payout.Book(reward);
    payout.Finish(p_call);
    if (Player* player = p_call.zone.FindPlayer(p_profile.player))
        for (const auto& [command, params] : payout.pushes) player->Answer(command, params);
    return payout.listed;
}

}  // namespace server
