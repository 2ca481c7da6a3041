/*
 * Changes scenes directly or behind a loader object. With a loader, StartLoadScene starts the
 * animation, and WaitLoadScene waits until OnAnimationComplete clears isDoingAnimation. Then the
 * old screen is told to clean up, the new scene is announced, and loading begins. While current is
 * set, new requests are not carried out.
 */
#include "game/core/SceneLoader.h"

#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/ScreenBase.h"
#include "game/core/WorldUIEventId.h"

namespace game {

REGISTER(SceneLoader)

int SceneLoader::GetScreenType(std::string_view p_scene) {
    // The order matters, since the position plus one is the type: "ScreenGameLobby" matches the
    // third prefix and gives 3, whatever its case.
    static constexpr const char* PREFIXES[] = {"screenworld", "screenspace", "screengame"};
    const std::string scene = ToLower(p_scene);
    for (int i = 0; i < 3; ++i)
        if (scene.starts_with(PREFIXES[i])) return i + 1;
    return 0;
}

static void Announce(const std::string& p_scene) {
    EventManager::DispatchEvent(SceneLoader::EVENT_LOAD_SCREEN, p_scene, SceneLoader::GetScreenType(p_scene));
}
static void Log(const std::string& p_scene, bool p_async) { DbLog::Log(Text(p_async ? "Load scene async: " : "Load scene: ", p_scene)); }

void SceneLoader::LoadScene(const std::string& p_scene, bool p_async) {
    if (isLoadingScene()) return;
    Log(p_scene, p_async);
    Announce(p_scene);
    if (p_async) Scenes::LoadInBackground(p_scene);
    else Scenes::Load(p_scene);
}

Ref<SceneLoader> SceneLoader::LoadScene(const std::string& p_scene, const Ref<SceneObject>& p_loader, bool p_async) {
    if (isLoadingScene()) return current;
    if (!p_loader) {
        LoadScene(p_scene, p_async);
        return nullptr;
    }
    // The object must carry a SceneLoader, as the result is used at once.
    current = p_loader->Get<SceneLoader>();
    current->StartLoadScene(p_scene, p_async);
    return current;
}

void SceneLoader::StartLoadScene(const std::string& p_scene, bool p_async) {
    Log(p_scene, p_async);
    nextScene = p_scene;
    object().SetActive(true);
    // Has to come before the routine, which waits only while isDoingAnimation is set; otherwise
    // the old scene would go before it is covered.
    StartLoadAnimation();
    StartRoutine(WaitLoadScene(p_async));
    EventManager::DispatchEvent(WorldUIEventId::PANEL_OVERLAY, true);
}

// The loader is destroyed with the old scene. If the new scene fails to load, the loader removes itself, so that the player is not stuck behind the
// cover.
Routine SceneLoader::WaitLoadScene(bool p_async) {
    co_await Until([this] { return !isDoingAnimation; });
    if (const Ref<ScreenBase> screen = ScreenBase::current) Guard(*screen, [&] { screen->CallDestroy(); });
    Announce(nextScene);
    try {
        if (!p_async) {
            Scenes::Load(nextScene);
            // Cleared by hand, so that the next request is not taken for one during a running
            // change.
            current = nullptr;
            co_return;
        }
        const Shared<SceneLoading> loading = Scenes::LoadInBackground(nextScene);
        // A failure ends the loop as well, so the loader is removed in either case.
        while (!loading->isDone && !loading->isFailed) {
            ShowLoadingProgress(loading->progress);
            co_await NextFrame();
        }
        object().Destroy();
    } catch (...) {
        object().Destroy();
        throw;
    }
}

void SceneLoader::OnAnimationComplete() {
    // This lets WaitLoadScene go on, so an override has to call this method or clear the flag
    // itself.
    isDoingAnimation = false;
    EventAnimationComplete();
    if (isDestroyWhenDoneAnimation) object().Destroy();
}

}  // namespace game
