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
    bool playsAtStart = false;  // whenever it is enabled
    float volume = 1;

    Shared<Texture> texture;  // none until the film has started; each film has one of its own
    Signal<> EventStarted;    // its first picture is there

    void Play();  // from the beginning
    void Stop();

    bool isPlaying() const { return film != nullptr; }  // also while it is being opened
    float progress() const;                             // 0 to 1

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnFrame() override;

private:
    void Show(const Image& p_picture);

    std::shared_ptr<VideoDecoder> film;
    Shared<AudioStream> sound;
    Ref<AudioSource> source;
    float time = 0;  // seconds of the film
};

}  // namespace engine
