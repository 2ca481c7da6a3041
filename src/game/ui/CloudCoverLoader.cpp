/*
 * Hides a change of scene behind clouds by fading the alpha of uiContainer, from 0 to 1 to close
 * and from 1 to 0 to open. Both ways go through Fade, which sets isDoingAnimation and passes the
 * end of the tween to OnAnimationComplete. ShowClosed skips the fade and starts with opaque clouds
 * and a full progress bar.
 */
#include "game/ui/CloudCoverLoader.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Touches.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(CloudCoverLoader)

static constexpr float CLOUD_SECONDS = 0.5f;

CloudCoverLoader& CloudCoverLoader::Make() {
    CloudCoverLoader& cover = *Templates::Instantiate<CloudCoverLoader>("Loader/CloudCoverLoader");
    cover.object().SetPosition({0, 0, -1000});
    return cover;
}

Ref<SceneLoader> CloudCoverLoader::LoadScene(const std::string& p_scene, bool p_async) {
    // During a load, p_scene is ignored and the running loader is returned, so no second cover is
    // made.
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

// Opens the clouds. The buttons of the scene can be tapped as soon as it becomes visible.
void CloudCoverLoader::OpenCloudAnimation() {
    if (const Ref<TouchArea> area = uiContainer->object().Get<TouchArea>()) area->enabled = false;
    Fade(1, 0);
}

void CloudCoverLoader::SetCloudOpenPosition() { uiContainer->alpha = 0; }
void CloudCoverLoader::SetCloudClosePosition() { uiContainer->alpha = 1; }

void CloudCoverLoader::ShowLoadingProgress(float p_progress) { uiProgress->fill = p_progress; }

void CloudCoverLoader::Fade(float p_from, float p_to) {
    isDoingAnimation = true;
    // Set at once, so that the first visible frame does not depend on when the tween first runs.
    uiContainer->alpha = p_from;
    // Ignoring the time scale lets the clouds move even while the game is paused with a time scale
    // of 0.
    LTweenAlphaUIWidget::Play(uiContainer,
                              {.from = p_from, .to = p_to, .time = CLOUD_SECONDS, .onComplete = Call<&CloudCoverLoader::OnAnimationComplete>(this)})
        ->ignoresTimeScale = true;
}

}  // namespace game
