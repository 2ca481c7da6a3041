#pragma once

#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduLevelManager.h"

namespace game::arcade::hoverrunner {

class RiderIvuduGameHandler : public GameGatewayHandler {
    EXPOSE(RiderIvuduGameHandler, GameGatewayHandler)
};

// The score of a run, and how long its power-ups last.
class RiderIvuduGameHUDPanel : public Component {
    EXPOSE(RiderIvuduGameHUDPanel, Component, txtCurrentScore, txtBestScore, laserTimerMeter, magnetTimerMeter)
public:
    Ref<Label> txtCurrentScore, txtBestScore;
    Ref<Sprite> laserTimerMeter, magnetTimerMeter;  // each on its background, which is seen while it lasts

    void SetCurrentScore(int p_score);
    void SetBestScore(int p_score) { txtBestScore->text = ToText(p_score); }
    void OnUpdateLaserTimerMeter(float p_fill) { ShowMeter(*laserTimerMeter, p_fill); }
    void OnUpdateMagnetTimerMeter(float p_fill) { ShowMeter(*magnetTimerMeter, p_fill); }

private:
    static void ShowMeter(Sprite& p_meter, float p_fill);
};

// The hover runner, with a choice of ships. Replays go on in the same scene.
class RiderIvuduGameController : public ArcadeGameController {
    EXPOSE(RiderIvuduGameController, ArcadeGameController, levelManager, hud, shipSelectionUI, lblTitleBest, lblEndScore, lblEndBest, lblNewBest,
           ShowShipSelectUI, HideShipSelectUI)
public:
    Ref<RiderIvuduLevelManager> levelManager;
    Ref<RiderIvuduGameHUDPanel> hud;
    Ref<Carousel> shipSelectionUI;
    Ref<Label> lblTitleBest, lblEndScore, lblEndBest;
    Ref<SceneObject> lblNewBest;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void ShowQuitPanel() override;
    void ShowShipSelectUI() { shipSelectionUI->object().SetActive(true); }
    void HideShipSelectUI() { shipSelectionUI->object().SetActive(false); }

protected:
    void GameReadyToStart() override;
    void OnUIReplayGame() override;

private:
    void EventSelectShip();
    void OnShowGameOverUI();
    void ShowGameOverUI();
};

}  // namespace game::arcade::hoverrunner
