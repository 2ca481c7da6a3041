#pragma once

#include <vector>

#include "engine/ui/Tweener.h"
#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/splineshooter/GamePlayLogic.h"
#include "game/minigames/arcade/splineshooter/HighscoreController.h"
#include "game/minigames/arcade/splineshooter/QuorvexScreens.h"

namespace game::arcade::splineshooter {

class QuorvexGameHandler : public GameGatewayHandler {
    EXPOSE(QuorvexGameHandler, GameGatewayHandler)
};

// The panels of the game, and the curtain that closes between the title and a round.
class GameViewControl : public ArcadeViewControl {
    EXPOSE(GameViewControl, ArcadeViewControl, controls, curtain, OnMoveCurtain)
public:
    std::vector<Ref<SceneObject>> controls;  // the controls of the play panel, which itself stays visible under the results
    Ref<AlphaTween> curtain;                 // it opens when it is played forwards

    void OnUIClickStartGame() override;
    void OnMoveCurtain();  // called when the curtain has reached its end

    void OnFrame() override;

protected:
    void ShowOnly(const Ref<SceneObject>& p_panel) override;

private:
    enum class FADE_MODE { START_FADE_IN, START_FADE_OUT, GAME_FADE_IN, GAME_FADE_OUT };

    void MoveCurtain(FADE_MODE p_mode);
    void StartRound();

    FADE_MODE fadeMode = FADE_MODE::GAME_FADE_OUT;
};

// The controller of the spline shooter. After a lost round, the game is loaded again.
class QuorvexGameController : public ArcadeGameController {
    EXPOSE(QuorvexGameController, ArcadeGameController, gamePlayLogic, highscoreController, lblEndScore)
public:
    Ref<GamePlayLogic> gamePlayLogic;
    Ref<HighscoreController> highscoreController;
    Ref<ZWLabelValueIndicator> lblEndScore;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;

protected:
    void GameReadyToStart() override;

private:
    void OnGameOver(int p_score);
};

}  // namespace game::arcade::splineshooter
