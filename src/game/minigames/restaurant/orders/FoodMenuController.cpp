/*
 * Answers questions about the menu by searching its records anew at each call, without an index or
 * a cache. A set of ingredients is matched to a dish by comparing sorted lists of names, while an
 * unfinished set only has to be contained in some dish. Which ingredients exclude each other is
 * decided separately, by fixed tables of clashes for dough, plate and bowl that do not look at the
 * menu.
 */
#include "game/minigames/restaurant/orders/FoodMenuController.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/data/Find.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::restaurant {

REGISTER(KitchenVO)
REGISTER(IngredientsVO)
REGISTER(MenuIngredientsVO)
REGISTER(FoodMenuController)

void KitchenVO::Init() {
    // A record with the id "Cup" and no prefab gets "Games/Restaurant/Items/Cup"; a path that the
    // record names is kept.
    if (prefab.empty()) prefab = "Games/Restaurant/Items/" + id;
}

// Keeps the order of the record and any repeated ingredient, which matters to CheckIngredients.
static IngredientNames NamesOf(const MenuIngredientsVO& p_dish) {
    IngredientNames names;
    for (const Shared<IngredientsVO>& ingredient : p_dish.IngredientsData) names.push_back(ingredient->IngredientsName);
    return names;
}

// Lets the callers write their condition on the record itself instead of the pointer to it. The
// lists must hold no null entries, as each one is dereferenced.
template <class Record, class Condition> static Shared<Record> FindIn(const std::vector<Shared<Record>>& p_records, const Condition& p_isWanted) {
    return FindWhere(p_records, [&](const Shared<Record>& p_record) { return p_isWanted(*p_record); });
}

Shared<MenuIngredientsVO> FoodMenuController::GetMenuData(const IngredientNames& p_ingredients) const {
    // The match must be complete: a dish with one ingredient more or fewer is passed over.
    // CanBecomeDish is the test for unfinished food.
    const auto dish = FindIn(menuIngredientsData, [&](const MenuIngredientsVO& p_dish) { return CheckIngredients(NamesOf(p_dish), p_ingredients); });
    if (dish) DbLog::Log("Food Name: " + dish->foodName);
    return dish;
}

Shared<MenuIngredientsVO> FoodMenuController::GetMenuData(const std::string& p_foodName) const {
    return FindIn(menuIngredientsData, [&](const MenuIngredientsVO& p_dish) { return p_dish.foodName == p_foodName; });
}

Shared<KitchenVO> FoodMenuController::Find(const std::string& p_name) const {
    // Dishes are searched first, so a dish hides a ready-to-serve item of the same name.
    if (const Shared<MenuIngredientsVO> dish = GetMenuData(p_name)) return dish;
    return FindIn(menuReadyToServeData, [&](const IngredientsVO& p_item) { return p_item.IngredientsName == p_name; });
}

std::vector<Shared<KitchenVO>> FoodMenuController::GetIngredients(const std::string& p_foodName) const {
    std::vector<Shared<KitchenVO>> all;
    // Does not stop at the first match: if two dishes share the name, the ingredients of both are
    // returned, one list after the other.
    for (const Shared<MenuIngredientsVO>& dish : menuIngredientsData)
        if (dish->foodName == p_foodName) all.insert(all.end(), dish->IngredientsData.begin(), dish->IngredientsData.end());
    return all;
}

IngredientNames FoodMenuController::GetListOfIngredients(const std::string& p_foodName) const {
    IngredientNames names;
    for (const Shared<KitchenVO>& ingredient : GetIngredients(p_foodName)) names.push_back(ingredient->name());
    return names;
}

// For a dish of Salmon and RiceCooked, RiceCooked alone passes, and RiceCooked with Beef fails
// unless another dish has both. Names are only looked up, not counted, so a repeated one passes
// too. An empty list passes as soon as the menu has a dish.
bool FoodMenuController::CanBecomeDish(const IngredientNames& p_ingredients) const {
    return std::ranges::any_of(menuIngredientsData, [&](const Shared<MenuIngredientsVO>& p_dish) {
        const IngredientNames needed = NamesOf(*p_dish);
        return std::ranges::all_of(p_ingredients, [&needed](const std::string& p_name) { return Contains(needed, p_name); });
    });
}

bool FoodMenuController::CheckIfCookable(const IngredientNames& p_ingredients) const {
    // Further ingredients do no harm. Without any BaseIngredients, every dough passes, even an
    // empty one.
    return std::ranges::all_of(BaseIngredients, [&](const std::string& p_base) { return Contains(p_ingredients, p_base); });
}

// An ingredient that cannot be added if any of some others is present.
struct Clash {
    std::string_view added;
    std::vector<std::string_view> present;
};

// Refuses only if a clash names the added ingredient and one of its opponents is present. An
// ingredient that no clash names as added is therefore always allowed.
static bool IsAllowed(const std::vector<Clash>& p_clashes, const IngredientNames& p_present, std::string_view p_added) {
    return std::ranges::none_of(p_clashes, [&](const Clash& p_clash) {
        const auto isPresent = [&](std::string_view p_name) { return Contains(p_present, p_name); };
        return p_clash.added == p_added && std::ranges::any_of(p_clash.present, isPresent);
    });
}

bool FoodMenuController::CheckSpecialCondition(const IngredientNames& p_onDough, const std::string& p_added) {
    static const std::vector<Clash> CLASHES{{"Pepperoni", {"Mushroom"}}, {"Mushroom", {"Pepperoni"}}};
    return IsAllowed(CLASHES, p_onDough, p_added);
}

bool FoodMenuController::CheckSushiSpecialCondition(const IngredientNames& p_onPlate, const std::string& p_added) {
    // A clash works for the added ingredient only, so a pair that excludes each other in either
    // order, such as Beef and Salmon, stands under both names. With RiceCooked on the plate, Beef
    // is refused and Shrimp allowed.
    static const std::vector<Clash> CLASHES{
        {"Beef", {"Salmon", "Shrimp", "RiceCooked", "Mushroom"}},
        {"Mushroom", {"Salmon", "Shrimp", "RiceCooked", "Beef"}},
        {"Shrimp", {"Salmon", "Mushroom", "Beef"}},
        {"Salmon", {"Shrimp", "Mushroom", "Beef"}},
    };
    return IsAllowed(CLASHES, p_onPlate, p_added);
}

bool FoodMenuController::CheckRamenSpecialCondition(const IngredientNames& p_inBowl, const std::string& p_added) {
    static const std::vector<Clash> CLASHES{{"Shrimp", {"Tofu"}}, {"Tofu", {"Shrimp"}}};
    return IsAllowed(CLASHES, p_inBowl, p_added);
}

// Takes copies because it sorts them; the callers' lists keep their order. Repeated names count:
// Shrimp twice does not equal Shrimp once.
bool FoodMenuController::CheckIngredients(IngredientNames p_these, IngredientNames p_those) {
    std::ranges::sort(p_these);
    std::ranges::sort(p_those);
    const bool areEqual = p_these == p_those;
    DbLog::Log(areEqual ? "Lists are Equal" : "Lists are not Equal");
    return areEqual;
}

}  // namespace game::restaurant
