#pragma once

#include <vector>

namespace game::dronerace {

struct RaceStanding {
    float progress = 0;   // metres along the route
    int rank = 0;         // so far, from 1 on
    int finishPlace = 0;  // the order in which they finished, from 1 on; 0 while they are racing
};

// Everybody's new rank, in the order of the list: whoever has finished keeps the order in which they did, and the others follow by their progress.
// Racers side by side keep their order. All ranks differ, so that the results are the same for everybody.
std::vector<int> RankRacers(const std::vector<RaceStanding>& p_racers);

}  // namespace game::dronerace
