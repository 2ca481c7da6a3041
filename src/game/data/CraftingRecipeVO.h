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
    std::vector<std::string> extraItems;  // which may come out as well, each with a chance from 0 to 1
    std::vector<float> extraItemsRate;

    bool isHasResult() const { return !mainItem.empty(); }
    Shared<ItemVO> mainItemVO() const;
    std::vector<std::string> GetResultItems(float p_randomValue) const;
};

// A way of laying out the ingredients. Its cells begin with the square of 2 by 2 in the upper left corner of the grid, go on with those
// that make it 3 by 3, and then 4 by 4: so it is the same on a grid of any size.
class CraftingRecipePattern : public Record {
    EXPOSE(CraftingRecipePattern, Record, id, successRate, patterns, resultSuccess)
public:
    const CraftingRecipeVO* recipe = nullptr;  // the one that it belongs to
    std::string id;
    float successRate = 0;
    std::vector<std::string> patterns;   // ids of items; blank cells are empty or "none"
    CraftingRecipeResult resultSuccess;  // in place of the recipe's, if there is one
    bool isUnlocked = false;

    bool isHasResultSuccess() const { return resultSuccess.isHasResult(); }
    bool CheckSameItemsAndPattern(const std::vector<std::string>& p_cells) const;
    std::vector<std::string> GetResultSuccessItems(float p_randomValue) const;
    std::vector<std::string> GetResultFailedItems(float p_randomValue) const;
};

// What can be made out of what. Any layout of the right ingredients will do; special ones may succeed more often or make something else.
// A recipe looks like what comes of it.
class CraftingRecipeVO : public ItemVO {
    EXPOSE(CraftingRecipeVO, ItemVO, isDefault, fullItems, extraItems, items, resultSuccess, resultFail, defaultPattern, patterns)
public:
    using Ids = std::vector<std::string>;

    CraftingRecipeVO() : ItemVO(ItemType::CRAFTING_RECIPE) {}
    void Init() override;

    bool isDefault = true;  // everybody knows it
    Ids fullItems;          // every unit that it takes
    Ids extraItems;         // what may be added
    Ids items;              // each ingredient once
    CraftingRecipeResult resultSuccess, resultFail;
    Shared<CraftingRecipePattern> defaultPattern = std::make_shared<CraftingRecipePattern>();
    std::vector<Shared<CraftingRecipePattern>> patterns;

    bool isUnlocked() const;  // by default, when it was found, or when the player has bought it
    void SetUnlock(bool p_isFound) { isFound = p_isFound; }
    Shared<ItemVO> mainItemVO() const { return resultSuccess.mainItemVO(); }

    bool ContainItem(const std::string& p_id) const;
    bool ContainExtraItem(const std::string& p_id) const;
    bool Contain(const std::string& p_id) const { return ContainItem(p_id) || ContainExtraItem(p_id); }
    bool HasTheseItems(const Ids& p_ids) const;
    bool CheckItemsCorrect(const Ids& p_cells) const;                            // whatever lies there belongs into it
    bool CanCraftThisRecipe(const Ids& p_cells) const;                           // exactly the ingredients lie there
    Shared<CraftingRecipePattern> GetCraftingPattern(const Ids& p_cells) const;  // none without the right ingredients
    Shared<CraftingRecipePattern> GetBestUnlockedPattern() const;

    // -1 without the right ingredients; or, to show how close they are, a part of the usual rate.
    float GetCraftingSuccessRate(const Ids& p_cells, Shared<CraftingRecipePattern>& p_pattern, bool p_allowSmallDifferentForDisplay) const;

    // Between the cells of a pattern and those of a grid, row by row; the grid has 3 or 4 cells on a side.
    static Ids ConvertPatternToGrid(const Ids& p_pattern, int p_gridSize);
    static Ids ConvertGridToPattern(const Ids& p_grid, int p_gridSize);
    static Ids& CleanUpBlankItemInPattern(Ids& p_cells);  // at its end

private:
    bool isFound = false;
};

}  // namespace game
