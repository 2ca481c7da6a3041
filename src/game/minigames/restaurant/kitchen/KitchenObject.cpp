/*
 * Moves kitchen items between three states: carried, loose under physics, and pinned to a place.
 * Entering any place or dropping goes through LeavePlace, so the old place is told to release the
 * item first. A loose item that touches something offers itself to the station or item it hit, and
 * whatever accepts it takes over from there. Holder names decide which player may make that offer.
 */
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/minigames/restaurant/RestaurantPlayerController.h"
#include "game/minigames/restaurant/RestaurantSyncGameAction.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/WorkSlot.h"

namespace game::restaurant {

REGISTER(KitchenObject)
REGISTER(KitchenItem)

void KitchenObject::OnCreate() { receipeController = object().GetInParents<ReceipeController>(); }

Ref<KitchenItem> KitchenObject::itemToPickUp() { return nullptr; }

// The middle of the collider's top: a center of (2, 1, 3) with a top at 1.5 gives (2, 1.5, 3).
Vector3 KitchenObject::hintPosition() const {
    const Ref<Collider> collider = object().GetInChildren<Collider>();
    if (!collider) return object().position();
    const Bounds bounds = collider->bounds();
    return {bounds.center().x, bounds.max.y, bounds.center().z};
}

// The item's height is replaced by that of the center, so only x and z decide. The object must
// have a collider.
bool KitchenObject::IsBelow(const KitchenItem& p_item) const {
    const Vector3& place = p_item.object().position();
    const Bounds bounds = object().GetInChildren<Collider>()->bounds();
    return bounds.Contains({place.x, bounds.center().y, place.z});
}

// ---- Items

void KitchenItem::OnCreate() {
    KitchenObject::OnCreate();
    rig = object().Get<RigidBody>();
    rig->frozenRotation = ALL_AXES;
}

const std::string& KitchenItem::id() const { return object().name; }

bool KitchenItem::isLoose() const { return rig->usesGravity && !rig->isKinematic; }

bool KitchenItem::IsFreeFor(const std::string& p_userName) const { return confirmedHolder.empty() || confirmedHolder == p_userName; }
bool KitchenItem::IsOfferedBy(const std::string& p_userName) const { return !place && unconfirmedDrags == 0 && IsFreeFor(p_userName); }

// The link is cleared before Release runs, so the place sees an item that has already left. The
// item is activated again because a station may have hidden it while it cooked.
void KitchenItem::LeavePlace() {
    const Ref<KitchenObject> left = std::exchange(place, nullptr);
    if (!left) return;
    object().SetActive(true);
    left->Release(*this);
}

// Food that is carried passes through other food, or it would push the plates off the counter.
void KitchenItem::SetHolder(const std::string& p_userName) {
    holder = p_userName;
    // While a drag awaits its answer, the last confirmed holder is kept.
    if (unconfirmedDrags == 0) confirmedHolder = holder;
    object().Get<Collider>()->isTrigger = isHeld();
}

void KitchenItem::Float() {
    LeavePlace();
    rig->usesGravity = false;
    rig->isKinematic = true;
}

void KitchenItem::Drop() {
    dropTime = Clock::time();
    SetHolder("");
    LeavePlace();
    rig->usesGravity = true;
    // On other clients the item stays kinematic. It is then not loose, so only the client of
    // CurrentUsername offers it to what it touches.
    rig->isKinematic = !receipeController->IsMe(CurrentUsername);
    rig->velocity = {};
}

void KitchenItem::PinTo(KitchenObject& p_place) {
    SetHolder("");
    // Must run before place is set, or LeavePlace would release the item from its new place.
    Float();
    place = &p_place;
    object().SetPosition(p_place.hintPosition());
}

void KitchenItem::Tap(const Vector3& p_at) {
    if (place) place->Tap(p_at);
}

void KitchenItem::OnPickUp() { receipeController->Play("cooking_selectingredient", &object()); }

void KitchenItem::OnContactBegin(SceneObject& p_other) {
    // Serving is tried once per contact, whereas taking is retried for as long as the contact
    // lasts.
    if (receipeController->IsMe(CurrentUsername)) receipeController->Serve(*this, p_other);
    OnContactStay(p_other);
}

void KitchenItem::OnContactStay(SceneObject& p_other) {
    constexpr float PATIENCE = 0.5f;  // seconds until the item is offered again, since the server may not have answered yet
    if (!isLoose() || Clock::time() < offerTime + PATIENCE) return;
    if (!IsFreeFor(CurrentUsername)) return;  // somebody else was first, and the answer to the local player is on its way
    auto target = p_other.GetInParents<KitchenObject>();
    if (target.As<KitchenItem>() && !target->CanTake(*this))
        target = receipeController->FindStationBelow(*this);  // a plate covers a board, a burnt pizza an oven
    if (!target || !target->CanTake(*this)) return;
    // Set only when a target accepts, so a refused item is tried again at the next contact without
    // waiting.
    offerTime = Clock::time();
    target->Take(*this);
}

}  // namespace game::restaurant
