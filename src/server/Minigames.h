#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "server/Rewards.h"

namespace server {

// The data of a minigame that the server needs, from the game's MinigameVO records.
struct Minigame {
    std::string id;
    bool isShiftPaid = false;  // its coins are paid with "game.rewardPlayTime"
    std::string roomGroup;     // the group of the rooms in which it is played

    static const Minigame* Find(std::string_view p_id);

    std::vector<Reward> RewardsFor(double p_seconds) const;
};

// Ends the player's current minigame, if any, and pays for the time that it has lasted, or for the reported time if that is shorter. Some games never
// report their end, so this is also called when a player enters a realm.
void SettleMinigame(const Call& p_call, double p_reportedSeconds = std::numeric_limits<double>::infinity());

}  // namespace server
