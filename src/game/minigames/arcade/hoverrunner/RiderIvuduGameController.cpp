/*
 * Connects the level manager, the player and the panels of the view, and leads a round from its
 * start to the result and a replay. Init wires the callbacks and prepares the level, and
 * GameReadyToStart begins play. The level manager reports the end of a round, after which the
 * complete panel appears with a delay. A replay goes back through the level manager, whose restart
 * event resets the view.
 */
#include "game/minigames/arcade/hoverrunner/RiderIvuduGameController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduSoundConfig.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduGameHandler)
REGISTER(RiderIvuduGameController)

using Sounds = RiderIvuduSoundConfig;

void RiderIvuduGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    RiderIvuduPlayerController& player = *levelManager->playerController;
    player.EventUpdateLaserTimerMeter = Call<&RiderIvuduGameHUDPanel::OnUpdateLaserTimerMeter>(&*view().gameHUDPanel);
    player.EventUpdateMagnetTimerMeter = Call<&RiderIvuduGameHUDPanel::OnUpdateMagnetTimerMeter>(&*view().gameHUDPanel);
    levelManager->EventLevelGameOver = Call<&RiderIvuduGameController::OnShowGameOverUI>(this);
    levelManager->EventLevelRestart = Call<&RiderIvuduGameController::OnLevelRestart>(this);
    view().pausePanel->EventPause = Call<&RiderIvuduLevelManager::PauseGame>(&*levelManager);
    view().shipSelectionUI->EventSelect.Add(Call<&RiderIvuduGameController::EventSelectShip>(this));
    // This comes after the wiring, so events raised during the preparation already find their
    // receivers.
    levelManager->PrepareLevel();
}

void RiderIvuduGameController::ScreenReady() {
    Parent::ScreenReady();
    Audio::PlayMusic(Sounds::MUSIC_BACKGROUND);
}

void RiderIvuduGameController::ShowQuitPanel() {
    // The ship selection is checked first, so quitting closes it before it can leave the game.
    // Outside of a round the exit menu is handled without the parent's quit panel.
    if (view().shipSelectionUI->object().isActive()) view().HideShipSelectUI();
    else if (view().isPlaying()) Parent::ShowQuitPanel();
    else view().OnDirectExitMenuPanel();
}

void RiderIvuduGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    view().ShowPlayPanel();
    // The score is cleared before the level starts, so nothing from an earlier round is carried
    // over.
    levelManager->scoreManager->Reset();
    levelManager->StartGame();
}

void RiderIvuduGameController::EventSelectShip() {
    view().HideShipSelectUI();
    // The level is prepared again because Init did so before this choice of ship.
    levelManager->PrepareLevel();
}

void RiderIvuduGameController::OnShowGameOverUI() {
    constexpr float CRASH_SECONDS = 1;
    // Both flags are set at once, although the panel follows a second later, so the round already
    // counts as over during the crash.
    isGameOver = view().pausePanel->isRoundOver = true;
    CallLater(CRASH_SECONDS, Call<&RiderIvuduGameController::ShowGameOverUI>(this));
}

void RiderIvuduGameController::ShowGameOverUI() {
    // The music stays paused while the result is shown, until OnUIReplayGame resumes it.
    Audio::PauseMusic(true);
    view().ShowCompletePanel();
}

void RiderIvuduGameController::OnUIReplayGame() {
    constexpr float DELAY = 0.1f;
    Audio::PauseMusic(false);
    // The flag isGameOver is not cleared here but in OnLevelRestart, when the level manager
    // reports the restart.
    levelManager->RestartGame(DELAY);
}

void RiderIvuduGameController::OnLevelRestart() {
    isGameOver = false;
    view().exitMenuPanel->SetActive(false);  // it may have been opened after the click
    view().ShowPlayPanel();
}

}  // namespace game::arcade::hoverrunner
