#pragma once

#include "engine/animation/Animator.h"
#include "game/character/BaseLocomotion.h"

namespace game {

class MachinePlayerBaseController;

// How fast a machine moves, in metres per second, and turns.
struct MachineMovementSpeed {
    EXPOSE(MachineMovementSpeed, void, movementSmooth, movementSpeed, rotationSpeed, aimSpeed, animationSmooth)
public:
    float movementSmooth = 6;  // how quickly the speed approaches its limit
    float movementSpeed = 12, rotationSpeed = 180, aimSpeed = 180;
    float animationSmooth = 0.2f;
};

// The motor of a machine that a player drives. It moves the body towards a target, and over low steps. Derived classes define how, in UpdateMovement
// and UpdateRotation.
class MachineLocomotion : public BaseLocomotion {
    EXPOSE(MachineLocomotion, BaseLocomotion, collider, animator, speed)
public:
    Callback<void(MachineLocomotion&)> EventUpdateAnimator;  // raised at the end of each physics step

    Ref<Collider> collider;
    Ref<MachinePlayerBaseController> characterController;
    Ref<Animator> animator;
    MachineMovementSpeed speed;

    virtual void Init();
    virtual void CallDestroy();  // removes the motor, its body and its collider, but not the machine

    Ref<Collider> mainCollider() const override { return collider; }
    virtual void DisableLocomotionAndCollision();
    virtual void EnableLocomotionAndCollision();

    void MoveDirection(const Vector3& p_direction, bool p_ignoreY = true) override;
    virtual void StartMovement() { isMoving = true; }

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override;
    void OnLateFrame() override { CheckMoveAndRotationSpeed(); }

protected:
    virtual void InitRigidbody();
    virtual void InitColliders();
    virtual void UpdateMovement() {}
    virtual void UpdateRotation() {}
    virtual void UpdateAnimator() { EventUpdateAnimator(*this); }
    virtual void CheckMoveAndRotationSpeed();
    virtual bool CalculateStepOffset(const Vector3& p_direction, Vector3& p_velocity);  // returns whether the velocity leads onto a step

    bool isInited = false;
};

}  // namespace game
