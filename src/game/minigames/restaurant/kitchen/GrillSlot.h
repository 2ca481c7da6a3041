#pragma once

#include "game/minigames/restaurant/kitchen/HeatingSlot.h"

namespace game::restaurant {

// Makes skewers of beef and mushrooms, and throws away those that burn.
class GrillSlot : public HeatingSlot {
    EXPOSE(GrillSlot, HeatingSlot)
public:
    void OnCreate() override;
    bool CanTake(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;
    bool isOnFire() const override { return false; }  // a burning skewer goes out by itself

protected:
    StateNames stateNames() const override { return {Text("grillState", number - 1), "GrillObjectId"}; }
    void SendBurningOff() override {}
    void OnSpread() override;
};

// A skewer.
class GrilledItem : public DishItem {
    EXPOSE(GrilledItem, DishItem)
public:
    std::string mixName() const override { return isCooked && !isBurned ? foodIngredients.front() : ""; }
    const char* listKey() const override { return GrilledFood::LIST; }
    std::string ToRecord() const override { return ToDishRecord(foodIngredients.front(), &GrilledFood::grillIndex); }

protected:
    void SendTakeOut() override;
};

}  // namespace game::restaurant
