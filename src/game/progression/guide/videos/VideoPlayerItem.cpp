/*
 * Drives the on-screen player of a help video. PlayVideo shows the controls and the cover and
 * hands the id to the HelpVideoSource, which OnFrame then polls to update the seek bar, the icon
 * and the caption. CloseVideoHelp stops the video and destroys the player's object. The shared
 * VideoPlayerManager::isPlaying is set when a video is opened and reset when it is closed.
 */
#include "game/progression/guide/videos/VideoPlayerItem.h"

#include <utility>

#include "engine/object/Register.h"
#include "engine/ui/Sprite.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"

namespace game {

REGISTER(VideoPlayerItem)

void VideoPlayerItem::OnCreate() {
    videoController->EventVideoStarted.Add(Call<&VideoPlayerItem::OnVideoStarted>(this));
    seekBar = seekObj ? seekObj->Get<Slider>() : nullptr;
    if (seekBar) seekBar->EventChange.Add({this, [this](float) { isSeeking = true; }});
}

void VideoPlayerItem::PlayVideo(const std::string& p_videoID) {
    if (p_videoID.empty()) return;
    ShowControls(true);
    ShowCover(true);
    VideoPlayerManager::isPlaying = true;
    if (!videoController->isSignedIn()) videoController->SignIn(VideoConfig::accessToken);
    videoController->Play(p_videoID);
}

void VideoPlayerItem::ShowCover(bool p_show) {
    for (const Ref<SceneObject>& cover : {loaderObj, blackObj})
        if (cover) cover->SetActive(p_show);
}

void VideoPlayerItem::ShowControls(bool p_show) {
    hasControls = p_show;
    for (const Ref<SceneObject>& control : {playBtn, seekObj, closeBtn})
        if (control) control->SetActive(p_show);
}

void VideoPlayerItem::OnFrame() {
    constexpr float NEARLY_OVER = 0.99f;
    // isPlaying() also holds while the video is loading or paused, so neither closes the player. A
    // film of 60 seconds closes at 59.4.
    if (!videoController->isPlaying() || videoController->progress() >= NEARLY_OVER) return CloseVideoHelp();
    // The bar follows the video until the player moves it; from then on it keeps the chosen
    // position until OnUISeek has used it.
    if (seekBar && !isSeeking) seekBar->Set(videoController->progress(), false);
    if (playIcon) playIcon->spriteName = videoController->isPaused() ? "play" : "pause";
    if (!label) return;
    label->text = videoController->caption();
    label->object().parent()->SetActive(!label->text.empty());
}

void VideoPlayerItem::HideButton() { ShowControls(!hasControls); }

void VideoPlayerItem::OnUIClickPlay() { videoController->Pause(!videoController->isPaused()); }

void VideoPlayerItem::OnUISeek() {
    isSeeking = false;
    videoController->Seek(seekBar->value);
}

void VideoPlayerItem::CloseVideoHelp() {
    // Only the first call acts. As isClosed stays set, OnDestroy then leaves the shared flag
    // alone, which another player may have set again by that time.
    if (std::exchange(isClosed, true)) return;
    VideoPlayerManager::isPlaying = false;
    videoController->Stop();
    object().Destroy();
}

// Resets the flag if the scene ends before the video is closed.
void VideoPlayerItem::OnDestroy() {
    if (!isClosed) VideoPlayerManager::isPlaying = false;
}

}  // namespace game
