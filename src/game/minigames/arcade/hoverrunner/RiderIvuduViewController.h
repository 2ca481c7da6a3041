#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/arcade/common/ArcadeViewControl.h"
#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade::hoverrunner {

// Shows the score of a run, and how long its power-ups last.
class RiderIvuduGameHUDPanel : public Component {
    EXPOSE(RiderIvuduGameHUDPanel, Component, txtCurrentScore, txtBestScore, laserTimerMeter, magnetTimerMeter)
public:
    Ref<Label> txtCurrentScore, txtBestScore;
    Ref<Sprite> laserTimerMeter, magnetTimerMeter;  // each is on its background, which is shown while the power-up lasts

    void SetCurrentScore(int p_score);
    void SetBestScore(int p_score) { txtBestScore->text = ToText(p_score); }
    void OnUpdateLaserTimerMeter(float p_fill) { ShowMeter(*laserTimerMeter, p_fill); }
    void OnUpdateMagnetTimerMeter(float p_fill) { ShowMeter(*magnetTimerMeter, p_fill); }

private:
    static void ShowMeter(Sprite& p_meter, float p_fill);
};

// The screens of the hover runner, with the choice of ships over the title.
class RiderIvuduViewController : public ArcadeViewControl {
    EXPOSE(RiderIvuduViewController, ArcadeViewControl, scores, gameHUDPanel, shipSelectionUI, lblTitleBest, lblEndScore, lblEndBest, lblNewBest,
           exitMenuPanel, ShowShipSelectUI, HideShipSelectUI, OnDirectExitMenuPanel, OnCloseExitMenu)
public:
    Ref<ScoreManager> scores;
    Ref<RiderIvuduGameHUDPanel> gameHUDPanel;
    Ref<Carousel> shipSelectionUI;
    Ref<Label> lblTitleBest, lblEndScore, lblEndBest;
    Ref<SceneObject> lblNewBest;
    Ref<SceneObject> exitMenuPanel;  // asks on the title and the results whether to leave; during a run the pause panel does

    void Init() override;
    void ShowShipSelectUI() { shipSelectionUI->object().SetActive(true); }
    void HideShipSelectUI() { shipSelectionUI->object().SetActive(false); }
    void OnDirectExitMenuPanel();  // opens the exit menu
    void OnCloseExitMenu();

protected:
    void ShowOnly(const Ref<SceneObject>& p_panel) override;
};

}  // namespace game::arcade::hoverrunner
