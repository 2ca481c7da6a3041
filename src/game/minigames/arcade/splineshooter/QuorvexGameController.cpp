/*
 * Leads the player from the title through a round to the results. The start panel opens the
 * curtain, a click or the jump button closes it, and a second after it has closed StartRound opens
 * it again and raises EventStartGame. GameReadyToStart begins the round with the stored high
 * score, and its end comes back through EventGameOver to OnGameOver.
 */
#include "game/minigames/arcade/splineshooter/QuorvexGameController.h"

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game::arcade::splineshooter {

REGISTER(QuorvexGameHandler)
REGISTER(GameViewControl)
REGISTER(QuorvexGameController)

// ---- The panels

void GameViewControl::ShowOnly(const Ref<SceneObject>& p_panel) {
    Parent::ShowOnly(p_panel);
    // This follows the parent's call so that its choice of panels cannot undo it. The controls
    // still go off, since the panel asked for is not playPanel.
    if (p_panel == completePanel) playPanel->SetActive(true);
    for (const Ref<SceneObject>& control : controls) control->SetActive(p_panel == playPanel);
    if (p_panel == startPanel) MoveCurtain(FADE_MODE::START_FADE_IN);
}

void GameViewControl::OnUIClickStartGame() {
    // The first click changes fadeMode, so further clicks while the curtain closes are ignored and
    // cannot start a second round.
    if (fadeMode != FADE_MODE::START_FADE_IN) return;
    Audio::Play(clickSound);
    MoveCurtain(FADE_MODE::START_FADE_OUT);
}

void GameViewControl::MoveCurtain(FADE_MODE p_mode) {
    // The mode is set before the curtain moves, because OnMoveCurtain reads it to tell which
    // movement has ended.
    fadeMode = p_mode;
    curtain->Play(p_mode == FADE_MODE::START_FADE_IN || p_mode == FADE_MODE::GAME_FADE_IN);
}

void GameViewControl::OnMoveCurtain() {
    constexpr float DARK = 1;  // seconds
    if (fadeMode == FADE_MODE::START_FADE_OUT) CallLater(DARK, Call<&GameViewControl::StartRound>(this));
}

void GameViewControl::StartRound() {
    MoveCurtain(FADE_MODE::GAME_FADE_IN);
    EventStartGame();
}

void GameViewControl::OnFrame() {
    if (startPanel->isActive() && Input::IsDown("Jump")) OnUIClickStartGame();
}

// ---- The game

void QuorvexGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    gamePlayLogic->EventGameOver = Call<&QuorvexGameController::OnGameOver>(this);
}

void QuorvexGameController::ScreenReady() {
    Parent::ScreenReady();
    InputController::instance->SetAllowInput(true);
    Audio::PlayMusic("quorvex_music");
}

void QuorvexGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    viewControl->ShowPlayPanel();
    gamePlayLogic->StartGame(HighscoreController::GetHighScore());
}

void QuorvexGameController::OnGameOver(int p_score) {
    viewControl->ShowCompletePanel();
    // The comparison must come before SetScore stores the result, or the score would be compared
    // with itself and never be a new best. A score equal to the old best counts as an ordinary
    // one.
    lblEndScore->SetLabelDisplay(p_score > HighscoreController::GetHighScore() ? "New best" : "Score");
    lblEndScore->SetValue(p_score, false);
    highscoreController->SetScore(p_score);
    Audio::StopMusic();
    Audio::Play("quorvex_gameover");
}

}  // namespace game::arcade::splineshooter
