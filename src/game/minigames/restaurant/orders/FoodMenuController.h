#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"

namespace game::restaurant {

using IngredientNames = std::vector<std::string>;

// The menu of a restaurant, and the rules for combining ingredients. Names are compared exactly.
class FoodMenuController : public Component {
    EXPOSE(FoodMenuController, Component, menuIngredientsData, menuReadyToServeData, BaseIngredients)
public:
    std::vector<Shared<MenuIngredientsVO>> menuIngredientsData;  // of two equal dishes, the first one counts
    std::vector<Shared<IngredientsVO>> menuReadyToServeData;
    IngredientNames BaseIngredients;  // the ingredients that a dough needs before it may be baked

    Shared<MenuIngredientsVO> GetMenuData(const IngredientNames& p_ingredients) const;  // null if they make no dish
    Shared<MenuIngredientsVO> GetMenuData(const std::string& p_foodName) const;
    Shared<KitchenVO> Find(const std::string& p_name) const;                             // a dish, or something that is served as it is
    std::vector<Shared<KitchenVO>> GetIngredients(const std::string& p_foodName) const;  // empty for something that is served as it is
    IngredientNames GetListOfIngredients(const std::string& p_foodName) const;

    bool CanBecomeDish(const IngredientNames& p_ingredients) const;  // as they are, or with further ingredients; none may be there twice
    bool CheckIfCookable(const IngredientNames& p_ingredients) const;

    // Whether the second argument may be added to the first.
    static bool CheckSpecialCondition(const IngredientNames& p_onDough, const std::string& p_added);
    static bool CheckSushiSpecialCondition(const IngredientNames& p_onPlate, const std::string& p_added);
    static bool CheckRamenSpecialCondition(const IngredientNames& p_inBowl, const std::string& p_added);

    static bool CheckIngredients(IngredientNames p_these, IngredientNames p_those);  // whether they are equal, in any order
    static bool IsGrillable(const std::string& p_ingredient) { return p_ingredient == "Mushroom" || p_ingredient == "Beef"; }
};

}  // namespace game::restaurant
