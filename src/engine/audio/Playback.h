#pragma once

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/Voice.h"

namespace engine {

// The listener's transform. Without a listener, every sound is at distance 0.
struct ListenerPose {
    bool isThere = false;
    Vector3 position;
    Quaternion rotation;
};

// A playing clip. It keeps its own time, and holds a real voice only while it is among the loudest (voice virtualisation).
class Playback final : public Sound {
public:
    static std::vector<std::unique_ptr<Playback>>& All();  // in the order in which they were started
    static Playback& Add(std::string p_id, std::string p_category, const Shared<AudioClip>& p_clip, const SoundStart& p_start);

    Playback(std::string p_id, std::string p_category, Shared<AudioClip> p_clip, const SoundStart& p_start);
    ~Playback() override { FallSilent(); }

    float time() const override { return std::max(played, 0.f); }
    void Stop(float p_fadeSeconds = 0) override;
    void Pause(bool p_isPaused, float p_fadeSeconds = 0) override;
    void Detach() override;

    void Advance(float p_seconds);
    bool isOver() const;

    float LoudnessAt(const ListenerPose& p_ear) const;                                         // 0 while it waits or is paused
    float partLeft() const { return loops ? 1 : std::max(0.f, 1 - played / clip->length()); }  // the fraction that is still to be heard
    Voice* Speak(const ListenerPose& p_ear, float p_categoryVolume);                           // returns its voice if that has to be started
    void FallSilent();
    static void EndSilentVoices();  // once a frame
    static void EndAllVoices();     // the sounds continue without voices

    const Shared<AudioClip> clip;
    const double due;  // Clock::realTime() at which it begins
    bool loops;
    // See AudioSource::isInStep. Such a sound always keeps its voice, and if its clip is rendered late, it starts at the position of the others.
    bool isInStep = false;
    bool isDouble = false;    // it began together with one that is heard, and stays silent when that ends a little earlier
    Ref<Playback> successor;  // the next piece of music; this one plays on until that has been rendered

private:
    void Follow();
    void Fade(float p_level, float p_seconds);
    void Run(float p_seconds);
    bool isPaused() const { return level == 0 && levelGoal == 0; }
    bool isRendered() const;
    Vector3 PlaceBefore(const ListenerPose& p_ear) const;  // the position of the sound relative to the listener

    Ref<SceneObject> source;
    bool isAttached;
    std::optional<Vector3> position;
    bool hasBegun = false;
    float played;  // seconds of the clip
    float level = 1, levelGoal = 1, levelSpeed = 0;
    std::unique_ptr<Voice> voice;
    bool isHeard = false;  // whether its voice has reported a time yet
};

}  // namespace engine
