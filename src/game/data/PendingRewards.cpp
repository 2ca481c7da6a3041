/*
 * Keeps a list of rewards with a flag each, so that Claim, which PlayerManager::CollectRewardItem
 * asks first, lets a listed reward be credited once.
 */
#include "game/data/PendingRewards.h"

#include <utility>

#include "game/data/PlayerManager.h"

namespace game {

void PendingRewards::Add(const Rewards& p_rewards) {
    std::erase_if(entries, [](const Entry& p_entry) { return p_entry.reward.expired(); });
    for (const Shared<RewardItemDAO>& reward : p_rewards) entries.push_back({reward, false});
}

bool PendingRewards::Claim(const Shared<RewardItemDAO>& p_reward) {
    for (Entry& entry : entries)
        if (entry.reward.lock() == p_reward) return !std::exchange(entry.isCredited, true);
    // A reward that is not listed here may be credited.
    return true;
}

void PendingRewards::CreditAll() {
    // The loop runs over a copy, since crediting raises events whose listeners may call Add and
    // reallocate entries.
    for (const Entry& entry : std::vector(entries)) PlayerManager::CollectRewardItem(entry.reward.lock());
}

void PendingRewards::Cancel() {
    for (Entry& entry : entries) entry.isCredited = true;
}

}  // namespace game
