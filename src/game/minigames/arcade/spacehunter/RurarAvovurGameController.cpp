/*
 * Connects a run of the space hunter to the score, the labels and the surrounding arcade screens.
 * Init subscribes to the events of gameController and scoreManager; from then on, kills and coins
 * arrive as calls that add points, and ScoreUpdated brings the new total to the label. A run
 * starts in GameReadyToStart and ends when the state Ingame_GameOver leads to CompleteGame.
 */
#include "game/minigames/arcade/spacehunter/RurarAvovurGameController.h"

#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(RurarAvovurGameHandler)
REGISTER(RurarAvovurGameController)

void RurarAvovurGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    gameController->GameStateChanged.Add(Call<&RurarAvovurGameController::GameStateChanged>(this));
    gameController->DeathAction.Add(Call<&RurarAvovurGameController::EnemyDied>(this));
    gameController->CollectAction.Add(Call<&RurarAvovurGameController::CoinsCollected>(this));
    scoreManager->ScoreUpdated.Add(Call<&RurarAvovurGameController::UpdatePlayerScore>(this));
    // This handler is assigned, not added like the ones above, so it replaces an earlier one.
    viewControl->pausePanel->EventPause = Call<&RurarAvovurGameController::OnPause>(this);
}

void RurarAvovurGameController::ScreenReady() {
    Parent::ScreenReady();
    lblTitleBest->text = Text("BEST SCORE: ", scoreManager->HighScore());
    SoundManager::PlayMusic();
}

void RurarAvovurGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    viewControl->ShowPlayPanel();
    // The score is reset before PlayGame, so that no points of the new run are wiped.
    scoreManager->Reset();
    InputController::instance->SetAllowInput(true);
    gameController->PlayGame();
}

void RurarAvovurGameController::OnPause(bool p_isPaused) {
    if (p_isPaused) gameController->PauseGame();
    else gameController->UnPauseGame();
}

void RurarAvovurGameController::EnemyDied(const EnemyController& p_enemy) {
    constexpr float RISE = 6;
    if (isGameOver) return;  // hit by one of the last shots, behind the results
    scoreManager->AddScore(enemyPointValue);
    // The text comes from the pool, with pointsText as the template, and starts where the enemy
    // died. With the default of 30 points it reads "+30".
    SceneObject& text = gameController->pools->Spawn(pointsText->object(), p_enemy.object().position());
    text.Get<FadingTextController>()->SetTextAndMoveUp(Text("+", enemyPointValue), RISE, {});
}

void RurarAvovurGameController::GameStateChanged(IngameState p_state) {
    if (p_state == IngameState::Ingame_GameOver) CompleteGame();
}

void RurarAvovurGameController::CompleteGame() {
    // The flag is set first, so that an enemy that dies from here on adds no points behind the
    // results.
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    endScore->text = ToText(scoreManager->Score());
    lblEndBest->text = Text("BEST SCORE: ", scoreManager->HighScore());
    viewControl->ShowCompletePanel();
}

}  // namespace game::arcade::spacehunter
