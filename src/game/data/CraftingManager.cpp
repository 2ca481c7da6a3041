#include "game/data/CraftingManager.h"

#include <algorithm>
#include <utility>

#include "engine/maths/Random.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/ShopManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"

namespace game {

struct CraftingManager::Try : Record {
    std::string reference;  // by which the answer is known
    Shared<CraftingRecipeVO> recipe;
    Shared<CraftingRecipePattern> pattern;
    Callback<void(const CraftingOutcome&)> onDone;
};

void CraftingManager::Initialise() {
    if (!recipes.empty()) return;
    DbLog::Log("===== INITIALISE CraftingManager =====");
    recipes = ItemManager::GetItems<CraftingRecipeVO>();
}

void CraftingManager::Clear() {
    current = nullptr;
    for (const auto& recipe : recipes) {
        recipe->isFound = false;
        for (const auto& pattern : recipe->patterns) pattern->isUnlocked = false;
    }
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

// ---- Making

bool CraftingManager::Craft(const Ids& p_pattern, const Callback<void(const CraftingOutcome&)>& p_onDone) {
    const Shared<CraftingRecipeVO> recipe = GetCraftingRecipe(p_pattern);
    if (current || !recipe) return false;
    current = std::make_shared<Try>();
    const std::string reference = current->reference = Text(recipe->id, "_", Random::Int(1000, 1'000'000));
    current->recipe = recipe;
    current->pattern = recipe->GetCraftingPattern(p_pattern);
    current->onDone = p_onDone;
    SFSManager::handlerExtension().SendExtension(SFSCommand::PLAYER_CRAFTING_ITEM,
                                                 {{"ri", reference}, {"i", recipe->id}, {"p", Value::List(p_pattern.begin(), p_pattern.end())}});
    SFSManager::sfserver->CallLater(ShopManager::PATIENCE, [reference] { End(reference, {.error = "ERROR"}); });
    return true;
}

// What the server says that the player has is so, even when nobody waits for the answer any more.
void CraftingManager::OnCraftItem(const Table& p_reply, const std::string& p_error) {
    for (const auto& [id, amount] : p_reply.Get("d", Table())) PlayerInventory::instance().SetItem(id, amount.As<int>());
    End(p_reply.Get<std::string>("ri"), {.isSuccess = p_reply.Get("s", false), .items = p_reply.Get("r", Ids()), .error = p_error});
}

void CraftingManager::End(const std::string& p_reference, CraftingOutcome p_outcome) {
    if (!current || current->reference != p_reference) return;
    const Shared<Try> done = std::exchange(current, nullptr);
    p_outcome.recipe = done->recipe;
    if (p_outcome.isSuccess && !done->pattern->isUnlocked) UnlockRecipePattern(done->pattern);
    if (p_outcome.isSuccess && !done->recipe->isUnlocked()) UnlockRecipe(done->recipe);
    done->onDone(p_outcome);
}

}  // namespace game
