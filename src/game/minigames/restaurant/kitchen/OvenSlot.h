#pragma once

#include "game/minigames/restaurant/kitchen/HeatingSlot.h"

namespace game::restaurant {

class BurnedManager;

// Bakes pizzas. Its fire spreads to the next oven when nobody puts it out.
class OvenSlot : public HeatingSlot {
    EXPOSE(OvenSlot, HeatingSlot, burnedManager)
public:
    Ref<BurnedManager> burnedManager;

    void OnCreate() override;
    bool CanTake(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;

protected:
    StateNames stateNames() const override { return {Text("ovenState", number - 1), "PizzaObjectId"}; }
    void SendBurningOff() override;
    void OnSpread() override;
};

// Spreads the fire of one oven to another.
class BurnedManager : public Component {
    EXPOSE(BurnedManager, Component, ovenSlots)
public:
    std::vector<Ref<OvenSlot>> ovenSlots;  // in the order of their numbers

    // Sets fire to the oven with that number, or else to the first one that does not burn yet. Returns that oven, or null if all of them burn.
    Ref<OvenSlot> BurnOven(int p_number);
    Ref<OvenSlot> BurnedIt();
};

// A pizza.
class FoodItem : public DishItem {
    EXPOSE(FoodItem, DishItem)
public:
    std::string dishName() const override { return isCooked && !isBurned ? FoodName : ""; }
    const char* listKey() const override { return Food::LIST; }
    std::string ToRecord() const override { return ToDishRecord(FoodName, &Food::ovenIndex); }

protected:
    void SendTakeOut() override;
};

// A box in which pizzas are taken out of the restaurant.
class PizzaBoxItem : public KitchenItem {
    EXPOSE(PizzaBoxItem, KitchenItem)
public:
    static constexpr const char* TEMPLATE = "Games/Restaurant/Items/PizzaBox";

    void OnPickUp() override;
    bool IsHinted(const KitchenItem& /*p_item*/) const override { return false; }
    bool CanTake(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;
    void OnRemove() override;
    const char* listKey() const override { return PizzaBox::LIST; }
    std::string ToRecord() const override { return NewRecord<PizzaBox>("").ToString(); }
};

}  // namespace game::restaurant
