#pragma once

#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/samples/singleplayer/BalloonField.h"
#include "game/minigames/samples/singleplayer/GameViewControl.h"

namespace game::sample_singleplayer {

class SampleSingleplayerGameHandler : public GameGatewayHandler {
    EXPOSE(SampleSingleplayerGameHandler, GameGatewayHandler)
};

// Balloon Pop, the smallest complete single-player game: pop ten balloons against the clock. It has no room and no lobby.
class SampleSingleplayerGameController : public MinigameController {
    EXPOSE(SampleSingleplayerGameController, MinigameController, viewControl, balloons, KillEnemy)
public:
    Ref<GameViewControl> viewControl;
    Ref<BalloonField> balloons;

    int enemyCounter = 0;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void StartAgain() override { OnUIStartGame(); }
    void KillEnemy();

    void OnFrame() override;

protected:
    void GameReadyToStart() override;

private:
    void OnUIStartGame() { StartMatch(); }
    void CompleteGame();
    void OnUICompleteGame() { RequestQuitGame(); }

    float playSeconds = 0;
};

}  // namespace game::sample_singleplayer
