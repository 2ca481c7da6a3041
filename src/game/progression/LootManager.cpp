/*
 * Requests the daily reward when it is due and handles the reply. Both steps share
 * nextDailyReward, which the reply moves to the server's next time.
 */
#include "game/progression/LootManager.h"

#include "engine/object/Clock.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"

namespace game {

void LootManager::CheckDailyReward() {
    constexpr float SECONDS_FOR_ANSWER = 30;
    float& next = PlayerManager::playerData()->nextDailyReward;
    if (Clock::realTime() < next) return;
    // Set before sending, so that calls in the next frames return early and an unanswered request
    // is repeated after 30 seconds.
    next = Clock::realTime() + SECONDS_FOR_ANSWER;
    SFSManager::handlerUser().SendExtDailyReward();
}

void LootManager::OnGetDailyReward(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty() || !p_reply.Has("status")) return;
    if (p_reply.Has("tm")) PlayerManager::playerData()->nextDailyReward = SFSManager::ToLocalTime(p_reply.Get<std::int64_t>("tm"));
    if (p_reply.Get<int>("status") != 0) NotificationDialogManager::AddDailyRewards(RewardItemDAO::Generate(p_reply.Find("rw")));
}

}  // namespace game
