/*
 * Handles the choice of a stage and the delayed changes of scene. The selector derives stars from
 * the stored high scores, enables the start button when there are enough, and hands the scene's
 * name to ZODLoadLevel. The three public loading functions share the routine Wait, which runs the
 * transition and then the action. ZODStage connects the same loader to the buttons of a running
 * stage.
 */
#include "game/minigames/arcade/dizavurod/ZODStageSelector.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"

namespace game::arcade::dizavurod {

REGISTER(ZODLoadLevel)
REGISTER(Stage)
REGISTER(ZODStageSelector)
REGISTER(ZODStage)

// ---- From scene to scene

void ZODLoadLevel::LoadLevel() {
    StartRoutine(Wait({this, [this] { Scenes::Load(levelName); }}));
}

void ZODLoadLevel::RestartLevel() {
    StartRoutine(Wait({this, [] { Scenes::Load(Scenes::active()); }}));
}

void ZODLoadLevel::LoadURL() {
    StartRoutine(Wait({this, [this] { Application::OpenWebPage(urlName); }}, true));
}

Routine ZODLoadLevel::Wait(Callback<void()> p_then, bool p_waitsForGame) {
    // While one transition runs, further requests are ignored, so a double click loads once.
    if (std::exchange(isLoading, true)) co_return;
    if (transitionEffect) transitionEffect->SetActive(true);
    Audio::Play(soundLoad);
    const double end = Clock::realTime() + loadDelay;
    co_await Until([end, p_waitsForGame] { return Clock::realTime() >= end && !(p_waitsForGame && Clock::scale == 0); });
    isLoading = false;
    // The time scale is restored before the action, so a scene loaded from a pause doesn't start
    // frozen.
    Clock::scale = 1;
    p_then();
}

// ---- The choice of a stage

int ZODStageSelector::StarsOf(const Stage& p_stage) const { return std::clamp(p_stage.highscore() / scoreForStar, 0, maximumStars); }

// Each stage adds at most maximumStars. With 100 points a star and at most 3, scores of 250 and
// 900 give 2 + 3 = 5.
int ZODStageSelector::totalStars() const {
    int stars = 0;
    for (const Stage& stage : stages) stars += StarsOf(stage);
    return stars;
}

void ZODStageSelector::ChangeStage(int p_step) {
    // Adding the count keeps the remainder from being negative: with 5 stages, a step of -1 from
    // stage 0 gives 4.
    const int count = static_cast<int>(stages.size()), number = (currentStage().Get() + p_step + count) % count;
    const Stage& stage = stages[static_cast<std::size_t>(number)];
    const int missing = stage.starsToUnlock - totalStars();
    // A locked stage is stored as the current one as well. Only the disabled button prevents its
    // start.
    currentStage().Set(number);
    starBar->Show(StarsOf(stage), maximumStars);
    highScoreText->text = ToText(stage.highscore());
    starTextObject->text = missing > 0 ? Text("GET ", missing, " STARS") : stage.stageName;
    buttonStartGame->enabled = missing <= 0;
}

void ZODStageSelector::StartGame() {
    loader->levelName = stages[static_cast<std::size_t>(currentStage().Get())].sceneName;
    loader->LoadLevel();
}

void ZODStage::OnStart() {
    viewControl->EventReplayGame = Call<&ZODLoadLevel::RestartLevel>(&*loader);
    // Completing loads the scene named in the loader's levelName, whereas a replay reloads the
    // active one.
    viewControl->EventCompleteGame = Call<&ZODLoadLevel::LoadLevel>(&*loader);
    viewControl->Init();
    viewControl->ShowPlayPanel();
}

}  // namespace game::arcade::dizavurod
