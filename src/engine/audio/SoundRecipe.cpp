/*
 * Turns the text of a recipe into timed notes, and these into the cues of a rhythm game. For each
 * part a PartWriter splits the line into symbols, lays them out over the steps of the whole sound
 * and resolves names or chord numbers to pitches. All parts share one random generator and append
 * to one list, so their order influences the random choices. The length comes from the seconds,
 * else the chords, else the longest line.
 */
#include "engine/audio/SoundRecipe.h"

#include <algorithm>
#include <array>
#include <random>
#include <set>
#include <utility>

#include "engine/audio/Steps.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(SoundWave)
REGISTER(SoundPart)
REGISTER(SoundRecipe)

namespace {

// ---- Pitches, in semitones

int ReadPitchClass(std::string_view& p_name) {
    static constexpr std::array CLASSES = {9, 11, 0, 2, 4, 5, 7};  // from A to G
    if (p_name.empty() || p_name[0] < 'A' || p_name[0] > 'G') throw DataError(Text("\"", p_name, "\" is no note"));
    int pitch = CLASSES[static_cast<std::size_t>(p_name[0] - 'A')];
    p_name.remove_prefix(1);
    for (; !p_name.empty() && (p_name[0] == '#' || p_name[0] == 'b'); p_name.remove_prefix(1)) pitch += p_name[0] == '#' ? 1 : -1;
    // Not wrapped to 0 to 11: Cb is -1, so that Cb4 becomes 59, just below C4 at 60.
    return pitch;
}

int ReadPitch(std::string_view p_name) {  // "C4", "Bb3"
    // Has to come first, since it removes the letter and accidentals and leaves only the octave.
    // "Bb3" gives 10 + 12 * 4 = 58.
    const int pitch = ReadPitchClass(p_name);
    return pitch + 12 * (FromText<int>(p_name) + 1);
}

struct Chord {
    int root;
    std::vector<int> tones;  // semitones above the root

    explicit Chord(std::string_view p_name) : root(ReadPitchClass(p_name)) {
        static const std::map<std::string_view, std::vector<int>> KINDS = {{"", {0, 4, 7}},       {"m", {0, 3, 7}},      {"7", {0, 4, 7, 10}},
                                                                           {"m7", {0, 3, 7, 10}}, {"M7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},
                                                                           {"sus2", {0, 2, 7}},   {"sus4", {0, 5, 7}}};
        const auto kind = KINDS.find(p_name);
        if (kind == KINDS.end()) throw DataError(Text("there is no chord \"", p_name, "\""));
        tones = kind->second;
    }

    // The first, second ... tone in the octave above a pitch; those after the last one are an octave higher.
    int At(int p_number, int p_low) const {
        const auto count = static_cast<int>(tones.size());
        const int tone = root + tones[static_cast<std::size_t>((p_number - 1) % count)];
        // The remainder of a negative number is negative, hence the second one. For a C chord
        // above G3 (55), note 5 is the second tone, E: 55 + 9 = 64, and an octave more for the
        // second round, 76.
        return p_low + ((tone - p_low) % 12 + 12) % 12 + 12 * ((p_number - 1) / count);
    }
};

// ---- Notes

// Reads the line of one part into notes with their times, pitches and volumes.
class PartWriter {
public:
    PartWriter(const SoundRecipe& p_recipe, const SoundPart& p_part, int p_steps, std::minstd_rand& p_chance, std::vector<SoundNote>& p_notes)
        : recipe(p_recipe), part(p_part), steps(p_steps), chance(p_chance), notes(p_notes), line(p_part.notes) {
        // A step in the line of chords is a whole bar, so a chord that is 2 long is entered twice.
        for (const auto& symbol : Steps(p_recipe.chords).symbols)
            chords.insert(chords.end(), static_cast<std::size_t>(symbol.length), Chord(symbol.text));
    }

    void Write() {
        if (line.symbols.empty()) throw DataError("there are no notes");
        if (part.shuffle) Shuffle();
        if (part.scatter > 0) return Scatter();
        const bool isRepeated = recipe.seconds > 0 || !chords.empty();
        // A line of 6 steps in a sound of 16 starts at 0, 6 and 12, and its last round is cut
        // after 4 steps. Without a set length or chords there is one round.
        for (int first = 0; first < steps; first += isRepeated ? line.count : steps)
            for (const auto& symbol : line.symbols)
                if (first + symbol.start < steps) Add(symbol.text, first + symbol.start, std::min(symbol.length, steps - first - symbol.start));
    }

private:
    void Shuffle() {
        // Only the texts change places, so the rhythm stays as written.
        for (std::size_t i = line.symbols.size() - 1; i > 0; --i) std::swap(line.symbols[i].text, line.symbols[chance() % (i + 1)].text);
    }

    void Scatter() {
        for (int i = 0; i < part.scatter; ++i) {
            const auto& symbol = line.symbols[chance() % line.symbols.size()];
            // Written at step 0, so there is no swing, and chord numbers refer to the first bar's
            // chord.
            Add(symbol.text, 0, symbol.length);
            notes.back().start = RandomFraction() * static_cast<float>(steps) * recipe.step;
        }
    }

