#pragma once

#include "engine/maths/Bounds.h"
#include "engine/physics/RigidBody.h"
#include "game/Engine.h"

namespace game {

// A rock that drifts through space at a constant speed. It leaves at one side of the realm and comes back at the other.
class SpaceAsteroidController : public Component {
    EXPOSE(SpaceAsteroidController, Component, rigid)
public:
    Callback<void(SpaceAsteroidController&)> EventBlowUp;
    Ref<RigidBody> rigid;
    float size = 1, speed = 0;  // its scale; metres per second
    float maxHealth = 100, health = 100;
    Bounds worldBounds;
    bool isOutOfBounds = false;  // on its way to the other side

    void SetSize(float p_size);
    void SetMaxHealth(float p_health) { maxHealth = health = p_health; }
    void SetPosition(const Vector3& p_position) { object().SetPosition(p_position.flat()); }
    void SetMovement(const Vector3& p_movement);  // also makes it tumble
    void SetWorldBounds(const Bounds& p_bounds) { worldBounds = p_bounds; }
    void GetDamage(float p_damage);
    void ShowUp();  // grows from nothing
    void CallDestroy() { object().Destroy(); }

    void OnFrame() override;

private:
    void StartFadeOut();
    void SwapPosition();
};

}  // namespace game
