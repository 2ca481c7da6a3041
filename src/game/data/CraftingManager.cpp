#include "game/data/CraftingManager.h"

#include <algorithm>

#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/ItemManager.h"

namespace game {

void CraftingManager::Initialise() {
    if (!recipes.empty()) return;
    DbLog::Log("===== INITIALISE CraftingManager =====");
    recipes = ItemManager::GetItems<CraftingRecipeVO>();
}

Shared<CraftingRecipeVO> CraftingManager::GetRecipe(const std::string& p_id) { return ItemManager::GetItem<CraftingRecipeVO>(p_id); }

template <class Condition> static std::vector<Shared<CraftingRecipeVO>> Select(Condition p_condition) {
    std::vector<Shared<CraftingRecipeVO>> found;
    for (const auto& recipe : CraftingManager::GetAllRecipes())
        if (p_condition(*recipe)) found.push_back(recipe);
    return found;
}

std::vector<Shared<CraftingRecipeVO>> CraftingManager::GetUnlockRecipes() {
    return Select([](const CraftingRecipeVO& p_recipe) { return p_recipe.isUnlocked(); });
}

std::vector<Shared<CraftingRecipeVO>> CraftingManager::GetCraftingRecipes(const Ids& p_partOfItems) {
    return Select([&](const CraftingRecipeVO& p_recipe) { return p_recipe.HasTheseItems(p_partOfItems); });
}

Shared<CraftingRecipeVO> CraftingManager::GetCraftingRecipe(const Ids& p_fullItems) {
    const auto found = std::find_if(recipes.begin(), recipes.end(), [&](const auto& p_recipe) { return p_recipe->CanCraftThisRecipe(p_fullItems); });
    return found == recipes.end() ? nullptr : *found;
}

Shared<CraftingRecipePattern> CraftingManager::GetCraftingPattern(const Ids& p_pattern) {
    const Shared<CraftingRecipeVO> recipe = GetCraftingRecipe(p_pattern);
    return recipe ? recipe->GetCraftingPattern(p_pattern) : nullptr;
}

void CraftingManager::UnlockRecipe(const Shared<CraftingRecipeVO>& p_recipe) {
    if (!p_recipe) return;
    p_recipe->isFound = true;
    EventManager::DispatchEvent("CRAFTING.UNLOCK_RECIPE", p_recipe);
}

void CraftingManager::UnlockRecipePattern(const Shared<CraftingRecipePattern>& p_pattern) {
    if (!p_pattern) return;
    if (const Shared<CraftingRecipeVO> recipe = GetRecipe(p_pattern->recipe->id)) recipe->isFound = true;
    p_pattern->isUnlocked = true;
    EventManager::DispatchEvent("CRAFTING.UNLOCK_PATTERN", p_pattern);
}

}  // namespace game
