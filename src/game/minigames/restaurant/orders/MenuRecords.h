#pragma once

#include <string>
#include <vector>

#include "engine/object/Shared.h"
#include "engine/resources/Templates.h"
#include "game/Engine.h"

namespace game::restaurant {

// The groups of a menu, as they travel between the players. No restaurant serves both sushi and pizza.
struct OrderType {
    static constexpr int SUSHI = 1, PIZZA = 1, GELATO = 2, DRINK = 3, RAMEN = 4, SKEWERS = 5;

    static constexpr bool IsValid(int p_type) { return p_type >= SUSHI && p_type <= SKEWERS; }
    static constexpr bool IsReadyToServe(int p_type) { return p_type == GELATO || p_type == DRINK; }  // all else is cooked
};

// Something to cook with, or something served as it is. Its id is what records of the kitchen keep of it. In assets/Records/Restaurant.
class IngredientsVO : public Asset {
    EXPOSE(IngredientsVO, Asset, prefab, sprite, IngredientsName, MaxTime, animName, Amount)
public:
    TemplatePath prefab;          // the object in the kitchen; "Games/Restaurant/Items/" and the id, if the record names no other
    TemplatePath sprite;          // the model that pictures of it show
    std::string IngredientsName;  // as dishes, trays and orders call it
    float MaxTime = 0;            // seconds of work: chopping, boiling, mixing, rolling
    std::string animName;         // what its box plays when it is used
    float Amount = 0;             // price in coins, when it is served as it is

    void Init() override;
};

// A dish on the menu, known by its ingredients in any order.
class MenuIngredientsVO : public Asset {
    EXPOSE(MenuIngredientsVO, Asset, prefab, sprite, foodName, amount, MaxTime, IngredientsData)
public:
    TemplatePath prefab;  // the finished dish; "Games/Restaurant/Items/" and the id, if the record names no other
    TemplatePath sprite;  // the model that pictures of it show
    std::string foodName;
    float amount = 0;   // price in coins
    float MaxTime = 0;  // seconds in the oven or on the grill
    std::vector<Shared<IngredientsVO>> IngredientsData;

    void Init() override;
};

}  // namespace game::restaurant
