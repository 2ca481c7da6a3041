/*
 * Connects the shared minigame screens to the runner's game manager. The pause panel and the
 * lessons both act on the game state, and an open lesson takes precedence over the pause button.
 */
#pragma once

#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/templerunner/GameManager.h"

namespace game::arcade::templerunner {

class ZidaraZavidoGameHandler : public GameGatewayHandler {
    EXPOSE(ZidaraZavidoGameHandler, GameGatewayHandler)
};

// The controller of the temple runner. Each replay loads the game again.
class ZidaraZavidoGameController : public ArcadeGameController {
    EXPOSE(ZidaraZavidoGameController, ArcadeGameController, gameManager, tutorialController, tutorialPanel, tutorial)
public:
    Ref<GameManager> gameManager;
    Ref<TutorialController> tutorialController;
    Ref<SceneObject> tutorialPanel;
    Ref<Label> tutorial;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;

    // Hides the lesson before it resumes the game, because OnUIPauseGame ignores requests while
    // tutorialPanel is active.
    void OnFrame() override;

protected:
    void GameReadyToStart() override;

private:
    // Changes the state only between Playing and Paused, so a late press cannot revive a finished
    // run.
    void OnUIPauseGame(bool p_isPaused);
    void OnGameStateChanged(GameState p_state, GameState p_old);
    void OnTutorial(const std::string& p_message);
};

}  // namespace game::arcade::templerunner
