/*
 * Turns the cooked and burnt flags of food into tints, models, particles and sounds, and takes a
 * finished dish out of its station. The station sets the flags while the food lies in it. When the
 * action of a player who takes the dish arrives, the dish settles its state with the station,
 * leaves it and shows the result; the taker's client alone then saves both.
 */
#include "game/minigames/restaurant/kitchen/HeatedItem.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantSyncGameAction.h"
#include "game/minigames/restaurant/kitchen/HeatingSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"

namespace game::restaurant {

REGISTER(HeatedItem)
REGISTER(DishItem)

void HeatedItem::SetColor(const Color& p_color) {
    for (const Ref<SurfaceRenderer>& surface : surfaces) surface->OwnMaterial().color = p_color;
}

void HeatedItem::ShowHeat(float p_part) {
    SetColor(Lerp(rawColor, {}, p_part));
    if (!rawObj) return;
    rawObj->SetActive(p_part < 0.5f);
    cookedObj->SetActive(p_part >= 0.5f);
}

void HeatedItem::ShowState() {
    ShowHeat(isCooked ? 1 : 0);
    // Must follow ShowHeat, which has just overwritten the tint.
    if (isBurned) SetColor(burntColor);
    CameraUIHolderObj->SetActive(isCooked && !isBurned && !station);
}

void HeatedItem::SetFoodState() {
    ShowState();
    if (!isCooked) return;
    Switch(isBurned ? burnedFood : perfectCook, true);
    receipeController->Play(isBurned ? "cooking_fail" : "cooking_success", &object());
    if (!isBurned) receipeController->Play("cooking_smokefromfood", &object());
}

void DishItem::SetDish(const MenuIngredientsVO& p_dish) {
    FoodName = p_dish.foodName;
    sprite = p_dish.sprite;
    cookingTime = p_dish.MaxTime;
    foodIngredients.clear();
    for (const Shared<IngredientsVO>& ingredient : p_dish.IngredientsData) foodIngredients.push_back(ingredient->IngredientsName);
}

void DishItem::GetFromStation(const std::string& p_userName, bool p_isBurned) {
    // Kept here because TakeOut clears station, while SaveState still needs it at the end.
    const Ref<HeatingSlot> from = station;
    if (!from && !object().isActive()) isBurned = p_isBurned;  // the grill has just thrown it away here
    if (!from) return;
    if (from->food.Get() != this) {  // the fire that burnt it is out
        station = nullptr;
        isBurned = p_isBurned;
    } else if (from->canTakeOut()) {
        // Must come before TakeOut, since the station changes the flags through its link to the
        // food.
        from->AgreeWithTaker(p_isBurned);
        from->TakeOut();
    } else {
        // Still cooking: the action is ignored and nothing is saved.
        return;
    }
    SetFoodState();
    if (!receipeController->IsMe(p_userName)) return;
    receipeController->SaveItem(*this);
    from->SaveState();
}

void DishItem::OnPickUp() {
    if (station) SendTakeOut();
}

// Restores a pizza or skewer. One that is still at its station is put there when the station's own state is read.
DishItem& ReceipeController::RestoreDish(const MenuIngredientsVO& p_dish, const ReceipeData& p_record, bool p_isCooked, bool p_isBurned) {
    auto& dish = RestoreItem<DishItem>(p_dish.prefab, p_record);
    dish.SetDish(p_dish);
    dish.isCooked = p_isCooked;
    dish.isBurned = p_isBurned;
    dish.SetFoodState();
    dish.Drop();
    return dish;
}

void ReceipeController::SyncActionGetFromStation(GameActionDAO& p_action) {
    if (const auto dish = GetTrackingObject<DishItem>(p_action.name)) dish->GetFromStation(p_action.user, p_action.type != 0);
}

}  // namespace game::restaurant
