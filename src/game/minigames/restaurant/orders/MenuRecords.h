#pragma once

#include <string>
#include <vector>

#include "engine/object/Shared.h"
#include "engine/resources/Templates.h"
#include "game/Engine.h"

namespace game::restaurant {

// The types of the things on a menu, as actions carry them. No restaurant serves both sushi and pizza.
struct OrderType {
    static constexpr int SUSHI = 1, PIZZA = 1, GELATO = 2, DRINK = 3, RAMEN = 4, SKEWERS = 5;

    static constexpr bool IsReadyToServe(int p_type) { return p_type == GELATO || p_type == DRINK; }  // all else is cooked
};

constexpr Vector3 PICTURE_ANGLE{25, 0, 0};  // degrees; the angle from which pictures show food

// Something to cook with or to order. Records of the kitchen refer to it by its id. In assets/Records/Restaurant.
class KitchenVO : public Asset {
    EXPOSE(KitchenVO, Asset, prefab, sprite, MaxTime)
public:
    TemplatePath prefab;  // the object in the kitchen; "Games/Restaurant/Items/" and the id, if the record names no other
    TemplatePath sprite;  // the model that its pictures show
    float MaxTime = 0;    // seconds of work: chopping, boiling, mixing, rolling; of a dish, in the oven or on the grill

    virtual const std::string& name() const = 0;  // as dishes, trays and orders call it
    virtual int price() const = 0;                // in coins

    void Init() override;
};

// An ingredient, or something that is served as it is, such as a drink.
class IngredientsVO : public KitchenVO {
    EXPOSE(IngredientsVO, KitchenVO, IngredientsName, animName, Amount)
public:
    std::string IngredientsName;
    std::string animName;  // the animation of its box
    float Amount = 0;      // the price, when it is served as it is

    const std::string& name() const override { return IngredientsName; }
    int price() const override { return static_cast<int>(Amount); }
};

// A dish, known by its ingredients in any order.
class MenuIngredientsVO : public KitchenVO {
    EXPOSE(MenuIngredientsVO, KitchenVO, foodName, amount, IngredientsData)
public:
    std::string foodName;
    float amount = 0;  // the price
    std::vector<Shared<IngredientsVO>> IngredientsData;

    const std::string& name() const override { return foodName; }
    int price() const override { return static_cast<int>(amount); }
};

}  // namespace game::restaurant
