#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/Engine.h"

namespace game {

// What a player throws for a pet. It is hidden and still until then, and reports when its owner touches it.
class ThrownObject : public Component {
    EXPOSE(ThrownObject, Component)
public:
    Ref<RigidBody> rBody;
    Ref<Collider> col;
    Ref<SphereCollider> triggerCollider;  // notices the owner
    Ref<SceneObject> owner;               // who may pick it up
    Callback<void()> OnPickUp;            // once

    virtual void Init();
    void SetOwner(const Ref<SceneObject>& p_owner) { owner = p_owner; }
    void EnablePhysics(bool p_enableTrigger);
    void DisablePhysics();
    void Throw(const Vector3& p_direction, float p_power, const Callback<void()>& p_onPickUp);
    void Throw(const Vector3& p_direction, float p_power);  // nobody picks it up again
    void PickUp() { DisablePhysics(); }

    void OnCreate() override { Init(); }
    void OnContactBegin(SceneObject& p_other) override;

protected:
    explicit ThrownObject(float p_reach = 0) : reach(p_reach) {}
    virtual void OnTouchedByOwner();
    virtual void OnTouched(SceneObject& /*p_other*/) {}  // by anybody else
    void NotifyPickUp() { std::exchange(OnPickUp, nullptr)(); }

    bool isInit = false;

private:
    const float reach;  // of the trigger
};

// The toy that a pet fetches.
class FetchObjectController : public ThrownObject {
    EXPOSE(FetchObjectController, ThrownObject)
public:
    FetchObjectController() : ThrownObject(0.3f) {}
};

// Food for a pet, which eats it wherever it lands. Out of a full pet's sight it is only dropped for show, and goes after a while.
class FoodController : public ThrownObject {
    EXPOSE(FoodController, ThrownObject, MaxTime, isUseRandom, foodVariants)
public:
    FoodController() : ThrownObject(0.2f) {}

    Ref<SceneObject> foodBowl;          // at which it is thrown
    bool isDropOnly = false;            // for show
    bool isCheckForFoodBowl = false;    // settles in the bowl when it touches that
    float ActiveTime = 0, MaxTime = 7;  // seconds that dropped food has waited, and waits at most
    bool isUseRandom = false;           // shows one of the variants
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
