#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/render/Texture.h"

namespace engine {

class VideoDecoder;

// Plays a video into a texture, with its sound.
class VideoPlayer final : public Component {
    EXPOSE(VideoPlayer, Component, address, playsAtStart, volume, Play, Stop)
public:
    std::string address;        // a web address, or a file: "assets/Videos/Jump.mp4"
    std::string bearerToken;    // sent in a header, so that it appears in no address or error message
    bool playsAtStart = false;  // whenever it is enabled
    float volume = 1;

    Shared<Texture> texture;  // none until the video has started; each video has a texture of its own
    Signal<> EventStarted;    // the first picture is visible

    void Play() { PlayFrom(0); }
    void Pause(bool p_isPaused);
    void Seek(float p_progress);  // continues at that fraction of the video, which is opened again for that; only once its length is known
    void Stop();

    bool isPlaying() const { return film != nullptr; }  // also true while the video is being opened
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
    float start = 0, time = 0;  // the seconds that were skipped, and those that have been played since
    bool isPaused = false;
};

}  // namespace engine
