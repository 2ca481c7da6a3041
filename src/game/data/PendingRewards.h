#pragma once

#include <memory>
#include <vector>

#include "game/data/RewardItemDAO.h"

namespace game {

// The rewards that the server has booked but the player has not been shown yet. Showing one adds it to the local coins or inventory, while
// some responses set totals that already include it; this ledger sees to it that each reward counts exactly once.
class PendingRewards {
public:
    using Rewards = std::vector<Shared<RewardItemDAO>>;

    static void Add(const Rewards& p_rewards);
    static bool Claim(const Shared<RewardItemDAO>& p_reward);  // false if it has been credited already
    static void CreditAll();                                   // before a total is applied
    static void Cancel();                                      // at a login, whose player data include them

private:
    struct Entry {
        std::weak_ptr<RewardItemDAO> reward;
        bool isCredited = false;
    };

    static inline std::vector<Entry> entries;
};

}  // namespace game
