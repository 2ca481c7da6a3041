#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

// A stub for adverts. The game shows none, so no advert is ever ready, and requests do nothing.
class AdvertController : public Component {
    EXPOSE(AdvertController, Component, enableTestMode)
public:
    static constexpr const char *bannerAdPlacementID = "banner", *videoAdPlacementID = "video", *rewardedVideoAdPlacementID = "rewardedVideo";

    bool enableTestMode = false;

    static bool IsInterstitialReady() { return false; }
    static bool IsRewardedVideoReady() { return false; }
    void ShowBanner(float /*p_delay*/) {}
    void HideBanner(bool /*p_destroyBanner*/) {}
    void ShowInterstitial(float /*p_delay*/) {}
    void ShowRewardedVideo(float /*p_delay*/) {}
};

}  // namespace game::arcade::spacehunter
