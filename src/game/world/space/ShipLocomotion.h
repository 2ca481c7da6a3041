#pragma once

#include "game/character/BaseLocomotion.h"

namespace game {

struct ShipMovementSpeed {
    EXPOSE(ShipMovementSpeed, void, movementSmooth, rotationSpeed, maxSpeed, isTopDown)
public:
    float movementSmooth = 6;  // the part of the way to its top speed that a ship gains in a second
    float rotationSpeed = 5;   // radians per second
    float maxSpeed = 15;       // metres per second
    bool isTopDown = false;    // stays at the height 0
};

// The motor of a ship. It flies along its nose while it turns towards the target, so that it goes in curves, and glides on when nobody steers.
class ShipLocomotion : public BaseLocomotion {
    EXPOSE(ShipLocomotion, BaseLocomotion, collider, speed, isEngineForward)
public:
    Callback<bool(ShipLocomotion&, const Ref<SceneObject>&)> EventReachTarget;  // returns whether the ship should stop following
    Callback<void(ShipLocomotion&)> EventUpdateAnimator;                        // called at the end of each physics step

    Ref<Collider> collider;
    ShipMovementSpeed speed;
    bool isEngineForward = true;  // flies along its nose instead of straight to the target
    Vector3 targetDirection;      // from the ship to its target, which it turns to

    virtual void Init();
    virtual void CallDestroy();
    Ref<Collider> mainCollider() const override { return collider; }

    void SetMoveTo(const Vector3& p_target, bool p_ignoreY = true) override;  // holds for two frames
    void SetTarget(const Vector3& p_target);                                  // turns there, without moving
    void MoveToTarget(bool p_ignoreY = true) override;
    void MoveDirection(const Vector3& p_direction, bool p_ignoreY = true) override;
    void AutoFollow(SceneObject& p_target, float p_stopDistance, bool p_ignoreY) override;
    void AutoFollow(const Vector3& p_point, float p_stopDistance, bool p_ignoreY) override;
    void StopFollowTarget() override;
    void ReachFollowTarget() override;
    // A ship that stays at one height ignores the height of the point; others do not.
    void LookAtTarget(const Vector3& p_point, bool = true) override { BaseLocomotion::LookAtTarget(p_point, speed.isTopDown); }
    using BaseLocomotion::RotateToDirection;
    void RotateToDirection(const Vector3& p_direction, float p_speed, bool = true) override {
        BaseLocomotion::RotateToDirection(p_direction, p_speed, speed.isTopDown);
    }
    static Quaternion LimitRotation(const Quaternion& p_rotation);  // limits the pitch to 70 degrees, and removes the roll

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override;
    void OnLateFrame() override { LetTargetLapse(); }

private:
    void UpdateMovement();
    float LimitApproach() const;

    bool isInited = false;
};

}  // namespace game
