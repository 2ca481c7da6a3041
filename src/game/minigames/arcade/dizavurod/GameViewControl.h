#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/arcade/common/ArcadeViewControl.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade::dizavurod {

// The screens of robot rush. The field behind them appears with the first round, and stays for its result.
class GameViewControl : public ArcadeViewControl {
    EXPOSE(GameViewControl, ArcadeViewControl, gamePanel, scores, labelMenuScore, labelScore, labelHighscore, labelVictory, labelGameOver)
public:
    Ref<SceneObject> gamePanel;  // the field, with all objects on it
    Ref<ScoreManager> scores;
    Ref<Label> labelMenuScore, labelScore, labelHighscore;
    Ref<SceneObject> labelVictory, labelGameOver;  // the headlines of the result

    void ShowCompletePanel(bool p_isVictory, int p_score);

protected:
    void ShowOnly(const Ref<SceneObject>& p_panel) override;

private:
    std::string GetHighscoreText() const { return Text("high score ", scores->HighScore()); }
};

}  // namespace game::arcade::dizavurod
