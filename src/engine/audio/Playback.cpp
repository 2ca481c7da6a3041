#include "engine/audio/Playback.h"

#include "engine/audio/Speakers.h"

namespace engine {

// Distances in metres between which sounds fade. A camera is about ten metres from its player, so what happens there has full volume.
static constexpr float NEAR = 10, FAR = 120;

std::vector<std::unique_ptr<Playback>>& Playback::All() {
    static std::vector<std::unique_ptr<Playback>> all;
    return all;
}

Playback& Playback::Add(std::string p_id, std::string p_category, const Shared<AudioClip>& p_clip, const SoundStart& p_start) {
    return *All().emplace_back(std::make_unique<Playback>(std::move(p_id), std::move(p_category), p_clip, p_start));
}

Playback::Playback(std::string p_id, std::string p_category, Shared<AudioClip> p_clip, const SoundStart& p_start)
    : Sound(std::move(p_id), std::move(p_category)),
      clip(std::move(p_clip)),
      due(Clock::realTime() + p_start.delay),
      loops(clip->loops()),
      source(p_start.source),
      isAttached(p_start.source),
      position(p_start.position),
      played(std::max(p_start.offset, 0.f)) {
    volume = std::clamp(p_start.volume, 0.f, 1.f);
    level = 0;
    Fade(1, p_start.fadeIn);
}

// A sound that starts in this frame fades like any other; one with a delay is cancelled.
void Playback::Stop(float p_fadeSeconds) {
    isPlaying = false;
    Fade(0, Clock::realTime() >= due ? p_fadeSeconds : 0);
}

void Playback::Pause(bool p_isPaused, float p_fadeSeconds) {
    if (isPlaying) Fade(p_isPaused ? 0 : 1, p_fadeSeconds);
}

void Playback::Fade(float p_level, float p_seconds) {
    levelGoal = p_level;
    levelSpeed = p_seconds > 0 ? 1 / p_seconds : 0;
    if (p_seconds <= 0) level = p_level;
}

void Playback::Detach() {
    Follow();
    isAttached = false;
    source = nullptr;
}

void Playback::Follow() {
    if (source) position = source->position();
}

// ---- Time

void Playback::Advance(float p_seconds) {
    if (isAttached && !source) Stop();
    Follow();
    clip->Prepare();
    // The frame in which a scene is loaded skips no fade. A stopped sound also fades while its clip is still being rendered, and may never be heard.
    constexpr float LONGEST_STEP = 0.1f;  // seconds
    const float goal = successor && successor->isPlaying && !successor->isRendered() ? 1 : levelGoal;
    if (hasBegun || !isPlaying) level = MoveTowards(level, goal, levelSpeed * std::min(p_seconds, LONGEST_STEP));
    if (hasBegun) Run(p_seconds);
    else hasBegun = Clock::realTime() >= due - 1e-4f && (isRendered() || isInStep);
}

bool Playback::isRendered() const { return clip->isReady() || !Speakers::isOpen(); }

void Playback::Run(float p_seconds) {
    if (isPaused()) return;
    played += p_seconds * pitch;
    const float length = clip->length();
    if (voice && voice->isStarted()) {  // the clock of the device is authoritative, but moves in small steps
        const float ahead = voice->time() - played, error = loops ? std::remainder(ahead, length) : ahead;
        played += isHeard && std::abs(error) < 0.1f ? 0.1f * error : error;
        isHeard = true;
    }
    if (loops && played >= length) played = std::fmod(played, length);
}

bool Playback::isOver() const { return (!isPlaying && isPaused()) || (hasBegun && !loops && played >= clip->length()); }

// ---- Volume and position

Vector3 Playback::PlaceBefore(const ListenerPose& p_ear) const {
    return position && p_ear.isThere ? p_ear.rotation.inverse() * (*position - p_ear.position) : Vector3();
}

float Playback::LoudnessAt(const ListenerPose& p_ear) const {
    if (!hasBegun || isPaused()) return 0;
    const float distance = PlaceBefore(p_ear).length();
    return volume * level * NEAR / std::max(distance, NEAR) * std::clamp((FAR - distance) / NEAR, 0.f, 1.f);
}

Voice* Playback::Speak(const ListenerPose& p_ear, float p_categoryVolume) {
    if (!hasBegun || !clip->isReady()) return nullptr;
    if (!voice) {
        voice = std::make_unique<Voice>();
        isHeard = false;
        clip->Begin(*voice, loops, played);
    }
    clip->GoOn(*voice);
    const Vector3 place = PlaceBefore(p_ear);
    const float clarity = std::min(1.5f * NEAR / std::max(place.length(), NEAR), 1.f);
    voice->Tune(LoudnessAt(p_ear) * p_categoryVolume, pitch, clarity, place);
    if (isPaused()) voice->Pause();
    return isPaused() || voice->isStarted() ? nullptr : voice.get();
}

// ---- The end of a voice. Cut off in the middle of a wave, it would click: the device needs a moment to turn it down.

namespace {

struct EndingVoice {
    Shared<AudioClip> clip;
    std::unique_ptr<Voice> voice;
    double end;  // the real time at which the voice is silent
};
std::vector<EndingVoice> endingVoices;

}  // namespace

void Playback::FallSilent() {
    constexpr float SECONDS = 0.06f;
    if (voice && voice->Mute()) endingVoices.push_back({clip, std::move(voice), Clock::realTime() + SECONDS});
    voice.reset();
}

void Playback::EndSilentVoices() {
    std::erase_if(endingVoices, [](const EndingVoice& p_ending) { return Clock::realTime() > p_ending.end; });
}

void Playback::EndAllVoices() {
    for (const auto& sound : All()) sound->voice.reset();
    endingVoices.clear();
}

}  // namespace engine