    void Add(std::string_view p_symbol, int p_step, int p_length) {
        // With a step of 0.1 and a swing of 0.3, step 3 starts at 0.33 seconds instead of 0.3. The
        // length stays the same.
        const float late = p_step % 2 == 1 ? recipe.swing : 0;
        const float start = (static_cast<float>(p_step) + late) * recipe.step, length = static_cast<float>(p_length) * recipe.step;
        for (const std::string_view name : Split(p_symbol, "+")) {
            const bool isSoft = name[0] >= 'a' && name[0] <= 'z';
            notes.push_back(
                {&part, start, length, PitchOf(name, p_step), part.volume * (isSoft ? 0.5f : 1.f) * (0.9f + 0.1f * RandomFraction()), isSoft});
        }
    }

    // "C5" and softly "c5", a chord's second note "2", or "x" for what has no pitch.
    float PitchOf(std::string_view p_name, int p_step) const {
        if (p_name == "x" || p_name == "X") return 60;
        // Only the first letter is raised, because a "b" after it means flat: "bb3" is a soft Bb3.
        if (p_name[0] < '1' || p_name[0] > '9') return static_cast<float>(ReadPitch(ToUpper(p_name.substr(0, 1)) + std::string(p_name.substr(1))));
        if (chords.empty()) throw DataError("the chords are missing");
        const Chord& chord = chords[static_cast<std::size_t>(p_step / recipe.bar) % chords.size()];
        return static_cast<float>(chord.At(p_name[0] - '0', ReadPitch(part.low)));
    }

    float RandomFraction() { return static_cast<float>(chance() % 10000) / 10000; }

    const SoundRecipe& recipe;
    const SoundPart& part;
    const int steps;
    std::minstd_rand& chance;
    std::vector<SoundNote>& notes;
    Steps line;
    std::vector<Chord> chords;  // one for each bar
};

}  // namespace

int SoundRecipe::steps() const {
    if (seconds > 0) return static_cast<int>(std::lround(seconds / step));
    if (!chords.empty()) return Steps(chords).count * bar;
    int longest = 0;
    for (const SoundPart& part : parts) longest = std::max(longest, Steps(part.notes).count);
    return longest;
}

float SoundRecipe::length() const { return static_cast<float>(steps()) * step; }

float SoundRecipe::duration() const {
    if (loops) return length();
    float end = 0;
    for (const SoundNote& note : Write(0)) {
        const float start = note.part->scatter > 0 ? length() : note.start;  // randomly scattered notes can start at any time up to the end
        // A wave with a decay ignores the length of its note; any other sounds until the note ends
        // and then fades.
        for (const SoundWave& wave : *note.part->instrument)
            end = std::max(end, start + (wave.decay > 0 ? wave.attack + wave.decay : note.length + wave.release));
    }
    return end + 4 * echo + (reverb > 0 ? 1 : 0);
}

std::vector<SoundNote> SoundRecipe::Write(int p_variant) const {
    // The same variant always gives the same notes. This generator treats a seed of 0 like 1, so
    // without the addition variants 0 and 1 would be equal.
    std::minstd_rand chance(static_cast<unsigned>(p_variant) + 1);
    std::vector<SoundNote> notes;
    for (const SoundPart& part : parts) PartWriter(*this, part, steps(), chance, notes).Write();
    return notes;
}

std::vector<SoundCue> SoundRecipe::WriteCues() const {
    std::vector<SoundCue> cues;
    for (const SoundPart& part : parts) {
        const std::vector<std::string_view> keys = Split(part.keys, " ");
        if (part.keys.empty()) continue;
        // Writes all parts, not just this one, so that the random choices are the same as in
        // variant 0 of the sound. The notes are then told apart by the address of their part.
        std::vector<SoundNote> notes = Write(0);
        std::erase_if(notes, [&](const SoundNote& p_note) { return p_note.part != &part || p_note.isSoft; });
        std::set<float> pitches;
        for (const SoundNote& note : notes) pitches.insert(note.pitch);
        float last = -1;
        for (const SoundNote& note : notes) {
            if (std::exchange(last, note.start) == note.start) continue;  // a chord is one cue
            const auto place = static_cast<std::size_t>(std::distance(pitches.begin(), pitches.find(note.pitch)));
            // Spreads the keys evenly over the ranks of the distinct pitches: with 3 keys and 6
            // pitches, ranks 0 and 1 get the first key, 2 and 3 the second, 4 and 5 the third. The
            // rank is below the number of pitches, so the index stays in range.
            cues.push_back({note.start, note.length, std::string(keys[place * keys.size() / pitches.size()])});
        }
    }
    // The cues were collected part by part. Those that start together stay in the order of their
    // parts.
    std::ranges::stable_sort(cues, {}, &SoundCue::start);
    return cues;
}

}  // namespace engine
