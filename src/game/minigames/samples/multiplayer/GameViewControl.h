#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/framework/panels/MinigameCompletePanel.h"

namespace game::sample_multiplayer {

// The panels of Splash Tag during and after a match.
class GameViewControl : public Component {
    EXPOSE(GameViewControl, Component, playPanel, completePanel, lblPlayerHealth, lblEnemyHealth, barPlayerHealth, barEnemyHealth)
public:
    Callback<void()> EventCompleteGame, EventReplayGame;

    Ref<SceneObject> playPanel;
    Ref<MinigameCompletePanel> completePanel;
    Ref<Label> lblPlayerHealth, lblEnemyHealth;
    Ref<ProgressBar> barPlayerHealth, barEnemyHealth;

    void Init();
    void ScreenReady() { ShowStartPanel(); }
    void ShowStartPanel() { ShowOnly(nullptr); }  // hides all panels, since the game has no start panel
    void ShowPlayPanel() { ShowOnly(playPanel); }
    void ShowCompletePanel() { ShowOnly(&completePanel->object()); }
    void ShowPlayerHealth(int p_health);
    void ShowEnemyHealth(int p_health);
    void ShowResults(const std::vector<MinigameResult>& p_results);

    void OnUIClickCompleteGame() { EventCompleteGame(); }
    void OnUIClickReplayGame() { EventReplayGame(); }

private:
    void ShowOnly(const Ref<SceneObject>& p_panel);
};

}  // namespace game::sample_multiplayer
