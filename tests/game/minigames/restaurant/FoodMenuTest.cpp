/*
 * Checks the menus of the sushi and pizza restaurants, loaded from their templates, against the
 * rules for putting ingredients together. A menu finds the dish for a list of ingredients, and
 * separate rules decide whether one more ingredient may join those already there. The last test
 * joins both sides: it builds the dishes step by step under the rules and looks up the finished
 * pizzas on the menu.
 */
#include <gtest/gtest.h>

#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "support/Make.h"

namespace game::restaurant::food_menu_test {

using Rule = bool (*)(const IngredientNames&, const std::string&);

FoodMenuController& Open(const char* p_restaurant) {
    return *Templates::Instantiate<FoodMenuController>(Text("Games/Restaurant/", p_restaurant, "/Menu"));
}

// Ingredients are compared by number as well as by name: a second Salmon spoils the Salmon Sushi.
// Names must match in case, and a list without a dish, even an empty one, gives null.
TEST(FoodMenuTest, KnowsADishByItsIngredientsInAnyOrderButNotByMoreOrFewer) {
    const FoodMenuController& menu = Open("Sushi");
    const std::pair<IngredientNames, std::string> cases[] = {
        {{"RiceCooked", "Salmon"}, "Salmon Sushi"},
        {{"Salmon", "RiceCooked"}, "Salmon Sushi"},
        {{"Salmon", "Salmon", "RiceCooked"}, ""},
        {{"Salmon"}, ""},
        {{"salmon", "RiceCooked"}, ""},
        {{"Tofu", "Noodles", "Nori", "Tamago"}, "Tofu Ramen"},
        {{"Beef"}, "Beef Skewers"},
        {{}, ""},
    };
    for (const auto& [ingredients, dish] : cases) {
        const Shared<MenuIngredientsVO> found = menu.GetMenuData(ingredients);
        EXPECT_EQ(found ? found->foodName : "", dish) << Join(ingredients, "+");
    }
    // A part of a dish is enough here: Nori and Noodles both belong to Tofu Ramen, while no dish
    // has Beef with RiceCooked.
    EXPECT_TRUE(menu.CanBecomeDish({"Nori", "Noodles"}));
    EXPECT_FALSE(menu.CanBecomeDish({"Beef", "RiceCooked"}));
}

TEST(FoodMenuTest, RefusesWhatDoesNotGoTogether) {
    // The rules share one signature, what is present first and what is added second, so one table
    // can test them all.
    const Rule dough = &FoodMenuController::CheckSpecialCondition, plate = &FoodMenuController::CheckSushiSpecialCondition,
               bowl = &FoodMenuController::CheckRamenSpecialCondition;
    // The order can matter: Beef may not join RiceCooked on a plate, but RiceCooked may join Beef.
    const struct {
        Rule rule;
        IngredientNames present;
        const char* added;
        bool isAllowed;
    } cases[] = {
        {plate, {"RiceCooked"}, "Beef", false},    {plate, {"Beef"}, "RiceCooked", true},          {plate, {"RiceCooked", "Shrimp"}, "Salmon", false},
        {plate, {"RiceCooked"}, "Salmon", true},   {bowl, {"Noodles", "Tofu"}, "Shrimp", false},   {bowl, {"Noodles", "Shrimp"}, "Nori", true},
        {dough, {"Mushroom"}, "Pepperoni", false}, {dough, {"Dough", "Cheese"}, "Mushroom", true},
    };
    for (const auto& [rule, present, added, isAllowed] : cases) EXPECT_EQ(rule(present, added), isAllowed) << added << " to " << Join(present, "+");
}

// Following the rules always leads to a dish that can be served: every dish can be made, and every pizza that can be baked is on the menu.
TEST(FoodMenuTest, EveryDishCanBeMadeAndEveryPizzaBaked) {
    // Each dish has to pass all rules of its restaurant, so the sushi rule must let the ramen
    // dishes through, and the other way round.
    const std::pair<const char*, std::vector<Rule>> restaurants[] = {
        {"Sushi", {&FoodMenuController::CheckSushiSpecialCondition, &FoodMenuController::CheckRamenSpecialCondition}},
        {"Pizza", {&FoodMenuController::CheckSpecialCondition}},
    };
    for (const auto& [restaurant, rules] : restaurants)
        for (const Shared<MenuIngredientsVO>& dish : Open(restaurant).menuIngredientsData)
            for (const Rule rule : rules) {
                // Each rule starts with nothing present and gets the ingredients in the order in
                // which the dish lists them. An ingredient listed too early for a rule would fail
                // here.
                IngredientNames present;
                for (const Shared<IngredientsVO>& next : dish->IngredientsData) {
                    EXPECT_TRUE(rule(present, next->IngredientsName)) << dish->foodName;
                    present.push_back(next->IngredientsName);
                }
            }

    const FoodMenuController& pizzas = Open("Pizza");
    EXPECT_FALSE(pizzas.CheckIfCookable({"Dough", "Tomato", "Pepperoni"}));
    // The toppings are none, Pepperoni or Mushroom, on a base of Dough, Cheese and Tomato. What
    // can be baked must also be found on the menu, or the player would hold a pizza that nobody
    // can order.
    for (const IngredientNames& toppings : {IngredientNames{}, {"Pepperoni"}, {"Mushroom"}}) {
        IngredientNames dough{"Dough", "Cheese", "Tomato"};
        dough.insert(dough.end(), toppings.begin(), toppings.end());
        EXPECT_TRUE(pizzas.CheckIfCookable(dough));
        EXPECT_TRUE(pizzas.GetMenuData(dough)) << Join(dough, "+");
    }
}

}  // namespace game::restaurant::food_menu_test
