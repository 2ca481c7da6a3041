/*
 * Plays a clip through a Playback and passes volume and pitch on to it every late frame. While no
 * sound is playing, startTime holds the position: SetTime sets it, Play starts from it, and Stop
 * puts it back to 0.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Playback.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(AudioSource)
REGISTER(AudioListener)

SoundStart AudioSource::FindStart() const { return isEverywhere ? SoundStart() : SoundStart{.source = &object()}; }

void AudioSource::Play() {
    // Stop also clears startTime, so playing again without SetTime begins at 0.
    if (wasStarted) Stop();
    if (!clip || !isOn()) return;
    SoundStart start = FindStart();
    start.offset = startTime;
    Playback& playback = Playback::Add(clip->id, group, clip, start);
    playback.isInStep = isInStep;
    playback.loops = playback.loops || isLooping;
    sound = &playback;
    wasStarted = true;
    // Applies volume and pitch at once instead of at the next late frame.
    OnLateFrame();
}

void AudioSource::Stop() {
    if (sound) sound->Stop();
    sound = nullptr;
    startTime = 0;
    wasStarted = false;
}

void AudioSource::Pause(bool p_isPaused) {
    if (sound) sound->Pause(p_isPaused);
}

void AudioSource::PlayOnce(const Shared<AudioClip>& p_clip, float p_volume) {
    SoundStart start = FindStart();
    start.volume = isMuted ? 0 : volume * p_volume;
    // The playback is not kept in sound, so Stop, Pause and later volume changes do not reach it.
    if (p_clip && isOn()) Playback::Add(p_clip->id, group, p_clip, start);
}

void AudioSource::SetTime(float p_seconds) {
    // Asked before Stop, which ends the sound; startTime is set after it, since Stop clears it.
    const bool goesOn = isPlaying();
    Stop();
    startTime = p_seconds;
    if (goesOn) Play();
}

float AudioSource::time() const {
    if (hasEnded()) return clip ? clip->length() : 0;
    return sound ? sound->time() : startTime;
}

void AudioSource::OnEnable() {
    if (playsAtStart) Play();
}

void AudioSource::OnLateFrame() {
    if (!sound) return;
    sound->volume = isMuted ? 0 : std::clamp(volume, 0.f, 1.f);
    sound->pitch = pitch;
}

static std::vector<Ref<AudioListener>> listeners;

// The listener enabled last counts, and when it is disabled the one before takes over again.
Ref<AudioListener> AudioListener::Current() { return listeners.empty() ? nullptr : listeners.back(); }
void AudioListener::OnEnable() { listeners.push_back(this); }
void AudioListener::OnDisable() { std::erase(listeners, Ref<AudioListener>(this)); }

}  // namespace engine
