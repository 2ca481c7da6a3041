/*
 * Connects the buttons of an arcade game's panels to the match functions of the framework, and
 * decides what the back key does.
 */
#include "game/minigames/arcade/common/ArcadeGameController.h"

#include "engine/object/Register.h"
#include "game/ui/BackKey.h"

namespace game::arcade {

REGISTER(ArcadeGameController)

void ArcadeGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    // The callbacks are set before any panel is shown, as its buttons call them.
    viewControl->EventStartGame = Call<&ArcadeGameController::OnUIStartGame>(this);
    viewControl->EventCompleteGame = Call<&ArcadeGameController::OnUICompleteGame>(this);
    viewControl->EventReplayGame = Call<&ArcadeGameController::OnUIReplayGame>(this);
    viewControl->Init();
}

// The back key also leaves the results.
bool ArcadeGameController::ConditionTriggerQuit() const {
    return viewControl->completePanel->isActive() ? BackKey::isUnused() : Parent::ConditionTriggerQuit();
}

void ArcadeGameController::ShowQuitPanel() {
    // During a round this only opens the pause panel; on the start panel or the results it leaves
    // at once.
    if (viewControl->isPlaying()) viewControl->pausePanel->OnPauseButton();
    else RequestQuitGame();
}

void ArcadeGameController::RequestQuitGame() {
    // The scale is global, so it is restored before leaving; otherwise a paused clock would carry
    // over.
    Clock::scale = 1;
    Parent::RequestQuitGame();
}

void ArcadeGameController::RequestReplayGame() {
    Clock::scale = 1;
    Parent::RequestReplayGame();
}

}  // namespace game::arcade
