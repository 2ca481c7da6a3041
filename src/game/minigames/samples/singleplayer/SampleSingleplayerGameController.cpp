/*
 * Runs one round from the start button to the result. The button leads to StartMatch,
 * GameReadyToStart switches the balloons on, OnFrame adds up the time while they are on, and the
 * tenth KillEnemy ends the round through CompleteGame, which reports it and shows the result.
 */
#include "game/minigames/samples/singleplayer/SampleSingleplayerGameController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game::sample_singleplayer {

REGISTER(SampleSingleplayerGameHandler)
REGISTER(SampleSingleplayerGameController)

void SampleSingleplayerGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    viewControl->Init();
    balloons->input->SetAutoRaycast(true);
    balloons->input->isLatestTouchMain = true;
}

void SampleSingleplayerGameController::ScreenReady() {
    viewControl->ScreenReady();
    viewControl->EventStartGame = Call<&SampleSingleplayerGameController::OnUIStartGame>(this);
    Audio::PlayMusic("sample_balloon_music");
}

void SampleSingleplayerGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    viewControl->ShowPlayPanel();
    balloons->enabled = true;
}

void SampleSingleplayerGameController::OnFrame() {
    Parent::OnFrame();
    // The clock counts only while the balloons are on, so waiting at the start panel costs the
    // player no time.
    if (balloons->isOn()) viewControl->ShowTime(playSeconds += Clock::delta());
}

void SampleSingleplayerGameController::KillEnemy() {
    constexpr int GOAL = 10;
    viewControl->ShowEnemyKill(++enemyCounter);
    // The test for equality ends the round once: an eleventh kill would still be shown, but would
    // not complete the game again.
    if (enemyCounter == GOAL) CompleteGame();
}

void SampleSingleplayerGameController::CompleteGame() {
    isGameOver = true;
    balloons->enabled = false;
    gatewayHandler->SendGameComplete();
    // Both events are connected before the panel appears, so that no choice made there goes
    // unheard.
    viewControl->EventCompleteGame = Call<&SampleSingleplayerGameController::OnUICompleteGame>(this);
    viewControl->EventReplayGame = Call<&SampleSingleplayerGameController::RequestReplayGame>(this);
    viewControl->ShowCompletePanel();
    viewControl->ShowResult(playSeconds, balloons->escapedCount);
}

}  // namespace game::sample_singleplayer
