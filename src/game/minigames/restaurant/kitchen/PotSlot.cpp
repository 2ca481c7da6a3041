/*
 * Cooks rice and noodles in one pot each and hands the finished portion to whoever takes it out.
 * Filling a pot only sends an action, and the pot changes when the handler applies it. Taking out
 * works the other way round: the local player carries the portion at once, and GiveFoodTo later
 * confirms or corrects that in the server's order. Only the client whose player acted writes the
 * result to the room variables.
 */
#include "game/minigames/restaurant/kitchen/PotSlot.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"

namespace game::restaurant {

REGISTER(PotSlot)
REGISTER(RicePotSlot)
REGISTER(NoodlePotSlot)
REGISTER(NoodleItem)

void PotSlot::Tap(const Vector3& p_at) {
    if (!canTakeOut() || receipeController->IsTooFar(REACH, object())) return;
    // The portion leaves the pot when it is carried, so it is kept here for SetFoodState.
    // SendTakeOut must come first, because it reads the id and the burned flag from food.
    HeatedItem& portion = *food;
    SendTakeOut(p_at);
    receipeController->CarryAtOnce(portion, true);
    portion.SetFoodState();
}

// The portion has already left the pot if the local player has taken it out, too.
void PotSlot::GiveFoodTo(ItemActionDAO& p_action) {
    const auto portion = receipeController->GetTrackingObject<HeatedItem>(p_action.id);
    const bool isInside = food == portion;
    // A portion that is still inside must be ready; one that is already out passes, so that
    // CarryInOrder can settle who gets it. Say A and B tap together and the server relays A first:
    // B's client notes A as the holder, and then B's own action fails and gives the portion to A.
    if (!portion || (isInside && !canTakeOut())) return;
    if (isInside) AgreeWithTaker(p_action.status != 0);
    if (!receipeController->CarryInOrder(*portion, p_action.user, true)) return;
    if (!receipeController->IsMe(p_action.user)) return portion->SetFoodState();
    receipeController->SaveItem(*portion);
    SaveState();
}

// ---- Rice

void RicePotSlot::OnCreate() {
    PotSlot::OnCreate();
    receipeController->ricePotSlot = this;
}

void RicePotSlot::AddToRicePot() {
    // No rice item exists until the action comes back, so the cooking time is read from the
    // template.
    const float seconds = Templates::Find(RiceItem::TEMPLATE)->Get<RiceItem>()->cookingTime;
    receipeController->syncGameItem->SpawnRice(receipeController->GenId("RiceCooked"), FindEndTime(seconds));
}

void RicePotSlot::SendTakeOut(const Vector3& p_at) { receipeController->syncGameItem->GetRiceFromPot(food->id(), p_at, food->isBurned); }
void RicePotSlot::SendBurningOff() { receipeController->syncGameAction->PotBurningOff(NAME); }

void ReceipeController::SyncActionRiceInPot(ItemActionDAO& p_action) {
    // Tested before the item is created, so that a second cook's rice for a full pot leaves no
    // stray portion.
    if (!ricePotSlot || !ricePotSlot->isFree()) return;
    auto& rice = dynamic_cast<RiceItem&>(CreateItem(RiceItem::TEMPLATE, p_action.id, ricePotSlot->object().position(), p_action.user));
    ricePotSlot->BeginCooking(rice, p_action.servertime);
    if (!IsMe(p_action.user)) return;
    SaveItem(rice);
    ricePotSlot->SaveState();
}

void ReceipeController::SyncActionGetRiceFromPot(ItemActionDAO& p_action) {
    if (ricePotSlot) ricePotSlot->GiveFoodTo(p_action);
}

// ---- Noodles

void NoodlePotSlot::OnCreate() {
    PotSlot::OnCreate();
    receipeController->noodlePotSlot = this;
}

bool NoodlePotSlot::CanTake(const KitchenItem& p_item) const {
    const auto* noodles = dynamic_cast<const NoodleItem*>(&p_item);
    return noodles && !noodles->isCooked && isFree();
}

void NoodlePotSlot::Take(KitchenItem& p_item) {
    const float seconds = dynamic_cast<NoodleItem&>(p_item).cookingTime;
    receipeController->syncGameAction->CookNoodles(receipeController->gameController->userName(), p_item.id(), FindEndTime(seconds));
}

void NoodlePotSlot::SendTakeOut(const Vector3& p_at) { receipeController->syncGameItem->GetNoodleFromPot(food->id(), p_at, food->isBurned); }
void NoodlePotSlot::SendBurningOff() { receipeController->syncGameAction->PotBurningOff(NAME); }

const char* NoodleItem::listKey() const { return Noodles::LIST; }

std::string NoodleItem::ToRecord() const {
    auto record = NewRecord<Noodles>("Noodles");
    record.isCooked = isCooked;
    record.isBurned = isBurned;
    return record.ToString();
}

void ReceipeController::Restore(const Noodles& p_record) {
    auto& noodles = RestoreItem<NoodleItem>(NoodleItem::TEMPLATE, p_record);
    noodles.isCooked = p_record.isCooked;
    noodles.isBurned = p_record.isBurned;
    noodles.SetFoodState();
    DbLog::LogWarning(Text(p_record.ToString(), " ", p_record.isCooked));
    noodles.Drop();
}

void ReceipeController::SyncActionCookNoodlesInPot(GameActionDAO& p_action) {
    const auto noodles = GetTrackingObject<NoodleItem>(p_action.name);
    if (!noodlePotSlot || !noodles || !noodlePotSlot->CanTake(*noodles) || !noodles->IsOfferedBy(p_action.user)) return;
    noodlePotSlot->BeginCooking(*noodles, p_action.serverTime);
    // The noodles were an item before they went in, so only the pot is saved here, whereas rice is
    // created by its handler and needs a record of its own.
    if (IsMe(p_action.user)) noodlePotSlot->SaveState();
}

void ReceipeController::SyncActionGetNoodleFromPot(ItemActionDAO& p_action) {
    if (noodlePotSlot) noodlePotSlot->GiveFoodTo(p_action);
}

// ---- Both

void ReceipeController::SyncActionPotBurningOff(GameActionDAO& p_action) {
    // Generic because NAME belongs to each pot class and not to PotSlot. Both pots are tried, and
    // the name picks one: "PotNoodles" passes the rice pot by.
    const auto extinguish = [&](const auto& p_pot) {
        if (!p_pot || p_action.name != p_pot->NAME) return;
        p_pot->SyncBurningOff();
        if (IsMe(p_action.user)) p_pot->SaveState();
    };
    extinguish(ricePotSlot);
    extinguish(noodlePotSlot);
}

}  // namespace game::restaurant
