#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/progression/guide/videos/HelpVideoSource.h"

namespace game {

// The full-screen player of one help video, with its caption and controls. It closes itself at the end.
class VideoPlayerItem : public Component {
    EXPOSE(VideoPlayerItem, Component, videoController, label, loaderObj, blackObj, playBtn, seekObj, closeBtn, playIcon, HideButton, CloseVideoHelp,
           OnUIClickPlay, OnUISeek)
public:
    Ref<HelpVideoSource> videoController;
    Ref<Label> label;                      // the caption
    Ref<SceneObject> loaderObj, blackObj;  // cover the picture until the video starts
    Ref<SceneObject> playBtn, seekObj, closeBtn;
    Ref<Sprite> playIcon;

    void PlayVideo(const std::string& p_videoID);
    void HideButton();  // shows or hides the controls
    void CloseVideoHelp();
    void OnUIClickPlay();
    void OnUISeek();

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void OnVideoStarted() { ShowCover(false); }
    void ShowCover(bool p_show);
    void ShowControls(bool p_show);

    Ref<Slider> seekBar;
    bool hasControls = true, isSeeking = false, isClosed = false;
};

}  // namespace game
