#include "game/minigames/courserace/common/RaceResultsPanel.h"

#include <algorithm>
#include <iterator>

#include "engine/object/Register.h"

namespace game::courserace {

REGISTER(RaceResultsPanel)

int RaceResultsPanel::LocalRank(const std::vector<MinigameResult>& p_results) {
    const auto mine = std::ranges::find_if(p_results, [](const MinigameResult& p_result) { return p_result.user->isMe; });
    return mine == p_results.end() ? 0 : mine->rank;
}

void RaceResultsPanel::ShowRanking(const std::vector<MinigameResult>& p_results, const std::string& p_message) {
    SetResults(p_results);
    SetOutcome(OutcomeOf(p_results), p_message);
    const int rank = LocalRank(p_results);
    const bool hasTrophy = rank > 0 && rank <= std::ssize(trophyColors);
    winLook->SetActive(hasTrophy);
    otherLook->SetActive(!hasTrophy);
    if (hasTrophy) trophy->color = trophyColors[static_cast<std::size_t>(rank) - 1];
}

}  // namespace game::courserace
