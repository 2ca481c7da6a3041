#pragma once

#include <optional>
#include <string>

#include "engine/ui/Sprite.h"
#include "engine/video/VideoPlayer.h"
#include "game/progression/guide/videos/HelpFilm.h"

namespace game {

// Plays a help video by its id. It is streamed if the configuration has an address; without one, or if the stream does not start, the built-in film
// is played.
class HelpVideoSource : public Component {
    EXPOSE(HelpVideoSource, Component, stream, screen)
public:
    Ref<VideoPlayer> stream;
    Ref<Picture> screen;  // the parent of a built-in film
    Signal<> EventVideoStarted;

    bool isSignedIn() const { return token.has_value(); }
    void SignIn(const std::string& p_token) { token = p_token; }

    void Play(const std::string& p_videoID);
    void Pause(bool p_isPaused);
    void Seek(float p_progress);  // and continues to play
    void Stop();

    bool isPlaying() const { return film || stream->isPlaying() || isOpening; }  // also while it is loading or paused
    bool isPaused() const { return paused; }
    float progress() const { return film ? film->progress() : stream->progress(); }  // 0 to 1
    std::string caption() const { return film ? film->caption() : ""; }

    void OnFrame() override;

private:
    void OnStreamStarted();
    void PlayFilm();

    std::optional<std::string> token;
    std::string videoID;
    Ref<HelpFilm> film;
    bool isOpening = false, paused = false;
};

}  // namespace game
