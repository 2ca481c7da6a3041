#pragma once

#include <string>
#include <vector>

#include "game/data/CraftingRecipeVO.h"

namespace game {

// What the crafting panel asks: which recipes there are, and what lies on the grid. What has been unlocked is known for this run only.
class CraftingManager {
public:
    using Ids = CraftingRecipeVO::Ids;

    static void Initialise();  // after the catalogue

    static const std::vector<Shared<CraftingRecipeVO>>& GetAllRecipes() { return recipes; }
    static Shared<CraftingRecipeVO> GetRecipe(const std::string& p_id);
    static std::vector<Shared<CraftingRecipeVO>> GetUnlockRecipes();
    static std::vector<Shared<CraftingRecipeVO>> GetCraftingRecipes(const Ids& p_partOfItems);  // that use all of these
    static Shared<CraftingRecipeVO> GetCraftingRecipe(const Ids& p_fullItems);                  // the one that these make
    static Shared<CraftingRecipePattern> GetCraftingPattern(const Ids& p_pattern);

    static void UnlockRecipe(const std::string& p_id) { UnlockRecipe(GetRecipe(p_id)); }
    static void UnlockRecipe(const Shared<CraftingRecipeVO>& p_recipe);
    static void UnlockRecipePattern(const Shared<CraftingRecipePattern>& p_pattern);

private:
    static inline std::vector<Shared<CraftingRecipeVO>> recipes;
};

}  // namespace game
