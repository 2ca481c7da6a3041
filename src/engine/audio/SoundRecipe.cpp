#include "engine/audio/SoundRecipe.h"

#include <algorithm>
#include <array>
#include <random>
#include <set>
#include <utility>

#include "engine/audio/Steps.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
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
    return pitch;
}

int ReadPitch(std::string_view p_name) {  // "C4", "Bb3"
    const int pitch = ReadPitchClass(p_name);
    return pitch + 12 * (FromText<int>(p_name) + 1);
}

struct Chord {
    int root;
    std::vector<int> tones;  // above it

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
        return p_low + ((tone - p_low) % 12 + 12) % 12 + 12 * ((p_number - 1) / count);
    }
};

// ---- Reading

// Nothing in a recipe refers to objects or assets.
struct NoScope final : Scope {
    SceneObject& FindObject(std::string_view p_name) const override { throw DataError(Text("there is no object ", p_name)); }
    Shared<Asset> FindAsset(const std::string&) const override { return nullptr; }
};

template <class T> void ReadInto(T& p_record, const Value& p_table) { T::Class().Read(p_table.As<Table>(), NoScope(), &p_record); }

using Instruments = std::map<std::string, std::vector<SoundWave>, std::less<>>;

constexpr const char* INSTRUMENTS = "assets/Sounds/Instruments.json";

const Instruments& AllInstruments() {
    static const auto& all = *new Instruments(InFile(INSTRUMENTS, [] {
        Instruments instruments;
        const Value file = ParseJson(Files::Read(INSTRUMENTS));
        for (const auto& [name, waves] : file.As<Table>())
            InPlace(name, waves.line, [&, &name = name, &waves = waves] { ReadField(waves, NoScope(), instruments[name]); });
        return instruments;
    }));
    return all;
}

// A text, or a list of its lines when it is long.
std::vector<std::string> LinesOf(const Value& p_text) {
    if (p_text.isAbsent()) return {};
    return p_text.Is<std::string>() ? std::vector{p_text.As<std::string>()} : p_text.As<std::vector<std::string>>();
}

// The sections of a longer piece, in the order in which they are played: "form": "Verse Chorus Verse".
class Form {
public:
    explicit Form(const Table& p_recipe) {
        const Value& chords = p_recipe.Find("chords");
        if (!chords.Is<Table>()) return;
        const int bar = p_recipe.Get<int>("bar", SoundRecipe().bar);
        for (const std::string_view name : Split(p_recipe.Get<std::string>("form"), " "))
            sections.emplace_back(name, bar * Steps(TextOf(chords.As<Table>(), name)).count);
    }

    explicit operator bool() const { return !sections.empty(); }

    // A text, or one for each section by its name.
    std::string Write(const Value& p_text, bool p_isRepeated) const {
        if (!p_text.Is<Table>()) return TextOf(p_text);
        std::string whole;
        for (const auto& [name, steps] : sections) {
            const std::string line = TextOf(p_text.As<Table>(), name);
            whole += p_isRepeated ? Repeat(line, steps) : line + " ";
        }
        return whole;
    }

private:
    static std::string TextOf(const Value& p_text) { return Join(LinesOf(p_text), " "); }

    // Verse' is a variation of the verse: what it has no lines for is as in the verse.
    static std::string TextOf(const Table& p_texts, std::string_view p_section) {
        const bool isVariation = p_section.ends_with('\'') && !p_texts.Has(p_section);
        return TextOf(p_texts.Find(isVariation ? p_section.substr(0, p_section.size() - 1) : p_section));
    }

    // As many steps of a line as a section has, or rests without one.
    static std::string Repeat(const std::string& p_line, int p_steps) {
        std::vector<std::string_view> signs = Split(p_line, " ");
        std::erase_if(signs, [](std::string_view p_sign) { return p_sign.empty() || p_sign == "|"; });
        if (signs.empty()) signs = {"."};
        std::string whole;
        for (int i = 0; i < p_steps; ++i) whole += std::string(signs[static_cast<std::size_t>(i) % signs.size()]) + " ";
        return whole;
    }

    std::vector<std::pair<std::string, int>> sections;  // with their steps
};

