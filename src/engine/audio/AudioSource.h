#pragma once

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"

namespace engine {

// Plays one clip, from where its object is.
class AudioSource final : public Component {
    EXPOSE(AudioSource, Component, clip, group, volume, pitch, isMuted, isLooping, isEverywhere, playsAtStart, Play, Stop)
public:
    Shared<AudioClip> clip;
    std::string group = "SFX";  // the category whose volume applies
    float volume = 1, pitch = 1;
    bool isMuted = false;
    bool isLooping = false;     // even if the clip itself does not loop
    bool isEverywhere = false;  // as loud at any distance from the listener
    bool playsAtStart = false;  // whenever it is enabled
    bool isInStep = false;      // keeps together, to the sample, with all others of this kind that start in the same frame

    void Play();  // from the time given to SetTime, or from the beginning
    void Stop();
    void Pause(bool p_isPaused);
    void PlayOnce(const Shared<AudioClip>& p_clip, float p_volume = 1);  // on top of what this source is playing

    bool isPlaying() const { return sound && sound->isPlaying; }
    bool hasEnded() const { return wasStarted && !sound; }  // the clip was played to its end
    void SetTime(float p_seconds);                          // can be called before Play
    float time() const;                                     // in seconds; the end of the clip once it has been played
    float beginning() const { return startTime; }           // where in the clip it was started

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnLateFrame() override;

private:
    SoundStart FindStart() const;

    Ref<Sound> sound;
    float startTime = 0;
    bool wasStarted = false;
};

// The position from which 3D sound is heard; without one, the main camera's. The latest enabled one counts.
class AudioListener final : public Component {
    EXPOSE(AudioListener, Component)
public:
    static Ref<AudioListener> Current();

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
