#include "game/minigames/arcade/templerunner/ZidaraZavidoGameController.h"

#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game::arcade::templerunner {

REGISTER(ZidaraZavidoGameHandler)
REGISTER(ZidaraZavidoGameController)

void ZidaraZavidoGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    viewControl->pausePanel->EventPause = Call<&ZidaraZavidoGameController::OnUIPauseGame>(this);
    gameManager->GameStateChanged.Add(Call<&ZidaraZavidoGameController::OnGameStateChanged>(this));
    tutorialController->TutorialEvent.Add(Call<&ZidaraZavidoGameController::OnTutorial>(this));
    InputController::instance->SetAllowInput(true);
}

// The played time, which the server counts, includes the title screen.
void ZidaraZavidoGameController::GameReadyToStart() {
    viewControl->ShowPlayPanel();
    gameManager->StartGame();
}

void ZidaraZavidoGameController::OnUIPauseGame(bool p_isPaused) {
    if (tutorialPanel->isActive()) return;  // the game is already paused by the lesson
    const GameState from = p_isPaused ? GameState::Playing : GameState::Paused;
    if (gameManager->gameState() == from) gameManager->SetGameState(p_isPaused ? GameState::Paused : GameState::Playing);
}

void ZidaraZavidoGameController::OnTutorial(const std::string& p_message) {
    tutorial->text = p_message;
    tutorialPanel->SetActive(true);
}

// The press that a lesson requires ends the lesson, and also acts on the runner in the same frame.
void ZidaraZavidoGameController::OnFrame() {
    Parent::OnFrame();
    if (!tutorialPanel->isActive() || viewControl->pausePanel->isPaused() || !PlayerController::IsFire()) return;
    tutorialPanel->SetActive(false);
    OnUIPauseGame(false);
}

void ZidaraZavidoGameController::OnGameStateChanged(GameState p_state, GameState /*p_old*/) {
    constexpr float FALL_SECONDS = 1.5f;
    isGameOver = p_state == GameState::GameOver;
    if (!isGameOver) return;
    viewControl->pausePanel->isRoundOver = true;
    CallLater(FALL_SECONDS, Call<&ArcadeViewControl::ShowCompletePanel>(&*viewControl));
}

}  // namespace game::arcade::templerunner
