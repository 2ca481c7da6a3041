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
    enum class Filter { NONE, LOW, BAND, HIGH };  // low-pass, band-pass, high-pass

    Shape shape = Shape::SINE;
    float ratio = 1;  // the frequency of the wave, relative to that of the note
    float volume = 1;
    float attack = 0.002f;
    float decay = 0;              // for struck and plucked sounds, which fade out however long the note is; 0: sounds until the note ends
    float release = 0.03f;        // fades it out after the end of the note
    Curve slide{{Curve::Key()}};  // the pitch envelope: semitones over seconds
    float vibrato = 0;            // its depth
    float wobble = 0;             // the depth of a random modulation of pitch and volume, 0 to 1
    float rate = 5;               // of vibrato and wobble, per second
    Filter filter = Filter::NONE;
    float cutoff = 1;             // as a multiple of the wave's frequency
    float resonance = 0.7f;       // the Q factor: a higher one makes the filter narrower
    Curve sweep{{Curve::Key()}};  // the envelope of the cutoff: semitones over seconds
};

// What one instrument plays in a sound or a piece of music.
struct SoundPart {
    EXPOSE(SoundPart, void, volume, pan, low, scatter, shuffle, keys)
public:
    std::string notes;
    float volume = 1;
    float pan = 0;           // -1 is left, 1 right
    std::string low = "C4";  // the lowest pitch for the notes of chords
    int scatter = 0;         // above 0: plays that many of its notes, each picked at random, at random times
    bool shuffle = false;    // plays the notes in random order
    std::string keys;        // for games in which players play along: "a b c" from the lowest notes to the highest

    const std::vector<SoundWave>* instrument = nullptr;
};

struct SoundNote {
    const SoundPart* part;
    float start, length;  // in seconds
    float pitch;          // in semitones; 60 is C4
    float volume;
    bool isSoft;
};

// A note that the player has to hit in a rhythm game.
struct SoundCue {
    float start, length;  // in seconds
    std::string key;
};

// A sound or a piece of music as assets/Sounds describe it. docs/sounds.md tells the form of the files.
struct SoundRecipe {
    EXPOSE(SoundRecipe, void, category, volume, pitch, spread, loops, resumes, variants, step, swing, seconds, chords, bar, echo, reverb, pieces)
public:
    std::string category = "SFX";
    float volume = 1;                 // applied after all sounds of a category have been made equally loud
    float pitch = 0;                  // semitones by which it is transposed
    float spread = 0.2f;              // semitones: each playback is detuned at random by this much at most
    bool loops = false;               // without a seam
    bool resumes = false;             // as music, it goes on from where it was stopped last
    int variants = 1;                 // renderings with different random seeds, of which each playback picks one
    float step = 0.1f;                // seconds for each symbol of a line
    float swing = 0;                  // the part of a step by which every second one comes late
    float seconds = 0;                // the length, to which shorter lines are repeated; 0: that of the longest line
    std::string chords;               // one for each bar; they are repeated as well
    int bar = 8;                      // steps
    float echo = 0;                   // its delay in seconds
    float reverb = 0;                 // the amount of reverb
    std::vector<std::string> pieces;  // a playlist in place of a sound of its own

    std::vector<SoundPart> parts;

    static const SoundRecipe* Find(std::string_view p_name);  // by any of its names; nullptr for an unknown one
    static const std::map<std::string, SoundRecipe>& All();   // by their main names
    static SoundRecipe Parse(const std::string& p_text);

    float length() const;    // in seconds, up to the end of the last step
    float duration() const;  // with the release, echo and reverb after it
    std::vector<SoundNote> Write(int p_variant) const;
    std::vector<SoundCue> WriteCues() const;  // the loud notes of all parts with keys, by their starts

private:
    int steps() const;
};

}  // namespace engine
