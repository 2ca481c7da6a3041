/*
 * Brings the samples of a clip, rendered from a recipe or given, into an audio buffer, and passes
 * streamed samples on to voices. Prepare starts this and Take makes the buffer and notes the
 * session of the speakers. A buffer counts only in that session; in a later one Prepare has to
 * make it again. Begin hands the buffer to a voice, so the clip should be ready by then.
 */
#include "engine/audio/AudioClip.h"

#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Speakers.h"
#include "engine/audio/Voice.h"
#include "engine/object/Background.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(AudioClip)

AudioClip::AudioClip(const SoundRecipe& p_recipe, int p_variant)
    : recipe(&p_recipe), variant(p_variant), seconds(p_recipe.duration()), isLoop(p_recipe.loops) {}
AudioClip::AudioClip(Samples p_samples) : samples(std::move(p_samples)), seconds(samples.seconds()) {}
AudioClip::~AudioClip() {
    // A buffer of an earlier session is left alone, as its number means nothing in the current
    // one. A stream's buffer stays 0, so nothing is deleted for it.
    if (AudioClip::isReady()) Voice::DeleteBuffer(buffer);
}

bool AudioClip::isReady() const { return buffer != 0 && session == Speakers::session(); }

Shared<AudioClip> AudioClip::Find(const std::string& p_name) {
    const SoundRecipe* recipe = SoundRecipe::Find(p_name);
    return recipe ? Of(*recipe, 0) : nullptr;
}

Shared<AudioClip> AudioClip::Of(const SoundRecipe& p_recipe, int p_variant) {
    static auto& clips = *new std::map<std::pair<const SoundRecipe*, int>, std::weak_ptr<AudioClip>>;
    static auto& kept = *new std::vector<Shared<AudioClip>>;  // short clips stay in memory, since they are played often; music would take too much
    // The weak pointer lets a long clip go once nobody uses it, and the next call makes a new one.
    // A clip of 9 seconds is also put in kept and stays.
    std::weak_ptr<AudioClip>& known = clips[{&p_recipe, p_variant}];
    if (const std::shared_ptr<AudioClip> clip = known.lock()) return clip;
    const Shared<AudioClip> clip = std::make_shared<AudioClip>(p_recipe, p_variant);
    if (clip->length() < 10) kept.push_back(clip);
    known = clip;
    return clip;
}

void ReadField(const Value& p_value, const Scope&, Shared<AudioClip>& p_field) {
    p_field = p_value.isAbsent() ? nullptr : AudioClip::Find(p_value.As<std::string>());
    if (!p_field && !p_value.isAbsent()) throw DataError(Text("there is no sound ", p_value.As<std::string>()));
}

void AudioClip::Prepare() {
    // While a rendering is under way, further calls must not start a second one.
    if (!Speakers::isOpen() || isReady() || isRendering) return;
    if (!recipe) return Take(samples);
    if (Speakers::isHidden()) return Take(Synthesizer::Render(*recipe, variant));
    isRendering = true;
    // The captured self keeps the clip alive until Take has run, even if all other owners drop it
    // meanwhile.
    Background::Run([self = std::static_pointer_cast<AudioClip>(shared_from_this())](const std::stop_token& p_stop) {
        return [self, rendered = Synthesizer::Render(*self->recipe, self->variant, p_stop)] { self->Take(rendered); };
    });
}

void AudioClip::Take(const Samples& p_samples) {
    // Cleared before the check below, or a clip whose device was lost could never be prepared
    // again.
    isRendering = false;
    if (!Speakers::isOpen()) return;  // the device has been unplugged meanwhile
    buffer = Voice::MakeBuffer(p_samples);
    session = Speakers::session();
}

void AudioClip::Begin(Voice& p_voice, bool p_loops, float p_time) { p_voice.SetBuffer(buffer, seconds, p_loops, p_time); }

// ---- Streams

void AudioStream::Write(Samples p_samples) {
    // Counts the samples even when they are dropped for want of a device, so the written time
    // keeps growing.
    end += p_samples.seconds();
    if (Speakers::isOpen()) waiting.push_back(std::move(p_samples));
}

// Another voice, as of a new audio device, goes on with the samples that the last one has not got.
void AudioStream::Begin(Voice& p_voice, bool, float) {
    // With 5 seconds written and 0.5 still waiting, the voice starts at 4.5.
    float start = end;
    for (const Samples& samples : waiting) start -= samples.seconds();
    p_voice.SetStart(start);
    GoOn(p_voice);
}

void AudioStream::GoOn(Voice& p_voice) {
    for (const Samples& samples : std::exchange(waiting, {})) p_voice.Write(samples);
}

}  // namespace engine
