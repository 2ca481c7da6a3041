// Reading and rendering the sounds of assets/Sounds.
#include <gmock/gmock.h>

#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Synthesizer.h"
#include "engine/data/DataError.h"

namespace engine::sound_recipe_test {

using testing::ElementsAre;

// Reads recipes for sounds from JSON text and checks the notes they write, the errors they report
// and the samples they are rendered to. PitchesOf parses a recipe and returns its notes as whole
// numbers, with 60 for C4, in the order in which Write gives them. Other tests look recipes up by
// name, where equal pointers mean a shared recipe. The last test renders some of them and measures
// peak, length and the steps between samples.
std::vector<int> PitchesOf(const std::string& p_recipe) {
    const SoundRecipe recipe = SoundRecipe::Parse(p_recipe);
    std::vector<int> pitches;
    for (const SoundNote& note : recipe.Write(0)) pitches.push_back(static_cast<int>(note.pitch));
    return pitches;
}

TEST(SoundRecipeTest, NotesStandInALineOfText) {
    EXPECT_THAT(PitchesOf(R"({ "Marimba": "C4 . a4 | Bb3+F#5 -" })"), ElementsAre(60, 69, 58, 78));
    const SoundRecipe recipe = SoundRecipe::Parse(R"({ "step": 0.5, "Flute": "C4 - . d4", "Kick": "x" })");
    const std::vector<SoundNote> notes = recipe.Write(0);
    // With a step of 0.5, the C4 and its dash last 1. The rest follows, and the soft d4 starts at
    // the fourth step, at 1.5.
    EXPECT_EQ(notes[0].length, 1);
    EXPECT_EQ(notes[1].start, 1.5f);
    EXPECT_LT(notes[1].volume, 0.6f * notes[0].volume) << "small letters are soft";
    EXPECT_EQ(notes.size(), 3u) << "without chords or a length nothing starts again";
}

TEST(SoundRecipeTest, PatternsFollowTheChords) {
    // The numbers count chord tones, each placed at or above G3, which is 55. For C, 1 is 60 and 4
    // is the root again, an octave higher at 72. For Am7 they are A at 57 and G at 55, and the
    // dash holds that chord for another bar.
    EXPECT_THAT(PitchesOf(R"({ "chords": "C Am7 - F", "bar": 2, "Bass": { "notes": "1 4", "low": "G3" } })"),
                ElementsAre(60, 72, 57, 55, 57, 55, 65, 77));
}

TEST(SoundRecipeTest, VariationsFallBackToTheirSection) {
    // Verse' has no chords and no bass of its own, so it repeats 60 65 from Verse. The harp has
    // its own notes there and plays E and A, 64 and 69, instead of 67 and 60. It has none for End,
    // and is silent.
    EXPECT_THAT(PitchesOf(R"({ "form": "Verse Verse' End", "bar": 1, "chords": { "Verse": "C F", "End": "G" },
                               "Bass": { "notes": { "Verse": "1", "End": "1" }, "low": "C4" }, "Harp": { "notes": { "Verse": "3", "Verse'": "2" }, "low": "C4" } })"),
                ElementsAre(60, 65, 60, 65, 67, 67, 60, 64, 69));
}

TEST(SoundRecipeTest, ErrorsReportTheirLocation) {
    const std::pair<const char*, const char*> CASES[] = {
        {R"({ "Trumpet": "C4" })", "Trumpet: there is no such instrument"},
        {R"({ "Marimba": "H4" })", "\"H4\" is no note"},
        {R"({ "Marimba": "1 3" })", "the chords are missing"},
        {R"({ "chords": "Cx", "Marimba": "1" })", "there is no chord \"x\""},
        {R"({ "Marimba": "." })", "there are no notes"},
    };
    for (const auto& [recipe, message] : CASES) try {
            SoundRecipe::Parse(recipe);
            // Reached only if the faulty recipe was accepted.
            ADD_FAILURE() << recipe;
        } catch (const DataError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    EXPECT_THROW(SoundRecipe::Parse(R"({ "loudness": 1 })"), DataError);
}

TEST(SoundRecipeTest, NamesShareRecipesAndFamiliesHaveOne) {
    EXPECT_EQ(SoundRecipe::Find("ui_positive"), SoundRecipe::Find("Accept"));
    EXPECT_EQ(SoundRecipe::Find("oru_dialogue_bugs_3"), SoundRecipe::Find("Guide"));
    EXPECT_NE(SoundRecipe::Find("oru_dialogue_selectpositive"), SoundRecipe::Find("Guide"));
    // The beginning of a name is not enough to find a recipe.
    EXPECT_EQ(SoundRecipe::Find("ui_"), nullptr);
}

// All effects use the same scale, so that any two of them sound well together, and with all music.
TEST(SoundRecipeTest, EffectsKeepToOneScale) {
    for (const auto& [name, recipe] : SoundRecipe::All()) {
        // Music and other categories are left out, and so are effects that bring their own chords.
        if (recipe.category != "SFX" || !recipe.chords.empty()) continue;
        for (const SoundNote& note : recipe.Write(0))
            EXPECT_THAT(static_cast<int>(note.pitch) % 12, testing::AnyOf(0, 2, 4, 7, 9)) << name << " has other notes than C, D, E, G and A";
    }
}

// The loudness as a fraction of full scale: -32768 gives 1.
float Part(std::int16_t p_sample) { return std::abs(static_cast<float>(p_sample)) / 32768; }

// Returns the largest step between two samples, and the step from the last one to the first.
std::pair<float, float> FindSteps(const Samples& p_samples) {
    const auto& values = p_samples.values;
    const auto channels = static_cast<std::size_t>(p_samples.channels);
    float largest = 0, seam = 0;
    for (std::size_t i = channels; i < values.size(); ++i)
        largest = std::max(largest, std::abs(static_cast<float>(values[i]) - static_cast<float>(values[i - channels])));
    // Compares the first sample of each channel with its last. With two channels and six values, 0
    // is compared with 4, and 1 with 5.
    for (std::size_t i = 0; i < channels; ++i)
        seam = std::max(seam, std::abs(static_cast<float>(values[i]) - static_cast<float>(values[values.size() - channels + i])));
    return {largest, seam};
}

TEST(SynthesizerTest, SoundsAreCleanAndLoopsHaveNoSeam) {
    for (const char* name : {"Accept", "Reward", "Explosion", "Engine", "Chop", "FallingWind", "Shield", "Orbit"}) {
        SCOPED_TRACE(name);
        const SoundRecipe& recipe = *SoundRecipe::Find(name);
        const Samples samples = Synthesizer::Render(recipe);
        // Compares by distance from zero, so a negative peak counts as well.
        const float peak = Part(*std::ranges::max_element(samples.values, [](auto p_a, auto p_b) { return Part(p_a) < Part(p_b); }));
        EXPECT_GT(peak, 0.1f);
        EXPECT_LT(peak, 0.81f);
        EXPECT_NEAR(samples.seconds(), recipe.duration(), 0.001f);
        const auto [largest, seam] = FindSteps(samples);
        // A loop may jump from its end to its beginning by no more than it does elsewhere. Other
        // sounds must have died away to less than a hundredth.
        if (recipe.loops) EXPECT_LE(seam, largest) << "its end clicks into its beginning";
        else EXPECT_LT(Part(samples.values.back()), 0.01f) << "it is cut off";
    }
}

}  // namespace engine::sound_recipe_test
