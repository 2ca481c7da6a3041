#pragma once

#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Changes the scene behind a loader: its animation hides the old scene, which is torn down then, and shows how far the new one is. One
// change runs at a time; whoever asks for another meanwhile gets the loader of the first.
class SceneLoader : public Component {
    EXPOSE(SceneLoader, Component, OnAnimationComplete)
public:
    static constexpr std::string_view EVENT_LOAD_SCREEN = "LOAD_SCREEN";  // scene name, GetScreenType of it

    Callback<void()> EventAnimationComplete;

    static Ref<SceneLoader> LoadScene(const std::string& p_scene, const Ref<SceneObject>& p_loader, bool p_async);
    static void LoadScene(const std::string& p_scene, bool p_async);  // without a loader and without further ado

    static bool isLoadingScene() { return bool(current); }
    static Ref<SceneLoader> currentLoader() { return current; }
    static const std::string& nextLoadingScene() { return nextScene; }
    static int GetScreenType(std::string_view p_scene);  // 1 a realm, 2 space, 3 a game, 0 anything else

    void DestroyWhenDoneAnimation() { isDestroyWhenDoneAnimation = true; }
    virtual void OnAnimationComplete();
    virtual void ShowLoadingProgress(float /*p_progress*/) {}

protected:
    virtual void StartLoadAnimation() { isDoingAnimation = true; }  // until OnAnimationComplete

    bool isDoingAnimation = false;

private:
    void StartLoadScene(const std::string& p_scene, bool p_async);
    Routine WaitLoadScene(bool p_async);

    static inline Ref<SceneLoader> current;  // of the change that is running
    static inline std::string nextScene;
    bool isDestroyWhenDoneAnimation = false;
};

}  // namespace game
