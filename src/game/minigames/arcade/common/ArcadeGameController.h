#pragma once

#include "game/minigames/arcade/common/ArcadeViewControl.h"
#include "game/minigames/framework/MinigameController.h"

namespace game::arcade {

// The base of the arcade games' controllers. An arcade game has one player and no room, and keeps its results on the device: the server hears only
// how long it was played. The game's own rules stand in components of their own, which tell the controller when a round ends.
class ArcadeGameController : public MinigameController {
    EXPOSE(ArcadeGameController, MinigameController, viewControl)
public:
    Ref<ArcadeViewControl> viewControl;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override { viewControl->ScreenReady(); }
    void StartAgain() override { OnUIStartGame(); }
    void ShowQuitPanel() override;      // the back key: it pauses, or leaves when no round runs
    void RequestQuitGame() override;    // also works out of a pause
    void RequestReplayGame() override;  // also works out of a pause

protected:
    bool ConditionTriggerQuit() const override;
    virtual void OnUIStartGame() { StartMatch(); }
    void OnUICompleteGame() { RequestQuitGame(); }
    virtual void OnUIReplayGame() { RequestReplayGame(); }
};

}  // namespace game::arcade
