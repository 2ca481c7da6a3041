/*
 * Has a dough rolled out on its slot and lets it collect toppings. The slot announces the start,
 * progress and end of rolling; the end takes effect in SyncActionDoughComplete, which frees the
 * slot and turns the ball into a base. From then on the dough lists "Dough" among its own
 * ingredients. Toppings are saved in a variable of their own for each dough, apart from the record
 * that Restore reads.
 */
#include "game/minigames/restaurant/kitchen/DoughSlot.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"

namespace game::restaurant {

REGISTER(DoughSlot)
REGISTER(DoughItem)

void DoughSlot::OnCreate() {
    WorkSlot::OnCreate();
    // The number becomes part of the name of the slot's state variable, and records use it to find
    // the slot again.
    number = ReceipeController::AddStation(receipeController->doughSlot, *this);
}

void DoughSlot::SendWorking(bool p_isWorking) {
    receipeController->syncGameAction->DoughRolling(receipeController->gameController->userName(), item->id(), p_isWorking);
}
void DoughSlot::SendProgress() { receipeController->syncGameAction->DoughProgress(item->id(), ActiveTime); }
void DoughSlot::SendComplete() { receipeController->syncGameAction->DoughComplete(item->id(), item->CurrentUsername); }

void DoughSlot::LogState(const Table& p_variables) const {
    const auto [variable, itemId] = stateNames();
    // Without a saved state nothing is logged.
    if (p_variables.Has(variable)) DbLog::Log("Sync_LoadDoughSlotState:" + p_variables.Get<Table>(variable).Get<std::string>(itemId));
}

void DoughSlot::ShowProgress(float p_part) { ShowStage(item.As<DoughItem>()->stages, p_part); }
void DoughSlot::StartGesture(const std::string& p_worker) {
    receipeController->StartGesture(p_worker, &RestaurantGameController::SetAnimRoll, posObj);
}

// ---- The dough

void DoughItem::SetReadyToCook() {
    constexpr float ICON_HEIGHT = 0.42f;
    isReadyToCook = true;
    ShowStage(stages, 1);
    uiHandlerObj->SetLocalPosition({0, ICON_HEIGHT, 0});  // no longer above the display of its slot
    Names names = ingredientsOn;
    // A restored list may contain the name already: {"Dough", "Tomato"} stays as it is, while
    // {"Tomato"} becomes {"Tomato", "Dough"}.
    if (!CheckIsAvailable("Dough")) names.push_back("Dough");
    SetIngredients(names);
}

// The answer depends on what is already on the dough, not on the new name alone.
bool DoughItem::IsAllowed(const std::string& p_name) const { return FoodMenuController::CheckSpecialCondition(ingredientsOn, p_name); }
// Only sends the message; the list of toppings does not change here.
void DoughItem::Take(KitchenItem& p_item) { receipeController->syncGameAction->PizzaFood(id(), p_item.id(), true); }

void DoughItem::PlayAdded(const std::string& p_name) const {
    receipeController->Play(p_name == "Tomato" ? "cooking_placesauce" : "cooking_placetopping", &object());
}

void DoughItem::SaveAdded(const std::string& p_id) const {
    const Value::List names(ingredientsOn.begin(), ingredientsOn.end());
    receipeController->SaveState(toppingsVariable(),
                                 Table{{"doughObjectId", id()}, {"otherTarget", p_id}, {"ingredientsOn", names}, {"isReady", true}});
}
// Overwrites the variable with an empty table, so no toppings remain saved for a dough that is
// gone.
void DoughItem::OnRemove() { receipeController->SaveState(toppingsVariable(), {}); }

std::string DoughItem::ToRecord() const {
    auto record = NewRecord<Dough>("Dough");
    const auto slot = place.As<DoughSlot>();
    record.isOnWorkingArea = bool(slot);
    record.isReadyToCook = isReadyToCook;
    // Off its slot a dough counts as fully rolled. With a MaxTime of 5 it is saved as 2 after two
    // seconds of work on the slot, and as 5 once it has left.
    record.doughProgress = slot ? slot->ActiveTime : ingredientsData->MaxTime;
    record.doughIndex = stationNumber;
    record.ingredientsOn = ingredientsOn;
    return record.ToString();
}

void ReceipeController::Restore(const Dough& p_record) {
    auto& dough = RestoreItem<DoughItem>(DoughItem::TEMPLATE, p_record);
    dough.stationNumber = p_record.doughIndex;
    const auto slot = p_record.isOnWorkingArea ? FindStation(doughSlot, p_record.doughIndex) : nullptr;
    // Must come before SetReadyToCook, which adds "Dough" to the list; the other way round the
    // saved list would replace it.
    dough.SetIngredients(p_record.ingredientsOn);
    if (p_record.isReadyToCook) dough.SetReadyToCook();
    // Rolling resumes at the saved progress. If the slot is unknown or occupied, the dough is
    // dropped instead.
    if (slot && !slot->isOccupied) slot->Place(dough, dough.ingredientsData->MaxTime, p_record.doughProgress);
    else dough.Drop();
}

void ReceipeController::SyncActionDoughComplete(GameActionDAO& p_action) {
    const auto dough = GetTrackingObject<DoughItem>(p_action.name);
    const auto slot = dough ? dough->place.As<DoughSlot>() : nullptr;
    // A message about a dough that is gone or lies on no slot changes nothing.
    if (!slot) return;
    slot->Clear();
    dough->SetReadyToCook();
    dough->Drop();
    // Only the client of the player named in the action saves, and only now, so that the record
    // shows the finished dough.
    if (IsMe(p_action.user)) SaveItem(*dough);
}

}  // namespace game::restaurant
