#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "server/Rewards.h"

namespace server {

// What the server knows of a minigame, from the game's own MinigameVO records.
struct Minigame {
    std::string id;
    bool isShiftPaid = false;  // its coins come with "game.rewardPlayTime"
    std::string roomGroup;     // of all rooms in which it is played

    static const Minigame* Find(std::string_view p_id);

    std::vector<Reward> RewardsFor(double p_seconds) const;
};

// Ends the minigame that the player has begun, if any, and pays for the time that it has really lasted, or for less if the client says so.
// Some games never report their end, so entering a realm does this too.
void SettleMinigame(const Call& p_call, double p_reportedSeconds = std::numeric_limits<double>::infinity());

}  // namespace server
