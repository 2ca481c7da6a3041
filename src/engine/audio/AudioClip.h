#pragma once

#include "engine/audio/Synthesizer.h"
#include "engine/object/ClassInfo.h"

namespace engine {

class Voice;

// An audio clip: a sound of assets/Sounds by one of its names, "Forest" or "ui_exit", or given samples.
class AudioClip : public Asset {
    EXPOSE(AudioClip, Asset)
public:
    AudioClip() = default;  // silence
    AudioClip(const SoundRecipe& p_recipe, int p_variant);
    explicit AudioClip(Samples p_samples);
    ~AudioClip() override;

    // Returns the shared clip of that name, or none for an unknown name.
    static Shared<AudioClip> Find(const std::string& p_name);
    static Shared<AudioClip> Of(const SoundRecipe& p_recipe, int p_variant);

    virtual float length() const { return seconds; }
    bool loops() const { return isLoop; }
    const void* origin() const { return recipe ? static_cast<const void*>(recipe) : this; }  // the same for all variants of a sound

    // Starts rendering the clip in the background. Without this call, that happens at its first playback.
    void Prepare();
    virtual bool isReady() const;

    virtual void Begin(Voice& p_voice, bool p_loops, float p_time);
    virtual void GoOn(Voice&) {}  // once a frame

private:
    void Take(const Samples& p_samples);

    const SoundRecipe* recipe = nullptr;
    int variant = 0;
    Samples samples;  // those given to the constructor; empty for a sound of assets/Sounds
    float seconds = 0;
    bool isLoop = false, isRendering = false;
    unsigned buffer = 0;  // the OpenAL buffer
    int session = 0;      // the Speakers::session that the buffer belongs to
};

// Streamed audio, such as a video's. The producer writes a little ahead of playback.
class AudioStream final : public AudioClip {
public:
    void Write(Samples p_samples);
    float written() const { return end; }  // in seconds

    float length() const override { return 1e9f; }  // it plays until it is stopped
    bool isReady() const override { return true; }
    void Begin(Voice& p_voice, bool, float) override;
    void GoOn(Voice& p_voice) override;

private:
    std::vector<Samples> waiting;
    float end = 0;
};

void ReadField(const Value& p_value, const Scope&, Shared<AudioClip>& p_field);  // its name

}  // namespace engine
