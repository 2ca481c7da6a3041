#pragma once

#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"
#include "game/core/EventId.h"

namespace game {

// Changes the scene behind a loading screen. Its animation covers the old scene, which is then destroyed, and shows the progress of loading the new
// one. Only one change runs at a time; a request for another one returns the current loader.
class SceneLoader : public Component {
    EXPOSE(SceneLoader, Component, OnAnimationComplete)
public:
    static constexpr EventId<std::string, int> EVENT_LOAD_SCREEN{"LOAD_SCREEN"};  // the scene's name, and its GetScreenType

    Callback<void()> EventAnimationComplete;

    static Ref<SceneLoader> LoadScene(const std::string& p_scene, const Ref<SceneObject>& p_loader, bool p_async);
    static void LoadScene(const std::string& p_scene, bool p_async);  // at once, without a loading screen

    static bool isLoadingScene() { return bool(current); }
    static Ref<SceneLoader> currentLoader() { return current; }
    static const std::string& nextLoadingScene() { return nextScene; }
    static int GetScreenType(std::string_view p_scene);  // 1: realm, 2: space, 3: game, 0: anything else

    void DestroyWhenDoneAnimation() { isDestroyWhenDoneAnimation = true; }
    virtual void OnAnimationComplete();
    virtual void ShowLoadingProgress(float /*p_progress*/) {}

protected:
    virtual void StartLoadAnimation() { isDoingAnimation = true; }  // call OnAnimationComplete at its end

    bool isDoingAnimation = false;

private:
    void StartLoadScene(const std::string& p_scene, bool p_async);
    Routine WaitLoadScene(bool p_async);

    static inline Ref<SceneLoader> current;  // the loader of the current change
    static inline std::string nextScene;
    bool isDestroyWhenDoneAnimation = false;
};

}  // namespace game
