#pragma once

#include "game/minigames/arcade/common/ArcadeViewControl.h"
#include "game/minigames/framework/MinigameController.h"

namespace game::arcade {

// The base of the arcade games' controllers. An arcade game has one player and no room, and keeps its results on the device: the server only hears
// how long it was played. The rules of each game are in components of its own, which tell the controller when a round ends.
class ArcadeGameController : public MinigameController {
    EXPOSE(ArcadeGameController, MinigameController, viewControl)
public:
    Ref<ArcadeViewControl> viewControl;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override { viewControl->ScreenReady(); }
    void ShowQuitPanel() override;      // called by the back key: pauses the game, or leaves it when no round is running
    void RequestQuitGame() override;    // also works during a pause
    void RequestReplayGame() override;  // also works during a pause

protected:
    bool ConditionTriggerQuit() const override;
    virtual void OnUIStartGame() { StartMatch(); }
    void OnUICompleteGame() { RequestQuitGame(); }
    virtual void OnUIReplayGame() { RequestReplayGame(); }
};

}  // namespace game::arcade
