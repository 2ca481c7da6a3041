/*
 * Throws toys and food with the physics engine and tells the thrower, through a one-time callback,
 * when the owner has reached them. Init has to run before a throw, since it finds the bodies and
 * adds the trigger. A throw switches physics on, contacts then lead to OnTouchedByOwner or
 * OnTouched, and a pick-up switches physics off again. Food overrides both hooks so that it can
 * settle in a bowl or only be dropped.
 */
#include "game/pets/actor/ThrownObject.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/pets/actor/PetProps.h"
#include "game/terrain/water/WaterBody.h"

namespace game {

REGISTER(ThrownObject)
REGISTER(FetchObjectController)
REGISTER(FoodController)

void ThrownObject::Init() {
    // A second call returns here, so the object never gets a second trigger.
    if (std::exchange(isInit, true)) return;
    rBody = object().Get<RigidBody>();
    col = object().Get<Collider>();
    triggerCollider = &object().Add<SphereCollider>();
    triggerCollider->isTrigger = true;
    triggerCollider->radius = reach;
    DisablePhysics();
    object().SetActive(false);
}

void ThrownObject::EnablePhysics(bool p_enableTrigger) {
    object().SetActive(true);
    col->enabled = true;
    rBody->isKinematic = false;
    rBody->usesGravity = true;
    triggerCollider->enabled = p_enableTrigger;
}

void ThrownObject::DisablePhysics() {
    col->enabled = triggerCollider->enabled = false;
    rBody->isKinematic = true;
    rBody->usesGravity = false;
    rBody->velocity = rBody->angularVelocity = {};
}

void ThrownObject::Throw(const Vector3& p_direction, float p_power, const Callback<void()>& p_onPickUp) {
    OnPickUp = p_onPickUp;
    EnablePhysics(true);
    rBody->AddForce(p_direction * p_power, ForceMode::IMPULSE);
}

void ThrownObject::Throw(const Vector3& p_direction, float p_power) {
    EnablePhysics(false);
    rBody->AddForce(p_direction * p_power, ForceMode::IMPULSE);
}

void ThrownObject::OnContactBegin(SceneObject& p_other) {
    if (owner.Get() == &p_other) {
        if (OnPickUp) OnTouchedByOwner();
    } else {
        OnTouched(p_other);
    }
}

void ThrownObject::OnTouchedByOwner() {
    // Physics goes off before the callback runs, so a callback that throws the object again is not
    // undone. NotifyPickUp empties OnPickUp before calling it, so further contacts with the owner
    // do nothing.
    PickUp();
    NotifyPickUp();
}

// ---- Water

void ThrownObject::OnTriggerBegin(Collider& p_other) {
    if (const Ref<WaterBody> entered = p_other.object().Get<WaterBody>()) water = entered;
}

void ThrownObject::OnTriggerEnd(Collider& p_other) {
    // Where two waters overlap, leaving the first after entering the second must not clear the
    // second.
    if (water && &water->object() == &p_other.object()) water = nullptr;
}

void ThrownObject::OnPhysicsStep() {
    constexpr float RISING = 4, SOFTNESS = 0.2f, DRIFTING = 0.95f;
    const float depth = water && !rBody->isKinematic ? water->waterSurfaceY - object().position().y : 0;
    if (depth <= 0) return;
    rBody->velocity.x *= DRIFTING;
    rBody->velocity.z *= DRIFTING;
    // The deeper the object, the faster it is driven upwards. At a depth of 0.5 the target speed
    // is 2, so a fall of -3 becomes -2 in one step.
    rBody->velocity.y = Lerp(rBody->velocity.y, depth * RISING, SOFTNESS);
}

// ---- Food

void FoodController::Init() {
    // Has to be checked here too, because the base class sets the flag only after a model is
    // chosen, and a second call would choose another.
    if (isInit) return;
    if (isUseRandom) {
        DisableAllFoodModels();
        EnableRandomFoodModel();
    }
    ThrownObject::Init();
}

void FoodController::DisableAllFoodModels() {
    for (const Ref<SceneObject>& variant : foodVariants)
        if (variant) variant->SetActive(false);
}

void FoodController::EnableRandomFoodModel() {
    if (foodVariants.empty()) return;
    if (const Ref<SceneObject>& chosen = Random::Of(foodVariants)) chosen->SetActive(true);
}

void FoodController::SetTriggerColliderRadius(float p_radius) {
    if (triggerCollider) triggerCollider->radius = p_radius;
}

void FoodController::OnTouchedByOwner() {
    // Dropped food keeps its physics when touched, but its callback is used up, which also stops
    // the timer in OnFrame.
    if (!isDropOnly) PickUp();
    NotifyPickUp();
}

void FoodController::OnTouched(SceneObject& p_other) {
    constexpr float REACH_IN_BOWL = 0.5f;
    const Ref<PetPropFoodBowl> bowl = isCheckForFoodBowl && foodBowl.Get() == &p_other ? p_other.Get<PetPropFoodBowl>() : nullptr;
    if (!bowl || !bowl->foodSpawnPoint) return;
    // Settles only once, so later contacts with the bowl do not move the food again.
    isCheckForFoodBowl = false;
    rBody->velocity = rBody->angularVelocity = {};
    object().SetPosition(bowl->foodSpawnPoint->position());
    SetTriggerColliderRadius(REACH_IN_BOWL);
}

void FoodController::OnFrame() {
    if (!isDropOnly || !OnPickUp) return;
    ActiveTime += Clock::delta();
    if (ActiveTime <= MaxTime) return;
    PickUp();
    NotifyPickUp();
}

}  // namespace game
