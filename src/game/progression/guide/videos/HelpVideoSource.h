#pragma once

#include <optional>
#include <string>

#include "engine/ui/Sprite.h"
#include "engine/video/VideoPlayer.h"
#include "game/progression/guide/videos/HelpFilm.h"

namespace game {

// Plays a help video by its id into a picture: streamed when the configuration names an address, and otherwise, or when the stream does not
// start, as the built-in film.
class HelpVideoSource : public Component {
    EXPOSE(HelpVideoSource, Component, stream, screen)
public:
    Ref<VideoPlayer> stream;
    Ref<Picture> screen;  // a built-in film goes below it
    Signal<> EventVideoStarted;

    bool isSignedIn() const { return token.has_value(); }
    void SignIn(const std::string& p_token) { token = p_token; }

    void Play(const std::string& p_videoID);
    void Pause(bool p_isPaused);
    void Seek(float p_progress);  // and plays on from there
    void Stop();

    bool isPlaying() const { return film || stream->isPlaying() || isOpening; }  // also while it loads or is paused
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
