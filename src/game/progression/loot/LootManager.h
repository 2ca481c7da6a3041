#pragma once

#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "engine/maths/Vector.h"
#include "engine/object/Callback.h"
#include "game/Engine.h"

namespace game {

// Asks the server for loot and for the daily reward, and passes on what it grants.
class LootManager {
public:
    // The rewards, which the listener shows and credits; their source, "area" or "monster"; the whole response.
    static constexpr std::string_view EVENT_GET_LOOTING_REWARD = "Player.GetLootingReward";

    static void LootRandomInArea(const std::string& p_areaId);
    static void SetLootAtLocation(const Vector3& p_position, const std::string& p_uniqueId);  // a defeated enemy's drop
    static void TriggerLooting(const Callback<void()>& p_onSent, const std::string& p_uniqueId);
    static void TestCallLoot(const std::string& p_uniqueId);
    static void OnGetLootingItem(const Table& p_reply, const std::string& p_error);

    static void CheckDailyReward();  // asks for it when it is due; cheap enough for every frame
    static void OnGetDailyReward(const Table& p_reply, const std::string& p_error);
};

}  // namespace game
