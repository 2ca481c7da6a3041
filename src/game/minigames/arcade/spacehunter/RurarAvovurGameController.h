/*
 * Declares the controller that joins a run, its score and its labels, and the handler type that
 * goes with it. The overrides follow the stages of the base class, from setting up to starting,
 * and the private methods react to the events that Init connects.
 */
#pragma once

#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/spacehunter/PlayingViewController.h"

namespace game::arcade::spacehunter {

class RurarAvovurGameHandler : public GameGatewayHandler {
    EXPOSE(RurarAvovurGameHandler, GameGatewayHandler)
};

// The controller of the space hunter. It counts points for enemies and coins, and keeps the best score.
class RurarAvovurGameController : public ArcadeGameController {
    EXPOSE(RurarAvovurGameController, ArcadeGameController, gameController, scoreManager, pointsText, lblTitleBest, playerScore, endScore, lblEndBest,
           enemyPointValue, coinPointValue)
public:
    Ref<IngameManager> gameController;
    Ref<ScoreManager> scoreManager;
    Ref<FadingTextController> pointsText;  // a template
    Ref<Label> lblTitleBest, playerScore, endScore, lblEndBest;
    // The points for one enemy and for one call of CoinsCollected, which is told no amount: three
    // calls add 30 with the default of 10.
    int enemyPointValue = 30, coinPointValue = 10;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;

protected:
    void GameReadyToStart() override;

private:
    void GameStateChanged(IngameState p_state);
    void OnPause(bool p_isPaused);
    void UpdatePlayerScore(int p_score) { playerScore->text = Text("score: ", p_score); }
    void EnemyDied(const EnemyController& p_enemy);
    void CoinsCollected() { scoreManager->AddScore(coinPointValue); }
    void CompleteGame();
};

}  // namespace game::arcade::spacehunter
