// Crafting. The ingredients are used up whether it succeeds or not.

#include "engine/maths/Random.h"
#include "game/data/CraftingGrid.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Profile.h"

namespace server {

using game::CraftingGrid;
using Ids = CraftingGrid::Ids;

// An item without a recipe is refused in the same way as wrong ingredients. The result refers to
// the goods data and is not a copy.
static const Table& FindRecipe(const std::string& p_id, const Ids& p_cells) {
    const Table& recipe = Goods::Of(p_id).recipe;
    if (recipe.size() == 0 || !CraftingGrid::HasIngredients(p_cells, recipe.Get<Ids>("fullItems"))) throw Refusal(SFSErrorCode::ITEM_INVALID);
    return recipe;
}

// Returns the special pattern that matches the cells, or else the default one.
static Table FindPattern(const Table& p_recipe, const Ids& p_cells) {
    // The first match wins, so the order of the patterns in the recipe matters.
    for (const Value& pattern : p_recipe.Get("patterns", Value::List()))
        if (CraftingGrid::FitsPattern(p_cells, pattern.As<Table>().Get<Ids>("patterns"))) return pattern.As<Table>();
    return p_recipe.Get("defaultPattern", Table());
}

static Ids Draw(const Table& p_result) {
    Ids made{p_result.Get("mainItem", std::string())};
    // A result without a main item would otherwise yield an item with an empty id.
    std::erase(made, "");
    const auto rates = p_result.Get("extraItemsRate", std::vector<float>());
    const auto extras = p_result.Get("extraItems", Ids());
    // Each extra item is drawn on its own, so several or none can be made. A list of rates that is
    // too short throws at at(i).
    for (std::size_t i = 0; i < extras.size(); ++i)
        if (Random::Chance(rates.at(i))) made.push_back(extras[i]);
    return made;
}

// Returns whether the player already has an item of which one is enough.
static bool IsOwned(const Profile& p_profile, const std::string& p_item) {
    return Goods::Of(p_item).isNonConsumable && p_profile.CountItem(p_item) > 0;
}

static Table CraftItem(Call& p_call) {
    return AnswerDeal(p_call, [&](Table& p_answer) {
        const Ids cells = p_call.params.Get<Ids>(Key::CRAFTING_CELLS);
        const Table& recipe = FindRecipe(p_call.params.Get<std::string>(Key::ITEM_ID), cells);
        const Table pattern = FindPattern(recipe, cells);
        Profile profile(p_call.storage, p_call.player.name);
        // A result in the pattern takes precedence over that of the recipe.
        const Table result = pattern.Get("resultSuccess", recipe.Get("resultSuccess", Table()));
        // Refused before the draw and before any ingredient is taken, even if the attempt might
        // have failed.
        if (IsOwned(profile, result.Get("mainItem", std::string()))) throw Refusal(SFSErrorCode::PURCHASED_ITEM);
        const bool isSuccess = Random::Chance(pattern.Get("successRate", 0.f));
        Ids made = Draw(isSuccess ? result : recipe.Get("resultFail", Table()));
        // Extra items that the player cannot own twice are dropped without a refusal.
        std::erase_if(made, [&](const std::string& p_item) { return IsOwned(profile, p_item); });

        Table amounts;
        // An id in two cells is taken twice, and amounts keeps the later result. Products come
        // last, so an item that is both used and made shows its final amount.
        for (const std::string& id : cells)
            if (!id.empty()) amounts[id] = profile.TakeItem(id);
        for (const std::string& id : made) amounts[id] = profile.AddItem(id, 1);
        profile.Write();
        p_answer[Key::CRAFTING_SUCCESS] = isSuccess;
        p_answer[Key::CRAFTING_RESULT] = Value::List(made.begin(), made.end());
        p_answer[Key::DATA] = amounts;
    });
}
COMMAND(SFSCommand::PLAYER_CRAFTING_ITEM, CraftItem)

}  // namespace server
