#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Callback.h"
#include "game/core/EventId.h"
#include "game/data/CraftingRecipeVO.h"

namespace game {

// The result of an attempt to craft.
struct CraftingOutcome {
    Shared<CraftingRecipeVO> recipe;
    bool isSuccess = false;
    std::vector<std::string> items;  // the ids of the received items; a failure may give some, too
    std::string error;               // without an error the ingredients have been used up
};

// The recipes for the crafting panel, and the requests to craft. The recipes that the player has discovered are kept until another player logs in.
class CraftingManager {
public:
    static constexpr EventId<Shared<CraftingRecipeVO>> EVENT_UNLOCK_RECIPE{"CRAFTING.UNLOCK_RECIPE"};
    static constexpr EventId<Shared<CraftingRecipePattern>> EVENT_UNLOCK_PATTERN{"CRAFTING.UNLOCK_PATTERN"};

    using Ids = CraftingRecipeVO::Ids;

    static void Initialise();  // called after the catalogue; reports recipes with unknown items
    static void Clear();       // called when another player logs in

    static const std::vector<Shared<CraftingRecipeVO>>& GetAllRecipes() { return recipes; }
    static Shared<CraftingRecipeVO> GetRecipe(const std::string& p_id);
    static std::vector<Shared<CraftingRecipeVO>> GetUnlockRecipes();
    static std::vector<Shared<CraftingRecipeVO>> GetCraftingRecipes(const Ids& p_partOfItems);  // the recipes that use all of these items
    static Shared<CraftingRecipeVO> GetCraftingRecipe(const Ids& p_fullItems);                  // the recipe with exactly these items
    static Shared<CraftingRecipePattern> GetCraftingPattern(const Ids& p_pattern);

    static void UnlockRecipe(const std::string& p_id) { UnlockRecipe(GetRecipe(p_id)); }
    static void UnlockRecipe(const Shared<CraftingRecipeVO>& p_recipe);
    static void UnlockRecipePattern(const Shared<CraftingRecipePattern>& p_pattern);

    // Asks the server to craft from the cells of a pattern. Returns false if no recipe matches, or if the last request has not been answered yet.
    // A request that has timed out reports its result all the same if it arrives later.
    static bool Craft(const Ids& p_pattern, const Callback<void(const CraftingOutcome&)>& p_onDone);
    static bool isWaiting() { return !currentReference.empty(); }  // for the answer to the last request
    static void OnCraftItem(const Table& p_reply, const std::string& p_error);

private:
    struct Request {
        Shared<CraftingRecipePattern> pattern;
        Callback<void(const CraftingOutcome&)> onDone;
    };

    static inline std::map<std::string, Request> unanswered;  // by reference; also those that have timed out
    static inline std::string currentReference;               // the request that the player is waiting for
    static inline std::vector<Shared<CraftingRecipeVO>> recipes;
};

}  // namespace game
