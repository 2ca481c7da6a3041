/*
 * Keeps the score, the power-up meters and the panels of the hover runner up to date. Score
 * changes reach the HUD through the events that Init connects, while ShowOnly refreshes the
 * results each time the panel changes.
 */
#include "game/minigames/arcade/hoverrunner/RiderIvuduViewController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduSoundConfig.h"
#include "game/ui/tweens/LTweens.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduGameHUDPanel)
REGISTER(RiderIvuduViewController)

void RiderIvuduGameHUDPanel::SetCurrentScore(int p_score) {
    txtCurrentScore->text = ToText(p_score);
    // A new score replaces a tween that is still running, so that quick points do not leave two of
    // them working on the same scale.
    LTweenScale::Play(&txtCurrentScore->object(), {.from = Vector3::ONE * 1.25f, .to = Vector3::ONE, .time = 0.2f, .replaceCurrentTween = true});
}

void RiderIvuduGameHUDPanel::ShowMeter(Sprite& p_meter, float p_fill) {
    // The switch is on the parent, so an empty meter disappears together with its background.
    p_meter.object().parent()->SetActive(p_fill > 0);
    p_meter.fill = p_fill;
}

void RiderIvuduViewController::Init() {
    Parent::Init();
    scores->ScoreUpdated.Add(Call<&RiderIvuduGameHUDPanel::SetCurrentScore>(&*gameHUDPanel));
    scores->HighscoreUpdated.Add(Call<&RiderIvuduGameHUDPanel::SetBestScore>(&*gameHUDPanel));
}

void RiderIvuduViewController::OnDirectExitMenuPanel() {
    Audio::Play(RiderIvuduSoundConfig::UI_SELECT);
    exitMenuPanel->SetActive(true);
}

void RiderIvuduViewController::OnCloseExitMenu() {
    Audio::Play(RiderIvuduSoundConfig::UI_TOGGLE);
    exitMenuPanel->SetActive(false);
}

void RiderIvuduViewController::ShowOnly(const Ref<SceneObject>& p_panel) {
    const std::string best = Text("BEST SCORE: ", scores->HighScore());
    // The texts are set before the parent class switches panels, so that no old result is seen.
    gameHUDPanel->SetBestScore(scores->HighScore());
    lblTitleBest->text = lblEndBest->text = best;
    lblEndScore->text = ToText(scores->Score());
    lblNewBest->SetActive(scores->HasNewHighScore());
    // Without a panel nothing is logged. One that is neither the start nor the play panel counts
    // as game over.
    if (p_panel)
        DbLog::Log(p_panel == startPanel ? "Show_TitleScreenLayout" : p_panel == playPanel ? "Show_PlayingGameLayout" : "Show_GameOverLayout");
    Parent::ShowOnly(p_panel);
}

}  // namespace game::arcade::hoverrunner
