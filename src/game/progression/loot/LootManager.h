#pragma once

#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/maths/Vector.h"
#include "engine/object/Callback.h"
#include "game/Engine.h"
#include "game/core/EventId.h"

namespace game {

class RewardItemDAO;

// Requests loot and the daily reward from the server, and publishes the rewards.
class LootManager {
public:
    // The rewards, which the listener shows and credits; their source, "area" or "monster"; the whole response.
    static constexpr EventId<std::vector<Shared<RewardItemDAO>>, std::string, Table> EVENT_GET_LOOTING_REWARD{"Player.GetLootingReward"};

    static void LootRandomInArea(const std::string& p_areaId);
    static void SetLootAtLocation(const Vector3& p_position, const std::string& p_uniqueId);  // the loot of a defeated enemy
    static void TriggerLooting(const Callback<void()>& p_onSent, const std::string& p_uniqueId);
    static void TestCallLoot(const std::string& p_uniqueId);
    static void OnGetLootingItem(const Table& p_reply, const std::string& p_error);

    static void CheckDailyReward();  // requests the reward when it is due; can be called in every frame
    static void OnGetDailyReward(const Table& p_reply, const std::string& p_error);
};

}  // namespace game
