#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/Engine.h"

namespace game {

class WaterBody;

// An object that a player throws for a pet. It is hidden and at rest until it is thrown, floats, and reports when its owner touches it.
class ThrownObject : public Component {
    EXPOSE(ThrownObject, Component)
public:
    Ref<RigidBody> rBody;
    Ref<Collider> col;
    Ref<SphereCollider> triggerCollider;  // detects the owner
    Ref<SceneObject> owner;               // the only object that can pick it up, usually the pet
    Callback<void()> OnPickUp;            // called once

    virtual void Init();
    void SetOwner(const Ref<SceneObject>& p_owner) { owner = p_owner; }
    void EnablePhysics(bool p_enableTrigger);
    void DisablePhysics();
    void Throw(const Vector3& p_direction, float p_power, const Callback<void()>& p_onPickUp);
    void Throw(const Vector3& p_direction, float p_power);  // cannot be picked up
    void PickUp() { DisablePhysics(); }

    void OnCreate() override { Init(); }
    void OnContactBegin(SceneObject& p_other) override;
    void OnTriggerBegin(Collider& p_other) override;
    void OnTriggerEnd(Collider& p_other) override;
    void OnPhysicsStep() override;

protected:
    explicit ThrownObject(float p_reach = 0) : reach(p_reach) {}
    virtual void OnTouchedByOwner();
    virtual void OnTouched(SceneObject& /*p_other*/) {}  // called when any other object touches it
    void NotifyPickUp() { std::exchange(OnPickUp, nullptr)(); }

    bool isInit = false;

private:
    const float reach;     // radius of the trigger
    Ref<WaterBody> water;  // the water that it is in
};

// The toy that a pet fetches.
class FetchObjectController : public ThrownObject {
    EXPOSE(FetchObjectController, ThrownObject)
public:
    FetchObjectController() : ThrownObject(0.3f) {}
};

// Food for a pet, which eats it where it lands. For a pet that is full the food is only dropped, and disappears after a while.
class FoodController : public ThrownObject {
    EXPOSE(FoodController, ThrownObject, MaxTime, isUseRandom, foodVariants)
public:
    FoodController() : ThrownObject(0.2f) {}

    Ref<SceneObject> foodBowl;          // the bowl that the food is thrown at
    bool isDropOnly = false;            // the food is only shown, and not eaten
    bool isCheckForFoodBowl = false;    // the food settles in the bowl when it touches it
    float ActiveTime = 0, MaxTime = 7;  // seconds since the food was dropped, and until it disappears
    bool isUseRandom = false;           // shows a random one of foodVariants
    std::vector<Ref<SceneObject>> foodVariants;

    void Init() override;
    void SetFoodBowl(const Ref<SceneObject>& p_bowl) { foodBowl = p_bowl; }
    void SetFoodBowlCheck(bool p_checks) { isCheckForFoodBowl = p_checks; }
    void SetTriggerColliderRadius(float p_radius);
    virtual void EnableRandomFoodModel();
    virtual void DisableAllFoodModels();

    void OnFrame() override;

protected:
    void OnTouchedByOwner() override;
    void OnTouched(SceneObject& p_other) override;
};

}  // namespace game
