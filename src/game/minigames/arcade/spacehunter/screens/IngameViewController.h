#pragma once

#include "game/minigames/arcade/common/PausePanelControl.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"
#include "game/minigames/arcade/spacehunter/screens/ViewManager.h"

namespace game::arcade::spacehunter {

// A run that has been started from the home screen. Who loses their ship may go on once with a new one, and takes the coins home at the end.
class IngameViewController : public ViewManager {
    EXPOSE(IngameViewController, ViewManager, gameController, playingView, pausePanel, reviveView, endGameView, unPauseCountDownTxt,
           reviveCountDownTxt, filterImg, levelResultTxt, collectedCoinsTxt, totalCoinsTxt, claimCoinsBtn, reviveWaitTime, ReviveBtn,
           CloseReviveViewBtn, ClaimCoinsBtn, PlayBtn, OnUIClickCompleteGame)
public:
    Ref<IngameManager> gameController;
    Ref<SceneObject> playingView, reviveView, endGameView;  // of which one is seen
    Ref<PausePanelControl> pausePanel;
    Ref<Label> unPauseCountDownTxt, reviveCountDownTxt;
    Ref<Sprite> filterImg;  // the time left for a revival
    Ref<Label> levelResultTxt, collectedCoinsTxt, totalCoinsTxt;
    Ref<SceneObject> claimCoinsBtn;
    float reviveWaitTime = 5;  // seconds

    void ReviveBtn();
    void CloseReviveViewBtn() { ShowEndGame(); }
    void ClaimCoinsBtn();
    void PlayBtn() { Leave("Ingame"); }
    void OnUIClickCompleteGame() { Leave("Home"); }

    void OnStart() override;
    void OnFrame() override;

private:
    void ShowOnly(const Ref<SceneObject>& p_view);
    void GameStateChanged(IngameState p_state);
    void AfterLoss();
    void OnPause(bool p_isPaused);
    void ShowEndGame();
    void Leave(const std::string& p_scene);

    Routine countDown;
};

}  // namespace game::arcade::spacehunter
