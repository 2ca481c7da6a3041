// The files in assets/Sounds: how a SoundRecipe is read, and found by its names.

#include <algorithm>
#include <utility>

#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Steps.h"
#include "engine/data/Contains.h"
#include "engine/data/Files.h"
#include "engine/data/JsonFile.h"
#include "engine/resources/Described.h"

namespace engine {

namespace {

using Instruments = std::map<std::string, std::vector<SoundWave>, std::less<>>;

constexpr const char* INSTRUMENTS = "assets/Sounds/Instruments.json";

const Instruments& AllInstruments() {
    static const auto& all = *new Instruments(InFile(INSTRUMENTS, [] {
        Instruments instruments;
        const auto file = ReadJson<Table>(INSTRUMENTS);
        for (const auto& [name, waves] : file)
            InPlace(name, waves.line, [&, &name = name, &waves = waves] { ReadField(waves, OwnFileScope(), instruments[name]); });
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

    // Writes a line for the whole form, from one text or from a table with a text for each section.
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

    // Repeats or cuts a line to the steps of a section. An empty line becomes rests.
    static std::string Repeat(const std::string& p_line, int p_steps) {
        std::vector<std::string_view> symbols = Split(p_line, " ");
        std::erase_if(symbols, [](std::string_view p_symbol) { return p_symbol.empty() || p_symbol == "|"; });
        if (symbols.empty()) symbols = {"."};
        std::string whole;
        for (int i = 0; i < p_steps; ++i) whole += std::string(symbols[static_cast<std::size_t>(i) % symbols.size()]) + " ";
        return whole;
    }

    std::vector<std::pair<std::string, int>> sections;  // with their steps
};

// Reads a part: "Marimba": "C5 E5", or a table with further settings. Anything after a space in the name only tells two parts apart.
SoundPart ReadPart(std::string_view p_name, const Value& p_value, const Form& p_form) {
    Table fields = p_value.Is<Table>() ? p_value.As<Table>() : Table{{"notes", p_value}};
    const std::string notes = p_form.Write(fields.Find("notes"), true);
    fields.Remove("notes");
    SoundPart part;
    ReadDescribed(fields, part);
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
    if (form) std::erase_if(recipe.parts, [](const SoundPart& p_part) { return Steps(p_part.notes).symbols.empty(); });  // silent in these sections
    ReadDescribed(settings, recipe);
    recipe.Write(0);  // reads the notes
    return recipe;
}

struct Catalogue {
    std::map<std::string, SoundRecipe> recipes;
    std::map<std::string, const SoundRecipe*, std::less<>> names;

    Catalogue() {
        for (const std::string& file : Files::List("assets/Sounds", "*.json"))
            if (file != INSTRUMENTS) InFile(file, [&] { ReadFile(ReadJson<Table>(file)); });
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

    // Adds the settings that a sound inherits from the one that it names as "like".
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
            if (name[0] >= 'A' && name[0] <= 'Z' && !Contains(p_names, name)) p_recipe.Remove(name);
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
    // "oru_dialogue_*" is the entry for all names that begin so
    const auto family = std::ranges::find_if(names, [p_name](const auto& p_entry) {
        return p_entry.first.ends_with('*') && p_name.starts_with(std::string_view(p_entry.first).substr(0, p_entry.first.size() - 1));
    });
    return family == names.end() ? nullptr : family->second;
}

const std::map<std::string, SoundRecipe>& SoundRecipe::All() { return AllRecipes().recipes; }
SoundRecipe SoundRecipe::Parse(const std::string& p_text) { return ReadRecipe(ParseJson(p_text).As<Table>()); }

}  // namespace engine
