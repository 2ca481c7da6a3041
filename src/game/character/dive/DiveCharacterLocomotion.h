#pragma once

#include "engine/physics/RigidBody.h"
#include "game/Engine.h"

namespace game {

class DiveCharacterController;
class DivePlayerController;

// The motor of the local sky diver, in a realm or in a race. It jumps, falls at its own speed, first freely and then under the parachute, and moves
// sideways towards a target.
class DiveCharacterLocomotion : public Component {
    EXPOSE(DiveCharacterLocomotion, Component, player_rigidBody, movementSmooth, baseFallSpeed, baseJumpForce, baseSteerSpeed, baseGlideSpeed)
public:
    Ref<RigidBody> player_rigidBody;  // the body of this object, unless another is set
    float movementSmooth = 0.08f;     // the part of the difference to the speed limit that is covered in a physics step

    bool isAllowMovement = false;  // towards a target
    bool isFakeGravityOn = false;  // whether the fall has its own speed instead of the physics' gravity
    bool isAllowSteering = false;
    bool isGliding = false;  // under the open parachute
    bool isUsingJetPack = false;
    bool isAllowParachute = false;
    bool isRunnningStart = false;  // running on the platform
    bool isRotatePlayer = false;   // turning towards targetRotation
    bool isBumpingObj = false;     // touching an obstacle; gliding stops meanwhile
    bool isStopMove = false, isMoving = false, isTriggerMove = false;
    bool isUseFakeGravityVerticalVelocity = true;  // steering does not change the vertical velocity

    // Speeds in metres per second, and a force.
    float baseFallSpeed = 30, baseJumpForce = 300, baseSteerSpeed = 10, baseGlideSpeed = 15;
    float currentFallSpeed = 0, diveSpeed = 0, currentJumpForce = 0, currentSteerSpeed = 0, currentGlideSpeed = 0;
    float fakeGravity = 0, calculatedFallSpeed = 0;  // of the last step: how far the nose points up, and the resulting speed

    float inputX = 0, inputY = 0;  // to the right and forward, -1 to 1
    Vector3 target, moveDirection;
    float distanceToTarget = 0, movePower = 0, moveSpeed = 0, maxMoveSpeed = 0;
    float stopMoveDistance = 0.05f;

    Ref<DivePlayerController> playerController;
    Ref<DiveCharacterController> characterControl;

    virtual void Init(DivePlayerController& p_player);
    virtual void SetCharacterController(const Ref<DiveCharacterController>& p_character);

    void Switch_AllowMovement(bool p_allow) { isAllowMovement = p_allow; }
    void Switch_FakeGravity(bool p_on) { isFakeGravityOn = p_on; }
    void Switch_Steering(bool p_allow) { isAllowSteering = p_allow; }
    void Switch_AllowParachute(bool p_allow) { isAllowParachute = p_allow; }

    virtual void StartRunning(bool p_isMe);
    void JumpOffPlatform();
    void Jump();
    void Dive();
    void StopDive(bool p_withJump);
    virtual bool StartParachute();  // returns false when it is not allowed, the diver does not fall yet, or it is open already
    void StartJetPack();
    void Land();

    virtual void Glide();
    void UpdateSteering(float p_x, float p_y);
    void UpdateBumping(bool p_bumps) { isBumpingObj = p_bumps; }
    void Modify_Steering(float p_factor);
    void Remove_ModdedSteering() { currentSteerSpeed = baseSteerSpeed; }
    void SetAndStartRotation(const Quaternion& p_rotation);

    virtual void SetMoveTo(const Vector3& p_target);               // holds until StopMovement
    virtual void MoveTo(const Vector3& p_target, bool p_ignoreY);  // moves at once, in a physics step
    virtual void MoveToTarget(bool p_ignoreY) { MoveDirection(target - object().position(), p_ignoreY); }
    virtual void MoveDirection(const Vector3& p_direction, bool p_ignoreY);
    virtual void StopMovement(bool p_ignoreY, bool p_instant);

    void OnPhysicsStep() override;
    void OnDestroy() override;

protected:
    virtual void Fall();
    virtual void PlatformRunningStart();  // this base jumps without a run
    virtual void Steer();
    virtual void RotatePlayer();
    virtual Routine OpenParachute();

private:
    void UpdateMovement();
    void DelayedAllowMove() { Switch_AllowMovement(true); }
    void DelayedActivateFakeGravity() { Switch_FakeGravity(true); }
    static void StopWind();

    Quaternion targetRotation;
    bool isMine = false;  // whether the wind that is heard belongs to this diver
};

}  // namespace game
