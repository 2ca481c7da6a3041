#pragma once

#include <map>

#include "engine/audio/AudioSource.h"

namespace engine {

// An event in a piece of music: a note to hit, or the end. Times are in samples.
struct MusicEvent {
    int start = 0, end = 0;  // equal for events without a length
    std::string text;
};

// The events of a piece in named tracks, written step by step like its notes: { "step": 0.25, "lines": { "1_bass": ["a . b -", "songEnd"] } } A track
// may also name a sound. Its events are then the notes of that sound which players play along, and its end.
struct MusicEvents final : Asset {
    EXPOSE(MusicEvents, Asset, step, lines, scores)
public:
    static constexpr const char* SONG_END = "songEnd";

    float step = 0.25f;  // seconds
    std::map<std::string, std::vector<std::string>, std::less<>> lines;
    std::map<std::string, std::string, std::less<>> scores;  // the sound that each of these tracks is read from

    std::map<std::string, std::vector<MusicEvent>, std::less<>> tracks;  // in the order of their starts

    void Init() override;

private:
    static std::vector<MusicEvent> ReadScore(const std::string& p_sound);
};

struct MusicLayer {
    EXPOSE(MusicLayer, void, clip, events)
public:
    Shared<AudioClip> clip;
    Shared<MusicEvents> events;  // or none
};

// The stems of one piece of music, each with its own source and volume. Started in the same frame they stay sample-accurate, and their events fire
// as they are heard.
class LayeredMusic final : public Component {
    EXPOSE(LayeredMusic, Component, group, eventDelay)
public:
    static constexpr int ORDER = -10;  // runs early, so that other components read the new position in the same frame

    std::string group = "Music";  // the category whose volume applies to what is loaded next
    float eventDelay = 0;         // seconds by which events come later than what is heard

    void Load(const std::vector<MusicLayer>& p_layers);  // replaces the layers; nothing plays yet
    void Load(const Shared<MusicEvents>& p_events);      // adds to the events that are fired along with the music
    void Stop();                                         // stops and rewinds all layers

    Ref<AudioSource> source(int p_layer) const;   // empty beyond the last layer
    void SetVolume(int p_layer, float p_volume);  // has no effect beyond the last layer
    const std::vector<Shared<MusicEvents>>& events() const { return allEvents; }

    int position() const { return dispatched; }  // in samples: up to there all events have been dispatched
    int now() const;                             // in samples: what is heard while this frame is shown

    using Listener = Callback<void(const MusicEvent&)>;
    void AddListener(const std::string& p_track, Listener p_listener) { listeners[p_track].Add(std::move(p_listener)); }
    void RemoveListener(const std::string& p_track, const Listener& p_listener) { listeners[p_track].Remove(p_listener); }

    void OnFrame() override;

private:
    void Notify(int p_from, int p_to);

    std::vector<Ref<AudioSource>> sources;
    std::vector<Shared<MusicEvents>> allEvents;
    std::map<std::string, Signal<const MusicEvent&>> listeners;
    int dispatched = 0;
    bool isRunning = false;
};

}  // namespace engine
