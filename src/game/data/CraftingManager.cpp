/*
 * Finds recipes for the cells of a grid, tracks which are unlocked, and runs crafting requests
 * against the server. Craft sends a request under a fresh reference and starts a timer;
 * OnCraftItem matches the reply by that reference. Two pieces of state work together: the current
 * reference blocks a second request while one is pending, and the map of unanswered requests
 * outlives the timer so that a late reply can still be applied.
 */
#include "game/data/CraftingManager.h"

#include "engine/data/Find.h"
#include "engine/maths/Random.h"
#include "engine/object/Guard.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/ShopManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"

namespace game {

// Gathers the ingredients and the results of the recipe and its patterns, then throws at the first
// id without an item. Each extra item needs a rate at its own index; surplus rates are accepted.
static void CheckItems(const CraftingRecipeVO& p_recipe) {
    CraftingRecipeVO::Ids ids = p_recipe.fullItems;
    std::vector results{&p_recipe.resultSuccess, &p_recipe.resultFail};
    for (const auto& pattern : p_recipe.patterns) results.push_back(&pattern->resultSuccess);
    for (const CraftingRecipeResult* result : results) {
        if (result->isHasResult()) ids.push_back(result->mainItem);
        ids.insert(ids.end(), result->extraItems.begin(), result->extraItems.end());
        if (result->extraItemsRate.size() < result->extraItems.size()) throw DataError("an extra item has no rate");
    }
    for (const std::string& id : ids)
        if (!ItemManager::HasItem(id)) throw DataError("there is no item " + id);
}

// Does nothing once recipes are there. Clear keeps the list, so calling this after it does not
// load them again.
void CraftingManager::Initialise() {
    if (!recipes.empty()) return;
    DbLog::Log("===== INITIALISE CraftingManager =====");
    recipes = ItemManager::GetItems<CraftingRecipeVO>();
    for (const auto& recipe : recipes) Guard("Data/CraftingRecipeVO/" + recipe->id, [&] { CheckItems(*recipe); });
}

// Forgets pending requests as well: a later reply finds no entry, and a running timer finds its
// reference no longer current, so neither calls back.
void CraftingManager::Clear() {
    unanswered.clear();
    currentReference.clear();
    for (const auto& recipe : recipes) {
        recipe->SetUnlock(false);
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

// If several recipes accept the cells, the first in the list wins.
Shared<CraftingRecipeVO> CraftingManager::GetCraftingRecipe(const Ids& p_fullItems) {
    return FindWhere(recipes, [&](const auto& p_recipe) { return p_recipe->CanCraftThisRecipe(p_fullItems); });
}

Shared<CraftingRecipePattern> CraftingManager::GetCraftingPattern(const Ids& p_pattern) {
    const Shared<CraftingRecipeVO> recipe = GetCraftingRecipe(p_pattern);
    return recipe ? recipe->GetCraftingPattern(p_pattern) : nullptr;
}

void CraftingManager::UnlockRecipe(const Shared<CraftingRecipeVO>& p_recipe) {
    if (!p_recipe) return;
    p_recipe->SetUnlock(true);
    EventManager::DispatchEvent(CraftingManager::EVENT_UNLOCK_RECIPE, p_recipe);
}

void CraftingManager::UnlockRecipePattern(const Shared<CraftingRecipePattern>& p_pattern) {
    if (!p_pattern) return;
    // Unlocks the recipe silently: only the event for the pattern follows, so listeners for
    // recipes hear nothing from here.
    if (const Shared<CraftingRecipeVO> recipe = GetRecipe(p_pattern->recipe->id)) recipe->SetUnlock(true);
    p_pattern->isUnlocked = true;
    EventManager::DispatchEvent(CraftingManager::EVENT_UNLOCK_PATTERN, p_pattern);
}

// ---- Crafting

bool CraftingManager::Craft(const Ids& p_pattern, const Callback<void(const CraftingOutcome&)>& p_onDone) {
    const Shared<CraftingRecipeVO> recipe = GetCraftingRecipe(p_pattern);
    if (!currentReference.empty() || !recipe) return false;
    const std::string reference = currentReference = Text(recipe->id, "_", Random::Int(1000, 1'000'000));
    unanswered[reference] = {recipe->GetCraftingPattern(p_pattern), p_onDone};
    SFSManager::handlerExtension().SendExtension(
        SFSCommand::PLAYER_CRAFTING_ITEM,
        {{Key::REF_ID, reference}, {Key::ITEM_ID, recipe->id}, {Key::CRAFTING_CELLS, Value::List(p_pattern.begin(), p_pattern.end())}});
    SFSManager::sfserver->CallLater(ShopManager::PATIENCE, [reference, recipe, p_onDone] {
        // The reference was copied into the timer. After an answer the current one is empty or
        // belongs to a newer request, so an old timer ends here.
        if (reference != currentReference) return;
        // Cleared before the callback, so that the callback can start another request. The entry
        // in the map of unanswered requests stays for a late reply.
        currentReference.clear();
        p_onDone({.recipe = recipe, .error = std::string(SFSErrorCode::NO_CONNECTION)});
    });
    return true;
}

// Handles the result of crafting. As in the shop, a late response still counts, but only once.
void CraftingManager::OnCraftItem(const Table& p_reply, const std::string& p_error) {
    // Taking the entry out makes a repeated reply find nothing, while the node keeps the pattern
    // and callback alive until the end.
    const auto answered = unanswered.extract(p_reply.Get<std::string>(Key::REF_ID));
    if (!answered) return;
    const auto& [pattern, onDone] = answered.mapped();
    const CraftingOutcome outcome{GetRecipe(pattern->recipe->id), p_reply.Get(Key::CRAFTING_SUCCESS, false), p_reply.Get(Key::CRAFTING_RESULT, Ids()),
                                  p_error};
    // Applied before the callback, and also when crafting failed, so the callback sees the amounts
    // the server reported.
    for (const auto& [id, amount] : p_reply.Get(Key::DATA, Table())) PlayerInventory::instance().SetTotal(id, amount.As<int>());
    // The recipe goes first, so its event precedes that of the pattern. The checks keep a repeated
    // success from raising the events again.
    if (outcome.isSuccess && !outcome.recipe->isUnlocked()) UnlockRecipe(outcome.recipe);
    if (outcome.isSuccess && !pattern->isUnlocked) UnlockRecipePattern(pattern);
    const bool isLate = answered.key() != currentReference;
    // A late reply must leave the reference alone, as it may belong to a newer request that is
    // still waiting.
    if (!isLate) currentReference.clear();
    if (!isLate || p_error.empty()) onDone(outcome);  // the player knows already that a late request has failed
}

}  // namespace game
