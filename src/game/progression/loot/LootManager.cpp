/*
 * Sends the requests for loot and the daily reward, and handles both replies. Loot rewards pass
 * through PendingRewards to the listeners of the event, daily rewards to
 * NotificationDialogManager. The nextDailyReward field of the player data links CheckDailyReward
 * with its answer: the request sets a time for a retry, the answer the next due time.
 */
#include "game/progression/loot/LootManager.h"

#include "engine/object/Clock.h"
#include "engine/resources/Templates.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/PendingRewards.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/loot/LootTriggers.h"
#include "game/progression/notifications/NotificationDialogManager.h"

namespace game {

void LootManager::LootRandomInArea(const std::string& p_areaId) { SFSManager::handlerUser().SendExtCheckRandomLooting(p_areaId); }

void LootManager::SetLootAtLocation(const Vector3& p_position, const std::string& p_uniqueId) {
    const auto drop = Templates::Instantiate<LootWorldTrigger>("ItemsPrefab/Loot/LootWorldTrigger");
    if (!drop) return;
    drop->object().SetPosition(p_position);
    // The trigger ignores contacts while its ID is empty, so the loot can be claimed only from
    // here on.
    drop->uniqueId = p_uniqueId;
}

void LootManager::TriggerLooting(const Callback<void()>& p_onSent, const std::string& p_uniqueId) {
    SFSManager::handlerUser().SendExtCheckMonsterLooting(p_uniqueId);
    // Runs right after sending and does not wait for the reply.
    if (p_onSent) p_onSent();
}

void LootManager::TestCallLoot(const std::string& p_uniqueId) {
    DbLog::LogError("TestCallLoot");
    SetLootAtLocation({25, 20.1f, -63}, p_uniqueId);
}

// Handles rewards of loot. If no realm is listening any more, they are credited without being shown.
void LootManager::OnGetLootingItem(const Table& p_reply, const std::string& p_error) {
    const auto rewards = p_error.empty() ? RewardItemDAO::Generate(p_reply.Find(Key::REWARD)) : PendingRewards::Rewards();
    if (rewards.empty()) return;
    PendingRewards::Add(rewards);
    // A listener credits the rewards itself, so crediting them here as well would count them
    // twice.
    if (!EventManager::HasListener(EVENT_GET_LOOTING_REWARD))
        for (const Shared<RewardItemDAO>& reward : rewards) PlayerManager::CollectRewardItem(reward);
    EventManager::DispatchEvent(EVENT_GET_LOOTING_REWARD, rewards, p_reply.Get<std::string>(Key::TYPE), p_reply);
    NarrativeManager::Instance().CheckAndShowFirstLoot();
}

// ---- The daily reward

void LootManager::CheckDailyReward() {
    constexpr float SECONDS_FOR_ANSWER = 30;
    double& next = PlayerManager::playerData()->nextDailyReward;
    if (Clock::realTime() < next) return;
    // Moved before sending, so that calls in the next frames do not send again. If no answer
    // comes, the next request goes out after 30 seconds.
    next = Clock::realTime() + SECONDS_FOR_ANSWER;
    SFSManager::handlerUser().SendExtDailyReward();
}

void LootManager::OnGetDailyReward(const Table& p_reply, const std::string& p_error) {
    constexpr float DAY = 86'400;
    if (!p_error.empty() || !p_reply.Has(Key::STATUS) || !p_reply.Has(Key::REWARD)) return;
    const bool isGranted = p_reply.Get<int>(Key::STATUS) != 0;
    double& next = PlayerManager::playerData()->nextDailyReward;
    // A time from the server replaces the retry time. Without one, a granted reward adds a day to
    // it: a request at 1,000 set 1,030, so the next is due at 87,430. A refusal without a time
    // leaves the retry in place.
    if (p_reply.Has(Key::TIME)) next = SFSManager::ToLocalTime(p_reply.Get<std::int64_t>(Key::TIME));
    else if (isGranted) next += DAY;
    if (isGranted) NotificationDialogManager::AddDailyRewards(RewardItemDAO::Generate(p_reply.Find(Key::REWARD)));
}

}  // namespace game
