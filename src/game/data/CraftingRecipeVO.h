#pragma once

#include <string>
#include <vector>

#include "game/data/ItemVO.h"

namespace game {

class CraftingRecipeVO;

struct CraftingRecipeResult {
    EXPOSE(CraftingRecipeResult, void, mainItem, extraItems, extraItemsRate)
public:
    std::string mainItem;
    std::vector<std::string> extraItems;  // optional results, each with a chance from 0 to 1
    std::vector<float> extraItemsRate;

    bool isHasResult() const { return !mainItem.empty(); }
    Shared<ItemVO> mainItemVO() const;
    std::vector<std::string> GetResultItems(float p_randomValue) const;
};

// An arrangement of the ingredients. Its cells start with the 2x2 square in the upper left corner of the grid, followed by those that extend it to
// 3x3 and then to 4x4, so the order does not depend on the size of the grid.
class CraftingRecipePattern : public Record {
    EXPOSE(CraftingRecipePattern, Record, id, successRate, patterns, resultSuccess)
public:
    const CraftingRecipeVO* recipe = nullptr;  // the recipe that it belongs to
    std::string id;
    float successRate = 0;
    std::vector<std::string> patterns;   // item ids; blank cells are empty or "none"
    CraftingRecipeResult resultSuccess;  // replaces the result of the recipe if it is set
    bool isUnlocked = false;

    bool isHasResultSuccess() const { return resultSuccess.isHasResult(); }
    bool CheckSameItemsAndPattern(const std::vector<std::string>& p_cells) const;
    std::vector<std::string> GetResultSuccessItems(float p_randomValue) const;
    std::vector<std::string> GetResultFailedItems(float p_randomValue) const;
};

// A crafting recipe. Any arrangement of the right ingredients works; special patterns may have a higher success rate or another result. A recipe has
// the icon of its result.
class CraftingRecipeVO : public ItemVO {
    EXPOSE(CraftingRecipeVO, ItemVO, isDefault, fullItems, extraItems, items, resultSuccess, resultFail, defaultPattern, patterns)
public:
    using Ids = std::vector<std::string>;

    CraftingRecipeVO() : ItemVO(ItemType::CRAFTING_RECIPE) {}
    void Init() override;

    bool isDefault = true;  // known to every player
    Ids fullItems;          // every unit of the ingredients
    Ids extraItems;         // optional ingredients
    Ids items;              // each ingredient once
    CraftingRecipeResult resultSuccess, resultFail;
    Shared<CraftingRecipePattern> defaultPattern = std::make_shared<CraftingRecipePattern>();
    std::vector<Shared<CraftingRecipePattern>> patterns;

    bool isUnlocked() const;  // by default, or after the player has discovered or bought it
    void SetUnlock(bool p_isFound) { isFound = p_isFound; }
    Shared<ItemVO> mainItemVO() const { return resultSuccess.mainItemVO(); }

    bool ContainItem(const std::string& p_id) const;
    bool ContainExtraItem(const std::string& p_id) const;
    bool Contain(const std::string& p_id) const { return ContainItem(p_id) || ContainExtraItem(p_id); }
    bool HasTheseItems(const Ids& p_ids) const;
    bool CheckItemsCorrect(const Ids& p_cells) const;                            // all items in the cells are part of the recipe
    bool CanCraftThisRecipe(const Ids& p_cells) const;                           // the cells contain exactly the ingredients
    Shared<CraftingRecipePattern> GetCraftingPattern(const Ids& p_cells) const;  // null without the right ingredients
    Shared<CraftingRecipePattern> GetBestUnlockedPattern() const;

    // Returns -1 without the right ingredients. For display, it can return a part of the default rate instead, which shows how close they are.
    float GetCraftingSuccessRate(const Ids& p_cells, Shared<CraftingRecipePattern>& p_pattern, bool p_allowSmallDifferentForDisplay) const;

    // Convert between the order of pattern cells and the rows of a grid with 3 or 4 cells on a side.
    static Ids ConvertPatternToGrid(const Ids& p_pattern, int p_gridSize);
    static Ids ConvertGridToPattern(const Ids& p_grid, int p_gridSize);
    static Ids& CleanUpBlankItemInPattern(Ids& p_cells);  // removes blank cells at the end

private:
    bool isFound = false;
};

}  // namespace game
