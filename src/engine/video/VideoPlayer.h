#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/render/Texture.h"

namespace engine {

class VideoDecoder;

// Plays a video into a texture, with its sound.
class VideoPlayer final : public Component {
    EXPOSE(VideoPlayer, Component, address, playsAtStart, volume, Play, Stop)
public:
    std::string address;        // on the web, or a file: "assets/Videos/Jump.mp4"
    std::string bearerToken;    // sent in a header, so that no address or error message holds it
    bool playsAtStart = false;  // whenever it is enabled
    float volume = 1;

    Shared<Texture> texture;  // none until the film has started; each film has one of its own
    Signal<> EventStarted;    // its first picture is there

    void Play() { PlayFrom(0); }
    void Pause(bool p_isPaused);
    void Seek(float p_progress);  // opens the film again at that part of it, once its length is known
    void Stop();

    bool isPlaying() const { return film != nullptr; }  // also while it is being opened
    float progress() const;                             // 0 to 1

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnFrame() override;

private:
    void PlayFrom(float p_seconds);
    void Show(const Image& p_picture);

    std::shared_ptr<VideoDecoder> film;
    Shared<AudioStream> sound;
    Ref<AudioSource> source;
    float start = 0, time = 0;  // seconds that were left out, and that have been played since
    bool isPaused = false;
};

}  // namespace engine
