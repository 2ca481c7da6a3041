/*
 * Decides which arrangement of a recipe the given cells match, how likely it is to succeed and
 * which items come out. Init fills the derived fields and links the patterns back to their recipe;
 * a pattern reads that link for its results, so Init has to run first. The lookup checks the
 * ingredients, then the special patterns, then falls back to the default, and the success rate is
 * built on that lookup. The static conversions at the end just reorder cells and need no recipe.
 */
#include "game/data/CraftingRecipeVO.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/data/CraftingGrid.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"

namespace game {

REGISTER(CraftingRecipeResult)
REGISTER(CraftingRecipePattern)
REGISTER(CraftingRecipeVO)

using Ids = CraftingRecipeVO::Ids;

// ---- Results

Shared<ItemVO> CraftingRecipeResult::mainItemVO() const { return ItemManager::GetItem(mainItem); }

// An extra item has to pass two draws, one against p_randomValue and one against its own rate.
// extraItemsRate needs an entry for each extra item, since at() throws on a missing one.
std::vector<std::string> CraftingRecipeResult::GetResultItems(float p_randomValue) const {
    Ids result{mainItem};
    for (std::size_t i = 0; i < extraItems.size(); ++i) {
        const float first = Random::Part(), second = Random::Part();
        if (first < p_randomValue && second < extraItemsRate.at(i)) result.push_back(extraItems[i]);
    }
    return result;
}

std::vector<std::string> CraftingRecipePattern::GetResultSuccessItems(float p_randomValue) const {
    return (isHasResultSuccess() ? resultSuccess : recipe->resultSuccess).GetResultItems(p_randomValue);
}
std::vector<std::string> CraftingRecipePattern::GetResultFailedItems(float p_randomValue) const {
    return recipe->resultFail.GetResultItems(p_randomValue);
}

// ---- Patterns

bool CraftingRecipePattern::CheckSameItemsAndPattern(const Ids& p_cells) const { return CraftingGrid::FitsPattern(p_cells, patterns); }

void CraftingRecipeVO::Init() {
    if (modelTemplatePath.empty()) modelTemplatePath = "Items/" + resultSuccess.mainItem;
    // Derived only if the record gives no list: the units {a, a, b} become {a, b}.
    if (items.empty())
        for (const std::string& id : fullItems)
            if (!Contains(items, id)) items.push_back(id);
    if (defaultPattern) {
        // A plain pointer without ownership, so the recipe must outlive its use through the
        // pattern.
        defaultPattern->recipe = this;
        defaultPattern->isUnlocked = true;
        if (defaultPattern->patterns.empty()) defaultPattern->patterns = fullItems;
        // Pads with empty ids but never shortens a longer pattern.
        defaultPattern->patterns.resize(std::max(defaultPattern->patterns.size(), std::size_t{9}));  // panels show all cells of a 3x3 grid
    }
    for (const auto& pattern : patterns) pattern->recipe = this;
}

bool CraftingRecipeVO::isUnlocked() const { return isDefault || isFound || PlayerInventory::instance().GetItemAmount(id) > 0; }

bool CraftingRecipeVO::ContainItem(const std::string& p_id) const { return Contains(items, p_id); }
bool CraftingRecipeVO::ContainExtraItem(const std::string& p_id) const { return Contains(extraItems, p_id); }
bool CraftingRecipeVO::HasTheseItems(const Ids& p_ids) const {
    return std::ranges::all_of(p_ids, [&](const std::string& p_id) { return Contain(p_id); });
}
bool CraftingRecipeVO::CheckItemsCorrect(const Ids& p_cells) const {
    return std::ranges::all_of(p_cells, [&](const std::string& p_id) { return CraftingGrid::IsBlank(p_id) || Contain(p_id); });
}

bool CraftingRecipeVO::CanCraftThisRecipe(const Ids& p_cells) const { return CraftingGrid::HasIngredients(p_cells, fullItems); }

// Null means wrong ingredients, not an unknown arrangement. The first special pattern that fits
// wins, so their order matters.
Shared<CraftingRecipePattern> CraftingRecipeVO::GetCraftingPattern(const Ids& p_cells) const {
    if (!CanCraftThisRecipe(p_cells)) return nullptr;
    for (const auto& pattern : patterns)
        if (pattern->CheckSameItemsAndPattern(p_cells)) return pattern;
    return defaultPattern;
}

Shared<CraftingRecipePattern> CraftingRecipeVO::GetBestUnlockedPattern() const {
    Shared<CraftingRecipePattern> best;
    // Starting from -1 lets a rate of 0 qualify, and the strict comparison keeps the earlier of
    // two equal patterns.
    for (const auto& pattern : patterns)
        if (pattern->isUnlocked && pattern->successRate > (best ? best->successRate : -1)) best = pattern;
    return best ? best : defaultPattern;
}

float CraftingRecipeVO::GetCraftingSuccessRate(const Ids& p_cells, Shared<CraftingRecipePattern>& p_pattern,
                                               bool p_allowSmallDifferentForDisplay) const {
    p_pattern = GetCraftingPattern(p_cells);
    if (p_pattern) return p_pattern->successRate;
    if (!p_allowSmallDifferentForDisplay) return -1;
    // Also keeps the division below from dividing by zero.
    if (fullItems.empty() || !defaultPattern) return 0;
    Ids missing = fullItems;
    float fitting = 0;
    // With three ingredients, two cells that fit and one that does not give 2 - 0.5 = 1.5, and 1.5
    // / 3 = 0.5. A default rate of 0.8 is then shown as 0.4.
    for (const std::string& id : p_cells)
        if (!CraftingGrid::IsBlank(id)) fitting += CraftingGrid::TakeOne(missing, id) ? 1.f : -0.5f;
    return std::max(0.f, fitting / static_cast<float>(fullItems.size())) * defaultPattern->successRate;
}

// ---- Patterns and grids

using Places = std::vector<std::size_t>;
// Each entry is the source index for the cell at its position: grid cell 2, at the top right,
// takes pattern cell 4. The tables of a size are inverses and must be changed together.
static const Places PATTERN_TO_GRID_3x3{0, 1, 4, 2, 3, 5, 6, 7, 8};
static const Places GRID_3x3_TO_PATTERN{0, 1, 3, 4, 2, 5, 6, 7, 8};
static const Places PATTERN_TO_GRID_4x4{0, 1, 4, 9, 2, 3, 5, 10, 6, 7, 8, 11, 12, 13, 14, 15};
static const Places GRID_4x4_TO_PATTERN{0, 1, 4, 5, 2, 6, 8, 9, 10, 3, 7, 11, 12, 13, 14, 15};

static Ids ConvertPatternGridData(const Ids& p_cells, const Places& p_places) {
    Ids result;
    // A source that is too short yields blanks, so the result has as many cells as the table.
    for (const std::size_t place : p_places) result.push_back(place < p_cells.size() ? p_cells[place] : "");
    return result;
}

Ids CraftingRecipeVO::ConvertPatternToGrid(const Ids& p_pattern, int p_gridSize) {
    return ConvertPatternGridData(p_pattern, p_gridSize == 3 ? PATTERN_TO_GRID_3x3 : PATTERN_TO_GRID_4x4);
}
Ids CraftingRecipeVO::ConvertGridToPattern(const Ids& p_grid, int p_gridSize) {
    return ConvertPatternGridData(p_grid, p_gridSize == 3 ? GRID_3x3_TO_PATTERN : GRID_4x4_TO_PATTERN);
}

Ids& CraftingRecipeVO::CleanUpBlankItemInPattern(Ids& p_cells) {
    while (!p_cells.empty() && CraftingGrid::IsBlank(p_cells.back())) p_cells.pop_back();
    return p_cells;
}

}  // namespace game
