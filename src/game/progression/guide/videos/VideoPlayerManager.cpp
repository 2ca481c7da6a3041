/*
 * Checks whether a help video is available, opens its player on the current screen and closes the
 * player it finds in the scene.
 */
#include "game/progression/guide/videos/VideoPlayerManager.h"

#include "engine/resources/Templates.h"
#include "game/core/ScreenBase.h"
#include "game/net/GameSessionManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerItem.h"

namespace game {

bool VideoPlayerManager::HasVideo(const std::string& p_videoID) {
    // With a stream address set, any non-empty ID passes, whether or not there is a built-in film
    // for it.
    return !p_videoID.empty() && (!VideoConfig::streamAddress.empty() || !VideoConfig::GetFilmPath(p_videoID).empty());
}

void VideoPlayerManager::PlayVideo(const std::string& p_videoID) {
    if (!HasVideo(p_videoID)) return;
    // Without a current screen the player goes straight into the scene.
    SceneObject& parent = ScreenBase::current ? ScreenBase::current->object() : SceneObject::Scene();
    const auto player = Templates::Instantiate<VideoPlayerItem>("UI/Help/VideoPlayerHelp", parent);
    if (!player) return;
    player->PlayVideo(p_videoID);
    GameSessionManager::UpdateHelpVideoData();
}

void VideoPlayerManager::CloseVideo() {
    if (const auto player = SceneObject::FindFirst<VideoPlayerItem>()) player->CloseVideoHelp();
}

}  // namespace game
