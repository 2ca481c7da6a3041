/*
 * Orders the results of a match and turns ranks into the text that players read.
 */
#include "game/minigames/framework/MinigameResult.h"

#include <algorithm>

namespace game {

void RankByScore(std::vector<MinigameResult>& p_results) {
    std::ranges::sort(p_results, {}, [](const MinigameResult& p_result) { return std::pair(-p_result.score, p_result.user->playId); });
    // Only strictly higher scores count: 50, 50 and 30 get the ranks 1, 1 and 3.
    for (MinigameResult& result : p_results)
        result.rank = 1 + static_cast<int>(std::ranges::count_if(p_results, [&](const auto& p_other) { return p_other.score > result.score; }));
}

std::string RankText(int p_rank) {
    static constexpr const char* FIRST_SUFFIXES[] = {"st", "nd", "rd"};
    return p_rank < 1 ? "" : Text(p_rank, p_rank <= 3 ? FIRST_SUFFIXES[p_rank - 1] : "th");
}

}  // namespace game
