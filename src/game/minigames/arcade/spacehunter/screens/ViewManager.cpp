/*
 * Holds what the screens share: parts that slide or grow into place, scene changes, and a ship on
 * display. A scene change does not load its target directly: it stores the name in a static string
 * and loads "Loading", whose controller reads that string when it starts and loads the target in
 * the background. The static string is what carries the name from one scene to the next.
 */
#include "game/minigames/arcade/spacehunter/screens/ViewManager.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"
#include "game/minigames/arcade/spacehunter/Easing.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(SlideIn)
REGISTER(ViewManager)
REGISTER(LoadingViewController)
REGISTER(Showcase)

void SlideIn::OnEnable() {
    // Puts the part at its starting place at once, where one that waits remains until Show is
    // called.
    Place(shown = 0);
    if (!waits) Show(true, delay);
}

// Starts at the current place, which may be halfway.
void SlideIn::Show(bool p_isShown, float p_delay) {
    // Only one routine may write shown. A part stopped at 0.4 on its way in leaves from 0.4,
    // without a jump, but still takes the full time.
    moving.Stop();
    const float from = shown, to = p_isShown ? 1.f : 0.f;
    moving = StartRoutine(Animate(
        seconds, LerpType::EaseInOutQuart,
        [this, from, to](float p_part) {
            shown = Lerp(from, to, p_part);
            Place(shown);
        },
        p_delay));
}

void SlideIn::Place(float p_part) const {
    // The object needs a child, since front() has nothing to return otherwise. With an offset of
    // 100, a part of 0.25 places the child at 75.
    SceneObject& content = *object().children().front();
    content.SetLocalPosition(offset * (1 - p_part));
    if (grows) content.SetLocalScale(Vector3::ONE * p_part);
}

void ViewManager::OnCreate() { Application::targetFrameRate = 60; }

void ViewManager::LoadScene(const std::string& p_scene, float p_delay) {
    LoadingViewController::targetScene = p_scene;
    // A scale left over from the current scene, such as that of a pause, must not reach the next
    // one.
    Clock::scale = 1;
    CallLater(p_delay, {this, [] { Scenes::Load("Loading"); }});
}

void ViewManager::LoadSceneAfterClick(const std::string& p_scene) {
    constexpr float CLICK_SECONDS = 0.2f;
    SoundManager::PlayButtonSound();
    LoadScene(p_scene, CLICK_SECONDS);
}

void ViewManager::Show(const std::vector<Ref<SlideIn>>& p_parts, bool p_isShown, float p_interval) {
    // When three parts leave at an interval of 0.12, the last goes at 0, the middle one at 0.12
    // and the first at 0.24 seconds.
    for (std::size_t i = 0; i < p_parts.size(); ++i)
        p_parts[p_isShown ? i : p_parts.size() - 1 - i]->Show(p_isShown, static_cast<float>(i) * p_interval);
}

void LoadingViewController::OnStart() { StartRoutine(Load()); }

Routine LoadingViewController::Load() {
    constexpr float SECONDS_PER_DOT = 0.05f;
    const Shared<SceneLoading> loading = Scenes::LoadInBackground(targetScene);
    // The dots run 1, 2, 3 and then 1 again, since 3 % 3 + 1 is 1.
    for (int dots = 1; !loading->isDone; dots = dots % 3 + 1) {
        loadingTxt->text = "LOADING" + std::string(static_cast<std::size_t>(dots), '.');
        // The bar starts half full and stands still until the progress passes 0.5.
        loadingSliderImg->fill = std::max(0.5f, loading->progress);
        co_await Seconds(SECONDS_PER_DOT);
    }
}

void Showcase::Show(const SceneObject& p_ship) const {
    ship->DestroyChildren();
    SceneObject& copy = p_ship.Instantiate(*ship);
    // The copy brings the layers of its source, so it and all below it take the layer of the
    // display.
    copy.SetLayer(ship->layer, SceneObject::Below::ALL);
    copy.SetActive(true);
}

void Showcase::OnFrame() { object().SetPosition(object().position() + Vector3::FORWARD * (speed * Clock::delta())); }

}  // namespace game::arcade::spacehunter
