#pragma once

#include <memory>
#include <vector>

#include "game/data/RewardItemDAO.h"

namespace game {

// The rewards that the server has credited but the player has not seen yet. Showing a reward adds it to the local coins or inventory, but some
// responses set totals that already include it. This class ensures that each reward is counted exactly once.
class PendingRewards {
public:
    using Rewards = std::vector<Shared<RewardItemDAO>>;

    static void Add(const Rewards& p_rewards);
    static bool Claim(const Shared<RewardItemDAO>& p_reward);  // false if it has been credited already
    static void CreditAll();                                   // called before a total is applied
    static void Cancel();                                      // called at a login, since the player data include the rewards

private:
    struct Entry {
        std::weak_ptr<RewardItemDAO> reward;
        bool isCredited = false;
    };

    static inline std::vector<Entry> entries;
};

}  // namespace game
