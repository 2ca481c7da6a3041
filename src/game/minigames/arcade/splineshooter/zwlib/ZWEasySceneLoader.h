#pragma once

#include <string>

#include "engine/resources/Scenes.h"
#include "engine/ui/Widget.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

// Fades in a cover, loads a scene behind it, and fades the cover out over the new scene.
class ZWEasySceneLoader : public Component {
    EXPOSE(ZWEasySceneLoader, Component, SceneToLoad, PreloadDelay, ActivateDelay, FadeInTime, FadeOutTime, overlay)
public:
    static inline Ref<ZWEasySceneLoader> instance;  // the latest one

    std::string SceneToLoad;
    float PreloadDelay = 0.25f, ActivateDelay = 0.25f;  // seconds before and after loading
    float FadeInTime = 0.25f, FadeOutTime = 0.25f;      // seconds
    Ref<Widget> overlay;                                // below its object; without an overlay, nothing fades

    bool isLoading() const { return loadingStarted; }
    float loadProgress() const { return asynop ? asynop->progress : -1; }  // 0 to 1, -1 before it begins

    float loadTime() const { return loadSeconds; }  // seconds from the request until the scene was loaded

    void LoadScene(const std::string& p_scene = "");  // by default SceneToLoad
    void ActivateLoadedScene();                       // does not wait any longer

    void OnCreate() override;

private:
    Routine Load();
    Routine Fade(float p_from, float p_to, float p_seconds);

    Shared<SceneLoading> asynop;
    bool loadingStarted = false;
    float loadSeconds = 0;
};

}  // namespace game::arcade::splineshooter
