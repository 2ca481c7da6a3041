/*
 * Checks how a grid of item ids is matched with a recipe. The ingredients are compared regardless
 * of their places, and only then does the layout decide between a special pattern and the default
 * one. Grids of different sizes are first reduced to a common pattern form. A grid that does not
 * match can still be rated by how close it comes.
 */
#include <gmock/gmock.h>

#include "engine/resources/Assets.h"
#include "game/data/CraftingRecipeVO.h"

namespace game::crafting_test {

using Ids = CraftingRecipeVO::Ids;

// Wraps the fields into an asset text with the single record "R" and loads it under "Test", so the
// recipe passes through the real loader, which also accepts trailing commas.
Shared<CraftingRecipeVO> Recipe(const std::string& p_fields) {
    Assets::Parse("Test", R"({ "R": { "CraftingRecipeVO": )" + p_fields + "} }");
    return Assets::Find<CraftingRecipeVO>("Test/R");
}

TEST(CraftingTest, TakesTheIngredientsInAnyLayoutAndNothingElse) {
    const auto recipe = Recipe(R"({ "fullItems": ["A", "A", "B"], "defaultPattern": { "successRate": 0.5 } })");
    // Empty cells are skipped and repeated items are counted, so "A, B" lacks its second A. In a
    // grid, "none" is an item like any other and spoils the recipe.
    const std::pair<Ids, bool> CASES[]{
        {{"B", "A", "A"}, true},       {{"", "A", "", "B", "A"}, true},  {{"A", "B"}, false},
        {{"A", "A", "B", "C"}, false}, {{"A", "A", "B", "none"}, false}, {{}, false},
    };
    for (const auto& [cells, isRight] : CASES) EXPECT_EQ(recipe->CanCraftThisRecipe(cells), isRight) << Join(cells, ",");
    EXPECT_THAT(recipe->items, testing::ElementsAre("A", "B"));
}

TEST(CraftingTest, KnowsItsSpecialPatternOnGridsOfBothSizes) {
    // Read as two rows of two, the pattern has A at the upper left and B at the lower right. Its
    // "none" has to match an empty cell of the grid.
    const auto recipe = Recipe(R"({
        "fullItems": ["A", "B"], "defaultPattern": { "successRate": 0.5 },
        "patterns": [{ "id": "slant", "successRate": 0.9, "patterns": ["A", "", "none", "B"] }],
    })");
    const auto patternOf = [&](int p_size, int p_a, int p_b) {
        Ids grid(static_cast<std::size_t>(p_size * p_size));
        grid[static_cast<std::size_t>(p_a)] = "A";
        grid[static_cast<std::size_t>(p_b)] = "B";
        return recipe->GetCraftingPattern(CraftingRecipeVO::ConvertGridToPattern(grid, p_size))->id;
    };
    // One step down and to the right is cell 4 in a grid of three columns and cell 5 in one of
    // four. Both are the same slant, while cells 0 and 1 lie side by side and get the default
    // pattern, whose id is empty.
    EXPECT_EQ(patternOf(3, 0, 4), "slant");
    EXPECT_EQ(patternOf(4, 0, 5), "slant");
    EXPECT_EQ(patternOf(3, 0, 1), "");
    EXPECT_EQ(recipe->GetBestUnlockedPattern(), recipe->defaultPattern);
    recipe->patterns[0]->isUnlocked = true;
    EXPECT_EQ(recipe->GetBestUnlockedPattern(), recipe->patterns[0]);
    // The two rows go to the upper left corner, and the third column and row are filled with empty
    // cells.
    EXPECT_THAT(CraftingRecipeVO::ConvertPatternToGrid({"a", "b", "c", "d"}, 3), testing::ElementsAre("a", "b", "", "c", "d", "", "", "", ""));
}

TEST(CraftingTest, GuessesHowCloseAGridIs) {
    const auto recipe = Recipe(R"({ "fullItems": ["A", "A", "B", "C"], "defaultPattern": { "successRate": 0.5 } })");
    Shared<CraftingRecipePattern> pattern;
    // Two of the four ingredients are there, besides one that does not belong. This gives 0.375 of
    // the success rate of 0.5, thus 0.1875.
    EXPECT_FLOAT_EQ(recipe->GetCraftingSuccessRate({"A", "B", "X"}, pattern, true), 0.375f * 0.5f);
    EXPECT_EQ(recipe->GetCraftingSuccessRate({"X"}, pattern, true), 0);
    // Without guessing, -1 tells "no match" apart from a guess of 0. A complete set gets its full
    // rate in any order.
    EXPECT_EQ(recipe->GetCraftingSuccessRate({"X"}, pattern, false), -1);
    EXPECT_EQ(recipe->GetCraftingSuccessRate({"A", "B", "C", "A"}, pattern, false), 0.5f);
}

}  // namespace game::crafting_test
