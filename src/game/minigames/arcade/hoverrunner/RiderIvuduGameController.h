/*
 * Joins the rules of a run, which the level manager keeps, to the hover runner's view, and fits
 * both into the common arcade flow by overriding steps of ArcadeGameController. The private
 * methods take up the choice of a ship, the end of a run and its restart.
 */
#pragma once

#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduLevelManager.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduViewController.h"

namespace game::arcade::hoverrunner {

class RiderIvuduGameHandler : public GameGatewayHandler {
    EXPOSE(RiderIvuduGameHandler, GameGatewayHandler)
};

// The hover runner, with a choice of ships. It is replayed in the same scene.
class RiderIvuduGameController : public ArcadeGameController {
    EXPOSE(RiderIvuduGameController, ArcadeGameController, levelManager)
public:
    Ref<RiderIvuduLevelManager> levelManager;

    // The cast to a reference throws std::bad_cast if viewControl holds another kind of view.
    RiderIvuduViewController& view() const { return dynamic_cast<RiderIvuduViewController&>(*viewControl); }

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void ShowQuitPanel() override;

protected:
    void GameReadyToStart() override;
    void OnUIReplayGame() override;

private:
    void EventSelectShip();
    void OnShowGameOverUI();
    void ShowGameOverUI();
    void OnLevelRestart();
};

}  // namespace game::arcade::hoverrunner
