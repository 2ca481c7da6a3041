#include "game/minigames/arcade/dizavurod/GameViewControl.h"

#include "engine/object/Register.h"

namespace game::arcade::dizavurod {

REGISTER(GameViewControl)

void GameViewControl::ShowOnly(const Ref<SceneObject>& p_panel) {
    Parent::ShowOnly(p_panel);
    if (p_panel == startPanel) labelMenuScore->text = GetHighscoreText();
    if (p_panel == playPanel) gamePanel->SetActive(true);
}

void GameViewControl::ShowCompletePanel(bool p_isVictory) {
    labelVictory->SetActive(p_isVictory);
    labelGameOver->SetActive(!p_isVictory);
    labelScore->text = Text("score ", scores->Score());
    labelHighscore->text = GetHighscoreText();
    Parent::ShowCompletePanel();
}

}  // namespace game::arcade::dizavurod
