#pragma once

#include <string>
#include <vector>

#include "game/minigames/framework/panels/MinigameCompletePanel.h"

namespace game::courserace {

// The ranking at the end of a race, with a trophy for the first three.
class RaceResultsPanel : public MinigameCompletePanel {
    EXPOSE(RaceResultsPanel, MinigameCompletePanel, trophy, trophyColors)
public:
    Ref<Sprite> trophy;
    std::vector<Color> trophyColors;  // gold, silver, bronze

    static int LocalRank(const std::vector<MinigameResult>& p_results);  // 0 for whoever is not among them
    void ShowRanking(const std::vector<MinigameResult>& p_results, const std::string& p_message);
};

}  // namespace game::courserace