// "Marimba": "C5 E5", or a table with further settings. What stands behind a space only tells two parts apart.
SoundPart ReadPart(std::string_view p_name, const Value& p_value, const Form& p_form) {
    Table fields = p_value.Is<Table>() ? p_value.As<Table>() : Table{{"notes", p_value}};
    const std::string notes = p_form.Write(fields.Find("notes"), true);
    fields.Remove("notes");
    SoundPart part;
    ReadInto(part, fields);
    part.notes = notes;
    const auto instrument = AllInstruments().find(p_name.substr(0, p_name.find(' ')));
    if (instrument == AllInstruments().end()) throw DataError("there is no such instrument");
    part.instrument = &instrument->second;
    return part;
}

// A name with a capital is an instrument, any other a setting.
SoundRecipe ReadRecipe(const Table& p_table) {
    SoundRecipe recipe;
    Table settings;
    const Form form(p_table);
    for (const auto& [name, value] : p_table) {
        if (name[0] < 'A' || name[0] > 'Z') settings[name] = value;
        else if (!value.isAbsent())
            recipe.parts.push_back(InPlace(name, value.line, [&, &name = name, &value = value] { return ReadPart(name, value, form); }));
    }
    if (settings.Has("chords")) settings["chords"] = form.Write(settings.Find("chords"), false);
    settings.Remove("form");
    if (form) std::erase_if(recipe.parts, [](const SoundPart& p_part) { return Steps(p_part.notes).signs.empty(); });  // silent in these sections
    ReadInto(recipe, settings);
    recipe.Write(0);  // reads the notes
    return recipe;
}

struct Catalogue {
    std::map<std::string, SoundRecipe> recipes;
    std::map<std::string, const SoundRecipe*, std::less<>> names;

    Catalogue() {
        for (const std::string& file : Files::List("assets/Sounds", "*.json"))
            if (file != INSTRUMENTS) InFile(file, [&] { ReadFile(ParseJson(Files::Read(file)).As<Table>()); });
    }

private:
    void ReadFile(const Table& p_file) {
        for (const auto& [name, value] : p_file)
            InPlace(name, value.line, [&, &name = name, &value = value] {
                Table table = Complete(value.As<Table>(), p_file);
                const Value others = table.Find("names");
                table.Remove("names");
                const SoundRecipe& recipe = recipes[name] = ReadRecipe(table);
                Add(name, recipe);
                for (const std::string& line : LinesOf(others))
                    for (const std::string_view other : Split(line, " ")) Add(other, recipe);
            });
    }

    // With all that another one of the file says, which it is like, and it does not say itself.
    static Table Complete(const Table& p_table, const Table& p_file) {
        if (!p_table.Has("like")) return p_table;
        Table whole = Complete(p_file.Get<Table>(p_table.Get<std::string>("like")), p_file);
        whole.Remove("names");
        if (p_table.Has("only")) KeepParts(whole, p_table.Get<std::vector<std::string>>("only"));
        for (const auto& [key, value] : p_table)
            if (key != "like" && key != "only") whole[key] = value;
        return whole;
    }

    static void KeepParts(Table& p_recipe, const std::vector<std::string>& p_names) {
        const Table all = p_recipe;
        for (const auto& [name, value] : all)
            if (name[0] >= 'A' && name[0] <= 'Z' && std::ranges::find(p_names, name) == p_names.end()) p_recipe.Remove(name);
    }

    void Add(std::string_view p_name, const SoundRecipe& p_recipe) {
        if (!names.emplace(p_name, &p_recipe).second) throw DataError(Text("another sound is called ", p_name, " already"));
    }
};

const Catalogue& AllRecipes() {
    static const auto& all = *new Catalogue;
    return all;
}

}  // namespace

const SoundRecipe* SoundRecipe::Find(std::string_view p_name) {
    const auto& names = AllRecipes().names;
    if (const auto found = names.find(p_name); found != names.end()) return found->second;
    // "oru_dialogue_*" stands for all that begin so.
    const auto family = std::ranges::find_if(names, [p_name](const auto& p_entry) {
        return p_entry.first.ends_with('*') && p_name.starts_with(std::string_view(p_entry.first).substr(0, p_entry.first.size() - 1));
    });
    return family == names.end() ? nullptr : family->second;
}

const std::map<std::string, SoundRecipe>& SoundRecipe::All() { return AllRecipes().recipes; }
SoundRecipe SoundRecipe::Parse(const std::string& p_text) { return ReadRecipe(ParseJson(p_text).As<Table>()); }

// ---- Notes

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
        const float start = note.part->scatter > 0 ? length() : note.start;  // the latest that it can be
        for (const SoundWave& wave : *note.part->instrument)
            end = std::max(end, start + (wave.ring > 0 ? wave.attack + wave.ring : note.length + wave.release));
    }
    return end + 4 * echo + (room > 0 ? 1 : 0);
}

