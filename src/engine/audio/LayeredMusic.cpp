/*
 * Turns written lines, or the notes of a sound, into tracks of events timed in samples, and hands
 * these to listeners while the stems of a piece play. Loading gives each layer an audio source and
 * collects the events. Each frame then takes the time of the source that is farthest ahead and
 * sends out what starts between the last dispatched sample and the new one.
 */
#include "engine/audio/LayeredMusic.h"

#include <algorithm>

#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Steps.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(MusicEvents)
REGISTER(MusicLayer)
REGISTER(LayeredMusic)

static int ToSamples(float p_seconds) { return static_cast<int>(std::lround(p_seconds * Samples::RATE)); }

void MusicEvents::Init() {
    for (const auto& [name, parts] : lines) {
        const std::string line = Join(parts, " ");
        for (const auto& [text, start, length] : Steps(line).symbols) {
            // A symbol of one step ends where it starts. One that starts at step 2 and is 2 long
            // lasts, with a step of 0.25, from 0.5 to 1 second.
            const auto from = static_cast<float>(start), to = static_cast<float>(length == 1 ? start : start + length);
            tracks[name].push_back({ToSamples(from * step), ToSamples(to * step), std::string(text)});
        }
    }
    for (const auto& [name, sound] : scores) tracks[name] = ReadScore(sound);
}

// Reads the notes of a sound as events. Long notes become holds, which end a little before the next note, since that may need the same finger.
std::vector<MusicEvent> MusicEvents::ReadScore(const std::string& p_sound) {
    constexpr float LONG = 0.7f;  // seconds
    const SoundRecipe* recipe = SoundRecipe::Find(p_sound);
    if (!recipe) throw DataError(Text("there is no sound ", p_sound));
    std::vector<MusicEvent> events;
    for (const SoundCue& cue : recipe->WriteCues())
        events.push_back({ToSamples(cue.start), ToSamples(cue.length < LONG ? cue.start : cue.start + cue.length - recipe->step), cue.key});
    events.push_back({ToSamples(recipe->length()), ToSamples(recipe->length()), SONG_END});
    return events;
}

void LayeredMusic::Load(const std::vector<MusicLayer>& p_layers) {
    Stop();
    allEvents.clear();
    // Sources are reused and never removed. Those beyond the new layers lose their clip, by which
    // source() knows that they are unused.
    for (std::size_t i = 0; i < std::max(sources.size(), p_layers.size()); ++i) {
        if (i == sources.size()) sources.push_back(&object().Add<AudioSource>());
        AudioSource& source = *sources[i];
        source.group = group;
        source.isEverywhere = source.isInStep = true;
        source.volume = 1;
        source.clip = i < p_layers.size() ? p_layers[i].clip : nullptr;
        if (source.clip) source.clip->Prepare();
    }
    for (const MusicLayer& layer : p_layers)
        if (layer.events) Load(layer.events);
}

void LayeredMusic::Load(const Shared<MusicEvents>& p_events) { allEvents.push_back(p_events); }

void LayeredMusic::Stop() {
    for (const auto& source : sources) source->Stop();
    dispatched = 0;
    isRunning = false;
}

Ref<AudioSource> LayeredMusic::source(int p_layer) const {
    // A negative layer becomes a huge index here, so it fails the bounds check like one beyond the
    // end.
    const auto index = static_cast<std::size_t>(p_layer);
    return index < sources.size() && sources[index]->clip ? sources[index] : nullptr;
}

void LayeredMusic::SetVolume(int p_layer, float p_volume) {
    if (const auto found = source(p_layer)) found->volume = p_volume;
}

// Playback has gone on by one frame since the last events were dispatched.
int LayeredMusic::now() const {
    const bool isPlaying = std::ranges::any_of(sources, [](const auto& p_source) { return p_source->isPlaying(); });
    return isRunning && isPlaying ? dispatched + ToSamples(Clock::awakeDelta()) : dispatched;
}

void LayeredMusic::OnFrame() {
    float time = -1, beginning = 0;  // of the layer that is farthest ahead
    for (const auto& source : sources)
        if ((source->isPlaying() || source->hasEnded()) && source->time() > time) {
            time = source->time();
            beginning = source->beginning();
        }
    const int now = ToSamples(time - eventDelay);
    if (time < 0 || now < 0) return;
    // Both ends of a range count, so the next one begins a sample later: after 4800, a frame at
    // 5600 sends 4801 to 5600.
    const int from = isRunning ? dispatched + 1 : ToSamples(beginning);
    isRunning = true;
    if (now < from) return;
    // Set before the listeners run: they read the new position, and if one calls Stop or Load, its
    // reset to 0 is not overwritten.
    dispatched = now;
    Notify(from, now);
}

void LayeredMusic::Notify(int p_from, int p_to) {
    // The copy also keeps the old events alive, and the rest of this range is still sent from
    // them.
    const std::vector<Shared<MusicEvents>> present = allEvents;  // a listener may load the next piece
    for (const auto& events : present)
        for (const auto& [name, track] : events->tracks)
            for (const MusicEvent& event : track)
                if (event.start >= p_from && event.start <= p_to) listeners[name](event);
}

}  // namespace engine
