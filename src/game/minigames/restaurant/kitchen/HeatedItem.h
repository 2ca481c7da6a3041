#pragma once

#include <string>
#include <vector>

#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Templates.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class HeatingSlot;
class MenuIngredientsVO;

// Food that is cooked at a heating station: raw at first, then cooked, and burnt when it is left there too long.
class HeatedItem : public KitchenItem {
    EXPOSE(HeatedItem, KitchenItem, perfectCook, burnedFood, CameraUIHolderObj, sprite, rawObj, cookedObj, surfaces, rawColor, burntColor,
           cookingTime)
public:
    Ref<ParticleSystem> perfectCook, burnedFood;  // shown when it is taken out
    Ref<SceneObject> CameraUIHolderObj;           // the icons over it
    TemplatePath sprite;                          // the model that its picture shows

    Ref<SceneObject> rawObj, cookedObj;  // the looks of food that has two: until it is half done, and from then on
    // The surfaces that change with the heat. The colors below tint their own color, which is that of well cooked food.
    std::vector<Ref<SurfaceRenderer>> surfaces;
    Color rawColor, burntColor{0.38f, 0.28f, 0.22f};

    float cookingTime = 5;     // seconds
    Ref<HeatingSlot> station;  // the station in which it lies
    bool isCooked = false, isBurned = false;

    void ShowHeat(float p_part);  // 0 is raw, and 1 cooked
    void ShowState();
    void SetFoodState();  // called when somebody takes it out: shows how it has turned out

private:
    void SetColor(const Color& p_color);
};

// A dish of the menu that only has to be heated: a pizza or a skewer. While it is raw, it stays at its station.
class DishItem : public HeatedItem {
    EXPOSE(DishItem, HeatedItem)
public:
    std::string FoodName;  // the name in the menu
    std::vector<std::string> foodIngredients;

    void SetDish(const MenuIngredientsVO& p_dish);
    template <class Record> std::string ToDishRecord(const std::string& p_voID, int Record::*p_station) const;
    void GetFromStation(const std::string& p_userName, bool p_isBurned);  // that player takes it out, in the state that they see

    bool CanPickUp() const override { return isCooked && !isHeld(); }
    void OnPickUp() override;

protected:
    virtual void SendTakeOut() = 0;
};

template <class Record> std::string DishItem::ToDishRecord(const std::string& p_voID, int Record::*p_station) const {
    Record record = NewRecord<Record>(p_voID);
    record.isCooked = isCooked;
    record.isBurned = isBurned;
    record.*p_station = stationNumber;
    record.foodIngredients = foodIngredients;
    return record.ToString();
}

}  // namespace game::restaurant
