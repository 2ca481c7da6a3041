#pragma once

#include "engine/maths/Bounds.h"
#include "engine/physics/RigidBody.h"
#include "game/Engine.h"

namespace game {

// A rock that drifts through space at a constant speed. It leaves at one side of the realm and comes back at the other. One without a speed comes
// to rest after a push.
class SpaceAsteroidController : public Component {
    EXPOSE(SpaceAsteroidController, Component, rigid)
public:
    Callback<void(SpaceAsteroidController&)> EventBlowUp;
    Ref<RigidBody> rigid;
    float size = 1, speed = 0;  // its scale; metres per second
    float maxHealth = 100, health = 100;
    Bounds worldBounds;
    bool isHasWorldBound = false;  // without bounds it goes on for ever
    bool isOutOfBounds = false;    // it is shrinking, and will reappear on the other side
    bool isLockY = true;           // it stays at the height lockY
    float lockY = 0;

    void SetSize(float p_size);
    void SetMaxHealth(float p_health) { maxHealth = health = p_health; }
    void SetLockY(bool p_lock, float p_height);
    void SetPosition(const Vector3& p_position);
    void SetMovement(const Vector3& p_movement);  // also makes it tumble
    void SetWorldBounds(const Bounds& p_bounds);
    void GetDamage(float p_damage, bool p_throwEvent = true);  // without the event the asteroid stays, whatever its health
    void ShowUp();                                             // grows from nothing
    void CallDestroy() { object().Destroy(); }

    void OnFrame() override;

private:
    void UpdateMovement();
    void StartFadeOut();
    void SwapPosition();
};

}  // namespace game
