/*
 * Passes a race's results on to the base panel and picks the trophy by the local player's rank.
 */
#include "game/minigames/courserace/common/RaceResultsPanel.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game::courserace {

REGISTER(RaceResultsPanel)

void RaceResultsPanel::ShowRanking(const std::vector<MinigameResult>& p_results, const std::string& p_message) {
    SetResults(p_results);
    SetOutcome(OutcomeOf(p_results), p_message);
    const auto mine = std::ranges::find_if(p_results, [](const MinigameResult& p_result) { return p_result.user->isMe; });
    // Rank 0 stands for a local player without a result.
    ShowTrophy(mine != p_results.end() ? mine->rank : 0);
}

}  // namespace game::courserace
