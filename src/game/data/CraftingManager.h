#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Callback.h"
#include "game/data/CraftingRecipeVO.h"

namespace game {

// What came of trying a recipe.
struct CraftingOutcome {
    Shared<CraftingRecipeVO> recipe;
    bool isSuccess = false;
    std::vector<std::string> items;  // what the player has received, by their ids; there may be some after a failure, too
    std::string error;               // without an error the ingredients have been used up
};

// What the crafting panel asks: which recipes there are, what lies on the grid, and what comes of it. What the player has found out is
// known until the next one logs in.
class CraftingManager {
public:
    static constexpr std::string_view EVENT_UNLOCK_RECIPE = "CRAFTING.UNLOCK_RECIPE";    // the recipe
    static constexpr std::string_view EVENT_UNLOCK_PATTERN = "CRAFTING.UNLOCK_PATTERN";  // the pattern

    using Ids = CraftingRecipeVO::Ids;

    static void Initialise();  // after the catalogue; reports recipes that name an item which it lacks
    static void Clear();       // another player is here

    static const std::vector<Shared<CraftingRecipeVO>>& GetAllRecipes() { return recipes; }
    static Shared<CraftingRecipeVO> GetRecipe(const std::string& p_id);
    static std::vector<Shared<CraftingRecipeVO>> GetUnlockRecipes();
    static std::vector<Shared<CraftingRecipeVO>> GetCraftingRecipes(const Ids& p_partOfItems);  // that use all of these
    static Shared<CraftingRecipeVO> GetCraftingRecipe(const Ids& p_fullItems);                  // the one that these make
    static Shared<CraftingRecipePattern> GetCraftingPattern(const Ids& p_pattern);

    static void UnlockRecipe(const std::string& p_id) { UnlockRecipe(GetRecipe(p_id)); }
    static void UnlockRecipe(const Shared<CraftingRecipeVO>& p_recipe);
    static void UnlockRecipePattern(const Shared<CraftingRecipePattern>& p_pattern);

    // Asks the server to craft from the cells of a pattern. False when no recipe matches, or while the last request is under way.
    static bool Craft(const Ids& p_pattern, const Callback<void(const CraftingOutcome&)>& p_onDone);
    static void OnCraftItem(const Table& p_reply, const std::string& p_error);

private:
    static void End(const std::string& p_reference, const CraftingOutcome& p_outcome);

    static inline std::map<std::string, Shared<CraftingRecipePattern>> unanswered;  // by the references of the tries
    static inline std::string currentReference;                                     // of the one that somebody waits for
    static inline Callback<void(const CraftingOutcome&)> onDone;
    static inline std::vector<Shared<CraftingRecipeVO>> recipes;
};

}  // namespace game
