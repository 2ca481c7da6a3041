#include "game/core/SceneLoader.h"

#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"
#include "engine/resources/Templates.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/ScreenBase.h"
#include "game/ui/LTweens.h"

namespace game {

REGISTER(SceneLoader)
REGISTER(CloudCoverLoader)

int SceneLoader::GetScreenType(std::string_view p_scene) {
    static constexpr const char* PREFIXES[] = {"screenworld", "screenspace", "screengame"};
    const std::string scene = ToLower(p_scene);
    for (int i = 0; i < 3; ++i)
        if (scene.starts_with(PREFIXES[i])) return i + 1;
    return 0;
}

static void Announce(const std::string& p_scene) { EventManager::DispatchEvent("LOAD_SCREEN", p_scene, SceneLoader::GetScreenType(p_scene)); }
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
    current = p_loader->Get<SceneLoader>();
    current->StartLoadScene(p_scene, p_async);
    return current;
}

void SceneLoader::StartLoadScene(const std::string& p_scene, bool p_async) {
    Log(p_scene, p_async);
    nextScene = p_scene;
    object().SetActive(true);
    StartLoadAnimation();
    StartRoutine(WaitLoadScene(p_async));
    EventManager::DispatchEvent("WORLDUI.PANEL_OVERLAY", true);
}

// The loader goes with the old scene. When there is no new one, it goes alone: nobody is left behind a cover, nor in a scene that
// cannot clean up.
Routine SceneLoader::WaitLoadScene(bool p_async) {
    co_await Until([this] { return !isDoingAnimation; });
    if (const Ref<ScreenBase> screen = ScreenBase::current) Guard(*screen, [&] { screen->CallDestroy(); });
    Announce(nextScene);
    try {
        if (!p_async) {
            Scenes::Load(nextScene);
            current = nullptr;
            co_return;
        }
        const Shared<SceneLoading> loading = Scenes::LoadInBackground(nextScene);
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
    isDoingAnimation = false;
    EventAnimationComplete();
    if (isDestroyWhenDoneAnimation) object().Destroy();
}

// ---- The clouds

static constexpr float CLOUD_SECONDS = 0.5f;

CloudCoverLoader& CloudCoverLoader::Make() {
    CloudCoverLoader& cover = *Templates::Instantiate<CloudCoverLoader>("Loader/CloudCoverLoader");
    cover.object().SetPosition({0, 0, -1000});
    return cover;
}

Ref<SceneLoader> CloudCoverLoader::LoadScene(const std::string& p_scene, bool p_async) {
    return isLoadingScene() ? currentLoader() : SceneLoader::LoadScene(p_scene, &Make().object(), p_async);
}

CloudCoverLoader& CloudCoverLoader::ShowClosed() {
    CloudCoverLoader& cover = Make();
    cover.object().SetActive(true);
    cover.SetCloudClosePosition();
    cover.ShowLoadingProgress(1);
    return cover;
}

void CloudCoverLoader::StartLoadAnimation() {
    CloseCloudAnimation();
    ShowLoadingProgress(0);
}

void CloudCoverLoader::CloseCloudAnimation() { Fade(0, 1); }
void CloudCoverLoader::OpenCloudAnimation() { Fade(1, 0); }
void CloudCoverLoader::SetCloudOpenPosition() { uiContainer->alpha = 0; }
void CloudCoverLoader::SetCloudClosePosition() { uiContainer->alpha = 1; }
void CloudCoverLoader::ShowLoadingProgress(float p_progress) { uiProgress->fill = p_progress; }

void CloudCoverLoader::Fade(float p_from, float p_to) {
    isDoingAnimation = true;
    uiContainer->alpha = p_from;
    LTweenAlphaUIWidget::Play(uiContainer,
                              {.from = p_from, .to = p_to, .time = CLOUD_SECONDS, .onComplete = Call<&CloudCoverLoader::OnAnimationComplete>(this)});
}

}  // namespace game
