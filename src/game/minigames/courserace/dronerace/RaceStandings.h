#pragma once

#include <vector>

namespace game::dronerace {

struct RaceStanding {
    float progress = 0;   // metres along the route
    int rank = 0;         // so far, from 1 on
    int finishPlace = 0;  // the order in which they finished, from 1 on; 0 while they are racing
};

// The new rank of each racer, in the order of the list. Racers who have finished keep the order in which they did, and the others follow by their
// progress. Racers side by side keep their order. All ranks differ, so that the results are the same on every client.
std::vector<int> RankRacers(const std::vector<RaceStanding>& p_racers);

}  // namespace game::dronerace
