/*
 * Links the dining room with the kitchen: orders come in at a monitor, and food goes out to a
 * guest, a take-out slot, the trash or along a belt. A served dish passes through two steps: Serve
 * checks that the touched guest is waiting for it and sends an action, and SyncActionEatOrder
 * finds guest and item again by name before the game hands it over. The belt rebuilds its list of
 * items in OnFrame, and OnContactStay relies on that list to decide which of them may move.
 */
#include "game/minigames/restaurant/orders/ServingStations.h"

#include <algorithm>
#include <cmath>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/HeatedItem.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/OrderDisplays.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"

namespace game::restaurant {

REGISTER(MonitorSlot)
REGISTER(TakeOutSlot)
REGISTER(TrashItem)
REGISTER(ConveyorBelt)

// ---- Order monitors

void MonitorSlot::OnCreate() {
    KitchenObject::OnCreate();
    monitorSlotNum = receipeController->AddStation(receipeController->monitorSlot, *this);
}

static constexpr float ORDER_SECONDS = 0.5f;  // seconds for which an order is shown

// Takes over the menu object: it is moved onto the monitor and destroyed by the timer, so the
// caller must not count on it after ORDER_SECONDS. The new order sound has the same delay and
// starts as the screens go dark.
void MonitorSlot::SendToKitchen(OrderMenuUIHandler& p_order) {
    orderUIMenuHanlder = &p_order;
    p_order.object().SetPlace(refPosObj->position(), refPosObj->rotation());
    screensObj->SetActive(true);
    CallLater(ORDER_SECONDS, Call<&MonitorSlot::OnDestroyOrderUIHandler>(this));
    RestaurantGameController& game = *receipeController->gameController;
    receipeController->Play("cashier_orderpunchin", &object());
    Audio::Play(game.kind().newOrderSound, {.source = &object(), .delay = ORDER_SECONDS});
    game.SetMonitorAnim(game.userName(), monitorSlotNum);
}

void MonitorSlot::OnDestroyOrderUIHandler() {
    screensObj->SetActive(false);
    if (orderUIMenuHanlder) orderUIMenuHanlder->object().Destroy();
}

// Shows the waiter at the monitor, or where they are if there is none of that number.
void ReceipeController::SyncActionMonitorPress(GameActionDAO& p_action) {
    const Ref<MonitorSlot> monitor = FindStation(monitorSlot, p_action.type);
    const Ref<RestaurantPlayerController> waiter = gameController->GetPlayer(p_action.target);
    if (!waiter) return;
    // The z position tells on which side of the monitor the waiter stands, and so which of its two
    // places is used.
    const bool isInKitchen = waiter->object().position().z > RestaurantGameController::KITCHEN;
    const Ref<SceneObject> place = !monitor ? nullptr : isInKitchen ? monitor->kitchenPosObj : monitor->posObj;
    ShowGesture(p_action.target, &RestaurantGameController::SetAnimPress, place);
}

// ---- Serving

void ReceipeController::Serve(const KitchenItem& p_item, const SceneObject& p_touched) {
    // The search goes up through the parents, so touching a part of the guest is enough. Without a
    // player there, or with a dish that is not theirs, nothing is sent.
    const auto guest = p_touched.GetInParents<RestaurantPlayerController>();
    if (guest && gameController->orderSystemController->IsThisYourFood(p_item.dishName(), guest->userName()))
        syncGameAction->EatOrder(guest->userName(), p_item.id());
}

// The action carries names only, so guest or item may be gone by now, or the item may be taken by
// somebody else; the action is then dropped.
void ReceipeController::SyncActionEatOrder(GameActionDAO& p_action) {
    const Ref<RestaurantPlayerController> guest = gameController->GetPlayer(p_action.target);
    const Ref<KitchenItem> item = GetTrackingObject(p_action.name);
    if (guest && item && item->IsFreeFor(p_action.user)) gameController->ReceivedOrder(*item, guest, p_action.target);
}

// ---- Stations that take food out of the kitchen

void TakeOutSlot::Take(KitchenItem& p_item) { receipeController->RemoveObject(p_item, true); }

bool TrashItem::IsHinted(const KitchenItem& p_item) const {
    // The cast gives null for items that cannot be heated, so these get no hint.
    const auto* food = dynamic_cast<const HeatedItem*>(&p_item);
    return food && food->isBurned;
}

void TrashItem::Take(KitchenItem& p_item) {
    PlaySound();
    TakeOutSlot::Take(p_item);
}
void TrashItem::PlaySound() const { receipeController->Play("cooking_trash", &object()); }

// ---- The conveyor belt

bool ConveyorBelt::IsOn(const KitchenItem& p_item) const {
    // Height is measured against the centre of the collider: with the centre at 0.8, an item at
    // 0.9 can be on the belt and one at 0.7 cannot.
    const float middle = object().Get<Collider>()->bounds().center().y;
    return !p_item.isHeld() && !p_item.place && p_item.object().position().y > middle && IsBelow(p_item);
}

// Whether a dish is right ahead on the belt, so that dishes queue up at the end.
bool ConveyorBelt::IsBlocked(const SceneObject& p_object) const {
    constexpr float GAP = 0.42f;  // metres
    const auto wayOf = [this](const SceneObject& p_other) { return (endpoint->position() - p_other.position()).flat().length(); };
    // Only items nearer to the end count, which also rules out the item itself. With dishes 1.0
    // and 1.3 from the end and 0.3 apart, the rear one stops and the front one goes on.
    return std::ranges::any_of(objects, [&](const Ref<SceneObject>& p_other) {
        return p_other && wayOf(*p_other) < wayOf(p_object) && Distance(p_other->position(), p_object.position()) < GAP;
    });
}

bool ConveyorBelt::IsMoving(const SceneObject& p_object) const {
    // Within this distance an item has arrived, which also keeps OnContactStay from normalizing an
    // offset of almost zero.
    constexpr float CLOSE = 0.02f;  // metres
    return (endpoint->position() - p_object.position()).flat().length() > CLOSE && !IsBlocked(p_object);
}

// An item dropped at the edge of the belt would hang there.
void ConveyorBelt::PutInTheMiddle(SceneObject& p_object) const {
    constexpr float TOLERANCE = 0.1f;  // metres
    const Vector3 end = endpoint->localPosition(), place = object().ToLocal(p_object.position());
    const float reach = std::abs(end.z);
    // Works in the belt's own space, with x across and z along it. If end is at x 0 and z 1.5, an
    // item at x 0.3 and z 1.7 moves to x 0 and z 1.5, while one at x 0.05 is left alone.
    if (std::abs(place.x - end.x) > TOLERANCE) p_object.SetPosition(object().ToWorld({end.x, end.y, std::clamp(place.z, -reach, reach)}));
}

void ConveyorBelt::OnContactStay(SceneObject& p_other) {
    const Ref<KitchenItem> item = p_other.Get<KitchenItem>();
    if (!item || !item->isLoose()) return;
    PutInTheMiddle(p_other);
    const Vector3 offset = (endpoint->position() - p_other.position()).flat();
    const Vector3 velocity = IsMoving(p_other) ? offset.normalized() * speed : Vector3();
    // The vertical speed is kept so that the item can still fall; a blocked or arrived item gets
    // zero sideways and stands still.
    item->rig->velocity = {velocity.x, item->rig->velocity.y, velocity.z};
    if (onRotation) item->rig->frozenRotation = {};
}

void ConveyorBelt::OnContactEnd(SceneObject& p_other) {
    const Ref<KitchenItem> item = p_other.Get<KitchenItem>();
    if (!onRotation || !item) return;
    // Undoes what OnContactStay has released, and sets the item upright again.
    item->rig->frozenRotation = ALL_AXES;
    p_other.SetRotation({});
}

void ConveyorBelt::OnFrame() {
    constexpr float FADE = 0.5f;  // seconds
    objects.clear();
    for (const KitchenItem& item : LiveList(receipeController->trackingObjects))
        if (IsOn(item)) objects.push_back(&item.object());
    if (!objects.empty() && !audio) audio = receipeController->Play("cooking_conveyorbelt", &object());
    // Goes on only when the belt has just run empty. Clearing audio afterwards lets the next item
    // start the sound again.
    if (!objects.empty() || !audio) return;
    audio->Stop(FADE);
    audio = nullptr;
}

}  // namespace game::restaurant
