#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"

namespace game {

// How one player did in a match.
struct MinigameResult {
    Shared<UserData> user;
    double score = 0;
    std::string scoreText;  // as it is shown
    int rank = 0;           // from 1 on; 0 is none
};

// Puts the highest score first and fills in the ranks. Equal scores share a rank and stay in slot order, so all clients list the same.
void RankByScore(std::vector<MinigameResult>& p_results);

std::string RankText(int p_rank);  // "1st", "2nd", "3rd", "4th" ...; empty below 1

}  // namespace game
