/*
 * Replaces the current scene by another behind an optional cover. LoadScene checks the name and
 * starts Load, which loads in the background, lets the scene open and finally destroys the
 * loader's object.
 */
#include "game/minigames/arcade/splineshooter/zwlib/ZWEasySceneLoader.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::arcade::splineshooter {

REGISTER(ZWEasySceneLoader)

void ZWEasySceneLoader::OnCreate() {
    instance = this;
    // Load still has to fade out the cover after the new scene has opened, so this object must
    // outlast the old scene.
    object().isKept = true;
    if (overlay) overlay->object().SetActive(false);
}

void ZWEasySceneLoader::LoadScene(const std::string& p_scene) {
    // The flag is never reset, so a loader loads one scene. A missing or unknown name returns
    // before it is set, and the call can be repeated.
    if (loadingStarted) return;
    if (!p_scene.empty()) {
        if (!SceneToLoad.empty()) DbLog::LogWarning("Scene To Load already set. Resetting it in LoadScene.");
        SceneToLoad = p_scene;
    }
    if (SceneToLoad.empty()) return DbLog::LogWarning("No scene to load.  Set the SceneToLoad value or pass a string into LoadScene");
    if (!Scenes::Has(SceneToLoad)) return DbLog::LogWarning(Text("There is no scene to load called \"", SceneToLoad, "\""));
    loadingStarted = true;
    StartRoutine(Load());
}

Routine ZWEasySceneLoader::Load() {
    const double start = Clock::time();
    if (overlay) {
        overlay->object().SetActive(true);
        co_await StartRoutine(Fade(0, 1, FadeInTime));
        co_await Seconds(PreloadDelay);
    }
    asynop = Scenes::LoadInBackground(SceneToLoad);
    asynop->isHeld = true;
    co_await Until([this] { return asynop->progress >= 0.9f || asynop->isFailed; });
    // The time includes the fade and PreloadDelay: with an overlay and the default values, about
    // half a second is added to the loading itself.
    loadSeconds = Clock::time() - start;
    co_await Seconds(ActivateDelay);
    ActivateLoadedScene();
    // A failure also ends the wait, so the cover does not stay on the screen.
    co_await Until([this] { return asynop->isDone || asynop->isFailed; });
    if (overlay) co_await StartRoutine(Fade(1, 0, FadeOutTime));
    object().Destroy();
}

void ZWEasySceneLoader::ActivateLoadedScene() {
    if (asynop) asynop->isHeld = false;
}

Routine ZWEasySceneLoader::Fade(float p_from, float p_to, float p_seconds) {
    // With a duration of 0 the loop is skipped, which avoids the division, and the final value is
    // set at once.
    for (float passed = 0; passed < p_seconds; passed += Clock::delta()) {
        overlay->alpha = Lerp(p_from, p_to, passed / p_seconds);
        co_await NextFrame();
    }
    overlay->alpha = p_to;
}

}  // namespace game::arcade::splineshooter
