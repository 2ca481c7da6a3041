#pragma once

#include "engine/ui/Sprite.h"
#include "game/core/SceneLoader.h"

namespace game {

// The loading screen: clouds cover the old scene, and uncover the new one.
class CloudCoverLoader : public SceneLoader {
    EXPOSE(CloudCoverLoader, SceneLoader, uiContainer, uiProgress)
public:
    Ref<Widget> uiContainer;  // its alpha is the opacity of the clouds
    Ref<Sprite> uiProgress;

    static Ref<SceneLoader> LoadScene(const std::string& p_scene, bool p_async);
    static CloudCoverLoader& ShowClosed();  // for a scene that is still being prepared

    void OpenCloudAnimation();
    void CloseCloudAnimation();
    void SetCloudOpenPosition();
    void SetCloudClosePosition();
    void ShowLoadingProgress(float p_progress) override;

private:
    static CloudCoverLoader& Make();
    void StartLoadAnimation() override;
    void Fade(float p_from, float p_to);
};

}  // namespace game
