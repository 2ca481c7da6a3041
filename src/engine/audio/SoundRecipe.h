#pragma once

#include <map>

#include "engine/maths/Curve.h"
#include "engine/object/ClassInfo.h"

namespace engine {

// One oscillator of an instrument. Times are in seconds, intervals in semitones.
struct SoundWave {
    EXPOSE(SoundWave, void, shape, ratio, volume, attack, decay, release, slide, vibrato, wobble, rate, filter, cutoff, resonance, sweep)
public:
    enum class Shape { SINE, TRIANGLE, SAW, SQUARE, NOISE };
    enum class Filter { NONE, LOW, BAND, HIGH };  // what it lets through

    Shape shape = Shape::SINE;
    float ratio = 1;  // of its pitch to that of the note
    float volume = 1;
    float attack = 0.002f;
    float decay = 0;              // what is struck fades away in that time; 0: it lasts as long as its note
    float release = 0.03f;        // and this much longer
    Curve slide{{Curve::Key()}};  // away from its pitch, over the time since it began
    float vibrato = 0;            // to and fro
    float wobble = 0;             // how much its pitch and loudness wander by chance, 0 to 1
    float rate = 5;               // how often a second they do
    Filter filter = Filter::NONE;
    float cutoff = 1;             // of the filter, as a multiple of the wave's pitch
    float resonance = 0.7f;       // how narrow it is
    Curve sweep{{Curve::Key()}};  // of the filter alone
};

// What one instrument plays in a sound or a piece of music.
struct SoundPart {
    EXPOSE(SoundPart, void, volume, pan, low, scatter, shuffle, keys)
public:
    std::string notes;
    float volume = 1;
    float pan = 0;           // -1 is left, 1 right
    std::string low = "C4";  // from where upwards a chord's notes are taken
    int scatter = 0;         // so many of the notes, picked by chance, at any time
    bool shuffle = false;    // the notes change places by chance
    std::string keys;        // on which somebody plays along, from the lowest notes to the highest

    const std::vector<SoundWave>* instrument = nullptr;
};

struct SoundNote {
    const SoundPart* part;
    float start, length;  // in seconds
    float pitch;          // in semitones; 60 is C4
    float volume;
    bool isSoft;
};

// A note for somebody who plays along.
struct SoundCue {
    float start, length;  // in seconds
    std::string key;
};

// A sound or a piece of music as assets/Sounds describe it. docs/sounds.md tells the form of the files.
struct SoundRecipe {
    EXPOSE(SoundRecipe, void, category, volume, pitch, spread, loops, resumes, variants, step, swing, seconds, chords, bar, echo, reverb, pieces)
public:
    std::string category = "SFX";
    float volume = 1;                 // all of a category come out equally loud, and then this loud
    float pitch = 0;                  // played higher, in semitones
    float spread = 0.2f;              // and each time a little higher or lower, at most by this
    bool loops = false;               // the end goes over into the beginning
    bool resumes = false;             // as music, it goes on from where it was stopped last
    int variants = 1;                 // with other chances, one of which is played each time
    float step = 0.1f;                // seconds for each symbol of a line
    float swing = 0;                  // the part of a step by which every second one comes late
    float seconds = 0;                // shorter lines start again until then; 0: as long as the longest
    std::string chords;               // likewise, each for a bar
    int bar = 8;                      // steps
    float echo = 0;                   // seconds until it comes back, quieter each time
    float reverb = 0;                 // how much of it comes back from the walls
    std::vector<std::string> pieces;  // others that are played one after the other in its place

    std::vector<SoundPart> parts;

    // By any of its names; none when nothing is called that.
    static const SoundRecipe* Find(std::string_view p_name);
    static const std::map<std::string, SoundRecipe>& All();  // by the names that head them
    static SoundRecipe Parse(const std::string& p_text);     // one without a file

    float length() const;    // in seconds, without what rings on
    float duration() const;  // with it
    std::vector<SoundNote> Write(int p_variant) const;
    std::vector<SoundCue> WriteCues() const;  // the loud notes of all parts with keys, by their starts

private:
    int steps() const;
};

}  // namespace engine
