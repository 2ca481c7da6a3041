#pragma once

#include <string>
#include <vector>

#include "game/minigames/framework/panels/MinigameCompletePanel.h"

namespace game::courserace {

// The ranking at the end of a race. The first three get a trophy.
class RaceResultsPanel : public MinigameCompletePanel {
    EXPOSE(RaceResultsPanel, MinigameCompletePanel)
public:
    void ShowRanking(const std::vector<MinigameResult>& p_results, const std::string& p_message);
};

}  // namespace game::courserace
