/*
 * Switches the panels of the game and fills in the score texts as they appear. The best score is
 * read at that moment, so it must be stored before ShowCompletePanel is called.
 */
#include "game/minigames/arcade/dizavurod/GameViewControl.h"

#include "engine/object/Register.h"

namespace game::arcade::dizavurod {

REGISTER(GameViewControl)

void GameViewControl::ShowOnly(const Ref<SceneObject>& p_panel) {
    Parent::ShowOnly(p_panel);
    if (p_panel == startPanel) labelMenuScore->text = GetHighscoreText();
    // Nothing here hides the field again, so it stays behind later panels.
    if (p_panel == playPanel) gamePanel->SetActive(true);
}

void GameViewControl::ShowCompletePanel(bool p_isVictory, int p_score) {
    labelVictory->SetActive(p_isVictory);
    labelGameOver->SetActive(!p_isVictory);
    labelScore->text = Text("score ", p_score);
    labelHighscore->text = GetHighscoreText();
    Parent::ShowCompletePanel();
}

}  // namespace game::arcade::dizavurod