namespace {

// Puts the notes of one part where they belong.
class Writer {
public:
    Writer(const SoundRecipe& p_recipe, const SoundPart& p_part, int p_steps, std::minstd_rand& p_chance, std::vector<SoundNote>& p_notes)
        : recipe(p_recipe), part(p_part), steps(p_steps), chance(p_chance), notes(p_notes), line(p_part.notes) {
        for (const auto& sign : Steps(p_recipe.chords).signs) chords.insert(chords.end(), static_cast<std::size_t>(sign.length), Chord(sign.text));
    }

    void Write() {
        if (line.signs.empty()) throw DataError("there are no notes");
        if (part.shuffle) Shuffle();
        if (part.scatter > 0) return Scatter();
        const bool isRepeated = recipe.seconds > 0 || !chords.empty();
        for (int first = 0; first < steps; first += isRepeated ? line.count : steps)
            for (const auto& sign : line.signs)
                if (first + sign.start < steps) Add(sign.text, first + sign.start, std::min(sign.length, steps - first - sign.start));
    }

private:
    void Shuffle() {
        for (std::size_t i = line.signs.size() - 1; i > 0; --i) std::swap(line.signs[i].text, line.signs[chance() % (i + 1)].text);
    }

    void Scatter() {
        for (int i = 0; i < part.scatter; ++i) {
            const auto& sign = line.signs[chance() % line.signs.size()];
            Add(sign.text, 0, sign.length);
            notes.back().start = Part() * static_cast<float>(steps) * recipe.step;
        }
    }

    void Add(std::string_view p_sign, int p_step, int p_length) {
        const float late = p_step % 2 == 1 ? recipe.swing : 0;
        const float start = (static_cast<float>(p_step) + late) * recipe.step, length = static_cast<float>(p_length) * recipe.step;
        for (const std::string_view name : Split(p_sign, "+")) {
            const bool isSoft = name[0] >= 'a' && name[0] <= 'z';
            notes.push_back({&part, start, length, PitchOf(name, p_step), part.volume * (isSoft ? 0.5f : 1.f) * (0.9f + 0.1f * Part()), isSoft});
        }
    }

    // "C5" and softly "c5", a chord's second note "2", or "x" for what has no pitch.
    float PitchOf(std::string_view p_name, int p_step) const {
        if (p_name == "x" || p_name == "X") return 60;
        if (p_name[0] < '1' || p_name[0] > '9') return static_cast<float>(ReadPitch(ToUpper(p_name.substr(0, 1)) + std::string(p_name.substr(1))));
        if (chords.empty()) throw DataError("the chords are missing");
        const Chord& chord = chords[static_cast<std::size_t>(p_step / recipe.bar) % chords.size()];
        return static_cast<float>(chord.At(p_name[0] - '0', ReadPitch(part.low)));
    }

    float Part() { return static_cast<float>(chance() % 10000) / 10000; }

    const SoundRecipe& recipe;
    const SoundPart& part;
    const int steps;
    std::minstd_rand& chance;
    std::vector<SoundNote>& notes;
    Steps line;
    std::vector<Chord> chords;  // one for each bar
};

}  // namespace

std::vector<SoundNote> SoundRecipe::Write(int p_variant) const {
    std::minstd_rand chance(static_cast<unsigned>(p_variant) + 1);
    std::vector<SoundNote> notes;
    for (const SoundPart& part : parts) Writer(*this, part, steps(), chance, notes).Write();
    return notes;
}

std::vector<SoundCue> SoundRecipe::WriteCues() const {
    std::vector<SoundCue> cues;
    for (const SoundPart& part : parts) {
        const std::vector<std::string_view> keys = Split(part.keys, " ");
        if (part.keys.empty()) continue;
        std::vector<SoundNote> notes = Write(0);
        std::erase_if(notes, [&](const SoundNote& p_note) { return p_note.part != &part || p_note.isSoft; });
        std::set<float> pitches;
        for (const SoundNote& note : notes) pitches.insert(note.pitch);
        float last = -1;
        for (const SoundNote& note : notes) {
            if (std::exchange(last, note.start) == note.start) continue;  // a chord is one cue
            const auto place = static_cast<std::size_t>(std::distance(pitches.begin(), pitches.find(note.pitch)));
            cues.push_back({note.start, note.length, std::string(keys[place * keys.size() / pitches.size()])});
        }
    }
    std::ranges::stable_sort(cues, {}, &SoundCue::start);
    return cues;
}

}  // namespace engine
