/*
 * Ranks the racers by sorting their indexes, which leaves the list itself untouched.
 */
#include "game/minigames/courserace/dronerace/RaceStandings.h"

#include <algorithm>
#include <numeric>
#include <tuple>

namespace game::dronerace {

std::vector<int> RankRacers(const std::vector<RaceStanding>& p_racers) {
    std::vector<std::size_t> order(p_racers.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](std::size_t p_index) {
        const RaceStanding& racer = p_racers[p_index];
        const bool isFinished = racer.finishPlace > 0;
        // False sorts before true, so finishers come first. Their progress counts as 0, which
        // leaves only finishPlace to order them.
        return std::tuple(!isFinished, racer.finishPlace, isFinished ? 0 : -racer.progress, racer.rank);
    });
    std::vector<int> ranks(p_racers.size());
    // Turns the order into ranks: order {2, 0, 1} gives ranks {2, 3, 1}.
    for (int rank = 0; const std::size_t index : order) ranks[index] = ++rank;
    return ranks;
}

}  // namespace game::dronerace
