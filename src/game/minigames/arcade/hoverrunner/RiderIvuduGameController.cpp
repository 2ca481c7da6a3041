#include "game/minigames/arcade/hoverrunner/RiderIvuduGameController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/ui/tweens/LTweens.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduGameHandler)
REGISTER(RiderIvuduGameHUDPanel)
REGISTER(RiderIvuduGameController)

void RiderIvuduGameHUDPanel::SetCurrentScore(int p_score) {
    txtCurrentScore->text = ToText(p_score);
    LTweenScale::Play(&txtCurrentScore->object(), {.from = Vector3::ONE * 1.25f, .to = Vector3::ONE, .time = 0.2f, .replaceCurrentTween = true});
}

void RiderIvuduGameHUDPanel::ShowMeter(Sprite& p_meter, float p_fill) {
    p_meter.object().parent()->SetActive(p_fill > 0);
    p_meter.fill = p_fill;
}

void RiderIvuduGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    RiderIvuduPlayerController& player = *levelManager->playerController;
    player.EventUpdateLaserTimerMeter = Call<&RiderIvuduGameHUDPanel::OnUpdateLaserTimerMeter>(&*hud);
    player.EventUpdateMagnetTimerMeter = Call<&RiderIvuduGameHUDPanel::OnUpdateMagnetTimerMeter>(&*hud);
    levelManager->EventLevelGameOver = Call<&RiderIvuduGameController::OnShowGameOverUI>(this);
    levelManager->scoreManager->ScoreUpdated.Add(Call<&RiderIvuduGameHUDPanel::SetCurrentScore>(&*hud));
    levelManager->scoreManager->HighscoreUpdated.Add(Call<&RiderIvuduGameHUDPanel::SetBestScore>(&*hud));
    viewControl->pausePanel->EventPause = Call<&RiderIvuduLevelManager::PauseGame>(&*levelManager);
    shipSelectionUI->EventSelect.Add(Call<&RiderIvuduGameController::EventSelectShip>(this));
    levelManager->PrepareLevel();
}

void RiderIvuduGameController::ScreenReady() {
    const int best = levelManager->scoreManager->HighScore();
    Parent::ScreenReady();
    lblTitleBest->text = Text("BEST SCORE: ", best);
    hud->SetBestScore(best);
    Audio::PlayMusic("Detour");
}

void RiderIvuduGameController::ShowQuitPanel() {
    if (shipSelectionUI->object().isActive()) HideShipSelectUI();
    else Parent::ShowQuitPanel();
}

void RiderIvuduGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    viewControl->ShowPlayPanel();
    levelManager->scoreManager->Reset();
    levelManager->StartGame();
}

void RiderIvuduGameController::EventSelectShip() {
    HideShipSelectUI();
    levelManager->PrepareLevel();
}

void RiderIvuduGameController::OnShowGameOverUI() {
    constexpr float CRASH_SECONDS = 1;
    isGameOver = true;
    Audio::PauseMusic(true);
    CallLater(CRASH_SECONDS, Call<&RiderIvuduGameController::ShowGameOverUI>(this));
}

void RiderIvuduGameController::ShowGameOverUI() {
    const ScoreManager& score = *levelManager->scoreManager;
    lblEndScore->text = ToText(score.Score());
    lblEndBest->text = Text("BEST SCORE: ", score.HighScore());
    lblNewBest->SetActive(score.HasNewHighScore());
    viewControl->ShowCompletePanel();
}

void RiderIvuduGameController::OnUIReplayGame() {
    isGameOver = false;
    Audio::PauseMusic(false);
    viewControl->ShowPlayPanel();
    levelManager->RestartGame();
}

}  // namespace game::arcade::hoverrunner
