/*
 * Animates the title and the labels of the game. PanelFadeToolkit crossfades two widgets in an
 * endless routine, while the text and number labels advance a little in each frame until they
 * reach their end.
 */
#include "game/minigames/arcade/splineshooter/QuorvexScreens.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWEasySceneLoader.h"

namespace game::arcade::splineshooter {

REGISTER(PanelFadeToolkit)
REGISTER(SceneLogic_Start)
REGISTER(ScaleFadeText)
REGISTER(ZWLabelValueIndicator)

Routine PanelFadeToolkit::Alternate() {
    EnemyInfo->alpha = 1;
    HighScores->alpha = 0;
    while (true) {
        co_await Seconds(2.5f);
        // Waiting for the fade keeps the two fades from overlapping. One full cycle takes 2.5 + 1
        // + 4 + 1 = 8.5 seconds.
        co_await StartRoutine(Fade(true));
        co_await Seconds(4);
        co_await StartRoutine(Fade(false));
    }
}

Routine PanelFadeToolkit::Fade(bool p_toHighScores) {
    Widget &from = p_toHighScores ? *EnemyInfo : *HighScores, &to = p_toHighScores ? *HighScores : *EnemyInfo;
    for (float left = 1; left > 0; left -= Clock::delta()) {
        from.alpha = left;
        to.alpha = 1 - left;
        co_await NextFrame();
    }
    // The last frame seldom lands exactly on 0, so the final values are set here.
    from.alpha = 0;
    to.alpha = 1;
}

void SceneLogic_Start::OnFrame() {
    if (Input::RawAxis("Fire1") == 0) return;
    ZWEasySceneLoader::instance->LoadScene();
    Input::ResetAxes();
}

void ScaleFadeText::OnEnable() {
    scaleMult = 1;
    object().SetLocalScale(Vector3::ONE);
    object().Get<Label>()->color = Color();
    object().Get<Label>()->alpha = 1;
}

void ScaleFadeText::OnFrame() {
    constexpr float GROWTH = 10, FADE = 0.75f;  // a second
    scaleMult += Clock::delta() * GROWTH;
    if (scaleMult <= MaxScale) object().SetLocalScale(Vector3::ONE * scaleMult);
    // scaleMult goes on growing beyond MaxScale, which keeps the fade running. With a MaxScale of
    // 5, fading begins at 3.75 after about 0.28 seconds, growth stops at 0.4 seconds, and the text
    // hides itself about 1.3 seconds after the fade began.
    if (scaleMult <= MaxScale * 0.75f) return;
    float& alpha = object().Get<Label>()->alpha;
    alpha = std::max(0.f, alpha - FADE * Clock::delta());
    if (alpha == 0) object().SetActive(false);
}

void ZWLabelValueIndicator::SetValue(int p_value, bool p_immediate) {
    targetIntValue = p_value;
    if (p_value == 0 || IntIncrement == 0 || p_immediate) ShowValue(p_value);
}

void ZWLabelValueIndicator::OnFrame() {
    if (currIntValue == targetIntValue) return;
    const int next = currIntValue + IntIncrement;
    // The limit prevents overshooting: from 95 with a step of 10, a target of 100 shows 100. A
    // target that lies against the direction of the step is reached in a single frame.
    ShowValue(IntIncrement < 0 ? std::max(next, targetIntValue) : std::min(next, targetIntValue));
}

void ZWLabelValueIndicator::ShowValue(int p_value) {
    currIntValue = p_value;
    ValueText->text = ToText(p_value);
}

}  // namespace game::arcade::splineshooter
