#pragma once

#include <string>

#include "engine/data/Table.h"
#include "game/Engine.h"

namespace game {

// What the server gives to those who come back or look around.
class LootManager {
public:
    static void CheckDailyReward();  // asks for it when it is time; good to call in every frame
    static void OnGetDailyReward(const Table& p_reply, const std::string& p_error);
};

}  // namespace game
