#pragma once

#include "game/minigames/arcade/common/PausePanelControl.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"
#include "game/minigames/arcade/spacehunter/screens/ViewManager.h"

namespace game::arcade::spacehunter {

// Moves coins, and lets the displayed numbers follow. The purse gets the coins at once, so that no player loses them by leaving early.
class RewardCoinManager : public Component {
    EXPOSE(RewardCoinManager, Component, totalCoinsTxt, collectedCoinsTxt)
public:
    Ref<Label> totalCoinsTxt, collectedCoinsTxt;

    // These begin to count after p_delay seconds, and take half a second.
    void RewardTotalCoins(int p_amount, float p_delay);      // adds coins to the purse
    void RewardCollectedCoins(int p_amount, float p_delay);  // adds coins to those of the run
    void RemoveCollectedCoins(float p_delay);

private:
    void Count(const Ref<Label>& p_label, int p_from, int p_to, float p_delay);
};

// A run that was started from the home screen. A player who loses their ship can continue once with a new one, and gets the coins at the end.
class IngameViewController : public ViewManager {
    EXPOSE(IngameViewController, ViewManager, gameController, playingView, pausePanel, reviveView, endGameView, unPauseCountDownTxt,
           reviveCountDownTxt, filterImg, levelResultTxt, rewardCoinManager, claimCoinsBtn, reviveWaitTime, ReviveBtn, CloseReviveViewBtn,
           ClaimCoinsBtn, PlayBtn, OnUIClickCompleteGame)
public:
    Ref<IngameManager> gameController;
    Ref<SceneObject> playingView, reviveView, endGameView;  // one of them is shown at a time
    Ref<PausePanelControl> pausePanel;
    Ref<Label> unPauseCountDownTxt, reviveCountDownTxt;
    Ref<Sprite> filterImg;  // shows the time that is left for a revival
    Ref<Label> levelResultTxt;
    Ref<RewardCoinManager> rewardCoinManager;
    Ref<SceneObject> claimCoinsBtn;
    float reviveWaitTime = 5;  // seconds

    void ReviveBtn();
    void CloseReviveViewBtn();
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
    void ClaimCoins();
    void Leave(const std::string& p_scene);

    Routine countDown;
};

}  // namespace game::arcade::spacehunter
