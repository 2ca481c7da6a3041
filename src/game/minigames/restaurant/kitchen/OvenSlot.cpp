/*
 * Bakes pizzas in ovens, passes fire from one oven to another and puts pizzas into boxes. Putting
 * dough in or putting out a fire only sends an action; the SyncAction handlers at the end change
 * the oven on each client. The one for baking tests the conditions again, since the kitchen may
 * have changed on the way. Boxes send no action for this: they remove the pizza together with its
 * room variable, and the other clients follow that.
 */
#include "game/minigames/restaurant/kitchen/OvenSlot.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"

namespace game::restaurant {

REGISTER(OvenSlot)
REGISTER(BurnedManager)
REGISTER(FoodItem)
REGISTER(PizzaBoxItem)

void OvenSlot::OnCreate() {
    HeatingSlot::OnCreate();
    // The number names the oven in actions and, less one, in its room variable: oven 1 is saved as
    // ovenState0.
    number = ReceipeController::AddStation(receipeController->ovenSlot, *this);
}

bool OvenSlot::CanTake(const KitchenItem& p_item) const {
    const auto* dough = dynamic_cast<const DoughItem*>(&p_item);
    return dough && isFree() && dough->dish && receipeController->foodMenuController().CheckIfCookable(dough->ingredientsOn);
}

// CanTake must have agreed before: the cast throws for anything but dough, and dish must be set.
// The pizza's id is made here and sent along, so that all clients use the same one.
void OvenSlot::Take(KitchenItem& p_item) {
    const auto dish = dynamic_cast<DoughItem&>(p_item).dish;
    receipeController->syncGameItem->CookPizzaInOven(pos->position(), p_item.id(), number, FindEndTime(dish->MaxTime),
                                                     receipeController->GenId(dish->id), dish->foodName);
}

void OvenSlot::SendBurningOff() { receipeController->syncGameAction->OvenBurningOff(number); }

// Only the host reports this, so that the fire spreads once, however many players see it. An older fire had spread before the local player came.
void OvenSlot::OnSpread() {
    constexpr float RECENT = 1;  // seconds
    const bool isRecent = NextBurnInitTime < MaxNextBurnTime + RECENT;
    if (isRecent && receipeController->gatewayHandler->isHost()) receipeController->syncGameAction->OvenBurning(number);
}

Ref<OvenSlot> BurnedManager::BurnOven(int p_number) {
    const Ref<OvenSlot> oven = ReceipeController::FindStation(ovenSlots, p_number);
    // OnSpread reports the oven that the fire comes from, which normally still burns, so the
    // search goes on: with ovens 1 and 2 alight, BurnOven(1) lights oven 3.
    if (!oven || oven->isBurning) return BurnedIt();
    oven->StartBurning();
    return oven;
}

Ref<OvenSlot> BurnedManager::BurnedIt() {
    const auto next = std::ranges::find_if(ovenSlots, [](const Ref<OvenSlot>& p_oven) { return !p_oven->isBurning; });
    if (next == ovenSlots.end()) return nullptr;
    (*next)->StartBurning();
    return *next;
}

// ---- Pizzas and their boxes

void FoodItem::SendTakeOut() { receipeController->syncGameAction->GetFromOven(id(), receipeController->gameController->userName(), isBurned); }

void PizzaBoxItem::OnPickUp() { receipeController->Play("pizzabox_close", &object()); }

bool PizzaBoxItem::CanTake(const KitchenItem& p_item) const { return dynamic_cast<const FoodItem*>(&p_item); }

void PizzaBoxItem::Take(KitchenItem& p_item) {
    receipeController->Play("pizzabox_placepizza", &object());
    receipeController->RemoveObject(p_item, true);
}

// RemoveObject calls this after taking the box out of trackingObjects, so the saved list no longer
// has it.
void PizzaBoxItem::OnRemove() { receipeController->Sync_SendListPizzabox(); }

// ---- Actions

void ReceipeController::Restore(const PizzaBox& p_record) {
    DbLog::Log("Sync_LoadListPizzaBoxes:" + p_record.id);
    auto& box = RestoreItem<PizzaBoxItem>(PizzaBoxItem::TEMPLATE, p_record);
    Play("pizzabox_close", &box.object());
    box.Drop();
}

void ReceipeController::Restore(const Food& p_record) {
    if (const auto dish = foodMenuController().GetMenuData(p_record.voID))
        RestoreDish(*dish, p_record, p_record.isCooked, p_record.isBurned).stationNumber = p_record.ovenIndex;
}

void ReceipeController::SyncActionOven(ItemActionDAO& p_action) {
    const auto dough = GetTrackingObject<DoughItem>(p_action.fname);
    const auto oven = FindStation(ovenSlot, p_action.status);
    const auto dish = foodMenuController().GetMenuData(p_action.name);
    // If two cooks choose the same oven at once, the second action finds it occupied and ends
    // here, before its dough is touched.
    if (!dough || !oven || !dish || !dough->HasAllFor(*dish) || !oven->isFree() || !dough->IsFreeFor(p_action.user)) return;
    oven->MakeDish(p_action, *dough, *dish);
}

void ReceipeController::SyncActionOvenBurning(GameActionDAO& p_action) {
    const auto oven = FindStation(ovenSlot, p_action.type);
    if (!oven) return;
    const auto next = oven->burnedManager->BurnOven(p_action.type);
    oven->isBurnNext = true;
    if (next && IsMe(p_action.user)) next->SaveState();
}

void ReceipeController::SyncActionOvenBurningOff(GameActionDAO& p_action) {
    const auto oven = FindStation(ovenSlot, p_action.type);
    if (!oven) return;
    // Kept before the fire is put out, so that saving the food does not depend on what the oven
    // still holds afterwards.
    const Ref<HeatedItem> burnt = oven->food;
    oven->SyncBurningOff();
    if (!IsMe(p_action.user)) return;
    if (burnt) SaveItem(*burnt);
    oven->SaveState();
}

}  // namespace game::restaurant
