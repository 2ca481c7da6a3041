/*
 * An ingredient's looks, names and saved record all follow from its two flags and its chopping
 * progress.
 */
#include "game/minigames/restaurant/kitchen/IngredientsItem.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"

namespace game::restaurant {

REGISTER(IngredientsItem)

void IngredientsItem::SetFoodStatus() { ShowStage(stages, isAlreadyChop ? 1 : choppingProgress / ingredientsData->MaxTime); }

// A raw ingredient has neither name: it can be served only when ready to eat, and mixed only once
// isAlreadyChop is set.
std::string IngredientsItem::dishName() const { return isReadyToEat ? ingredientsData->IngredientsName : ""; }
std::string IngredientsItem::mixName() const { return isAlreadyChop ? ingredientsData->IngredientsName : ""; }

std::string IngredientsItem::ToRecord() const {
    auto record = NewRecord<Ingredient>(ingredientsData->id);
    record.isAlreadyChop = isAlreadyChop;
    // A loose item has no place, so both flags are saved as false.
    record.isOnTray = bool(place.As<TraySlot>());
    record.isOnChoppingBoard = bool(place.As<ChoppingBoardSlot>());
    record.ChoppingBoardIndex = stationNumber;
    record.choppingProgress = choppingProgress;
    return record.ToString();
}

}  // namespace game::restaurant
