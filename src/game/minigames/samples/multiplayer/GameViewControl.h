#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/framework/match/MatchViewControl.h"

namespace game::sample_multiplayer {

// The screens of Splash Tag. Those of the match show the health of both sides.
class GameViewControl : public MatchViewControl {
    EXPOSE(GameViewControl, MatchViewControl, lblPlayerHealth, lblEnemyHealth, barPlayerHealth, barEnemyHealth)
public:
    Ref<Label> lblPlayerHealth, lblEnemyHealth;
    Ref<ProgressBar> barPlayerHealth, barEnemyHealth;

    void ShowPlayerHealth(int p_health);
    void ShowEnemyHealth(int p_health);
    void ShowResults(const std::vector<MinigameResult>& p_results);
};

}  // namespace game::sample_multiplayer
