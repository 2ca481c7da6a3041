/*
 * Grills a prepared piece into a skewer and clears the grill when the food burns away. FindSkewers
 * links a piece to its dish on the menu, and CanTake, Take, Restore and SyncActionGrill all rely
 * on it. Take only sends a message; the skewer is made in SyncActionGrill, after the same checks
 * again.
 */
#include "game/minigames/restaurant/kitchen/GrillSlot.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"

namespace game::restaurant {

REGISTER(GrillSlot)
REGISTER(GrilledItem)

static Shared<MenuIngredientsVO> FindSkewers(const ReceipeController& p_kitchen, const std::string& p_ingredient) {
    // The dish is found by its name, so "Shrimp" looks for "Shrimp Skewers". What cannot be
    // grilled gives null, and the grill then refuses it.
    return FoodMenuController::IsGrillable(p_ingredient) ? p_kitchen.foodMenuController().GetMenuData(p_ingredient + " Skewers") : nullptr;
}

void GrillSlot::OnCreate() {
    HeatingSlot::OnCreate();
    number = ReceipeController::AddStation(receipeController->grillSlot, *this);
}

bool GrillSlot::CanTake(const KitchenItem& p_item) const {
    // A finished skewer is refused, so it cannot be made into a dish a second time.
    return isFree() && !dynamic_cast<const GrilledItem*>(&p_item) && FindSkewers(*receipeController, p_item.mixName());
}

void GrillSlot::Take(KitchenItem& p_item) {
    // CanTake must have accepted the piece, since the dish is used without a test. The end time
    // and the new id are worked out here and sent along, so the clients need not each find their
    // own.
    const auto dish = FindSkewers(*receipeController, p_item.mixName());
    receipeController->syncGameItem->GrillFood(pos->position(), p_item.id(), number, FindEndTime(dish->MaxTime), receipeController->GenId(dish->id),
                                               p_item.mixName());
}

// The burnt skewer is only hidden at first, since the news may be on its way that somebody has taken it off in time.
void GrillSlot::OnSpread() {
    constexpr float LATENCY = 1;  // seconds, at the most
    // Remembered before TakeOut, because it is still needed after the food has left the grill.
    const Ref<HeatedItem> burnt = food;
    TakeOut();
    SyncBurningOff();
    if (burnt) {
        burnt->object().SetActive(false);
        CallLater(LATENCY, {this, [this, burnt] {  // every client does, since the host may have lost the connection
                                // If the skewer is visible again by then, somebody has it and it
                                // stays. It may also have been removed meanwhile, hence the test
                                // for null.
                                if (burnt && !burnt->object().isActive()) receipeController->RemoveObject(*burnt, true);
                            }});
    }
    // Only the host saves, so the emptied grill is not written by each client.
    if (receipeController->gatewayHandler->isHost()) SaveState();
}

// ---- Skewers

void GrilledItem::SendTakeOut() { receipeController->syncGameAction->GetFromGrill(id(), receipeController->gameController->userName(), isBurned); }

void ReceipeController::Restore(const GrilledFood& p_record) {
    // The record holds the ingredient, not the dish, so the dish is looked up again. Without one
    // the record is skipped.
    if (const auto dish = FindSkewers(*this, p_record.voID))
        RestoreDish(*dish, p_record, p_record.isCooked, p_record.isBurned).stationNumber = p_record.grillIndex;
}

void ReceipeController::SyncActionGrill(ItemActionDAO& p_action) {
    const auto piece = GetTrackingObject(p_action.fname);
    const auto grill = FindStation(grillSlot, p_action.status);
    // The state may have changed since the message was sent: the piece may be gone or in use by
    // another player, or the grill occupied. CanTake also ensures that FindSkewers below finds a
    // dish.
    if (!piece || !grill || !grill->CanTake(*piece) || !piece->IsFreeFor(p_action.user)) return;
    grill->MakeDish(p_action, *piece, *FindSkewers(*this, piece->mixName()));
}

}  // namespace game::restaurant
