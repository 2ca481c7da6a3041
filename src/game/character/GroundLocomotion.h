#pragma once

#include "game/character/BaseLocomotion.h"

namespace game {

// How fast a character or pet moves and turns in each of its states; metres, radians and seconds.
struct CharacterMovementSpeed {
    EXPOSE(CharacterMovementSpeed, void, movementSmooth, animationSmooth, rotationSpeed, slowRotationSpeed, airRotationSpeed, waterRotationSpeed,
           walkByDefault, timeToSpeedUp, walkSpeed, runningSpeed, sprintSpeed, crouchSpeed, airSpeed, waterSpeed)
public:
    float movementSmooth = 6;  // how quickly the speed approaches its limit
    float animationSmooth = 0.2f;
    float rotationSpeed = 5, airRotationSpeed = 10, waterRotationSpeed = 10;
    float slowRotationSpeed = 1;  // for pets that walk
    bool walkByDefault = true;    // false: runs by default
    float timeToSpeedUp = 1;      // seconds of movement before the next faster gait; 0 never speeds up
    float walkSpeed = 3, runningSpeed = 5, sprintSpeed = 7, crouchSpeed = 3, airSpeed = 4, waterSpeed = 2;
};

enum class GroundCheckMethod { LOW, HIGH };

// The base of the motors that walk: those of characters and pets. In each physics step it looks at the ground below the capsule, and finds the
// velocity with which the body follows that ground over slopes and low steps.
class GroundLocomotion : public BaseLocomotion {
    EXPOSE(GroundLocomotion, BaseLocomotion, collider, speed, extraGravity, limitFallVelocity, fallMinHeight, fallMinVerticalVelocity,
           groundCheckMethod, useSnapGround, groundCheckDistance, groundMinDistance, groundMaxDistance, slopeLimit, slidingEnterTime, headOffset,
           headOffsetDistance)
public:
    Ref<CapsuleCollider> collider;
    CharacterMovementSpeed speed;

    float extraGravity = -10;
    float limitFallVelocity = -15;        // the greatest downward speed while walking
    float fallMinHeight = 6;              // metres; higher falls are harmful
    float fallMinVerticalVelocity = -10;  // and only if they end faster than this

    GroundCheckMethod groundCheckMethod = GroundCheckMethod::HIGH;
    bool useSnapGround = true;  // keeps a walker on the ground
    float groundCheckDistance = 15;
    float groundMinDistance = 0.1f, groundMaxDistance = 0.5f;  // ground distances: it stands up to the first, and is in the air from the second
    float slopeLimit = 60;
    float slidingEnterTime = 0.1f;
    float headOffset = 1.5f, headOffsetDistance = 0.5f;

    bool isDisableCheckGround = false;
    bool isGrounded = false, isGroundTerrain = false, isInAir = false, isInWater = false;
    bool isRunning = false, isSprinting = false, isJumping = false, isSliding = false;
    float groundDistance = 0, groundAngle = 0;
    float initFallDistance = 0, heightReached = 0;  // at the top of a fall: the height above the ground, and the world height
    float verticalVelocity = 0;

    virtual bool isFalling() const { return isInAir && !isInWater && !isJumping && verticalVelocity < 0; }
    bool isSwimming() const { return isInWater && isMoving; }
    const Ref<Collider>& ground() const { return groundRayHit.collider; }  // at groundDistance below the feet

    Ref<Collider> mainCollider() const override { return collider; }
    virtual void ControlCapsuleHeight();  // adapts it to standing, crouching or lying
    void StopMovement(bool p_stopAutoFollow) override;

protected:
    void TakeBody();  // uses the body and the collider of this object, unless others are set

    virtual void CheckGround();
    virtual void CheckGroundDistance();
    virtual void CheckGroundAngle();
    virtual void CheckJustFallDown();
    virtual void CheckSliding();
    virtual void ControlMaterialPhysics();
    virtual void CheckHitStopMove();
    virtual void AirControl();
    virtual bool SnapToGround(Vector3& p_velocity);  // returns whether it set the vertical speed
    virtual bool CalculateStepOffset(const Vector3& p_direction, Vector3& p_velocity);

    virtual float groundRange() const { return groundCheckDistance; }
    virtual bool isGroundCheckedWidely() const { return groundCheckMethod == GroundCheckMethod::HIGH; }
    virtual bool isFallHarmful(float p_height) const;
    virtual void NotifyFall(float p_height, float p_harmfulHeight) = 0;
    virtual void Land();  // called when it touches the ground again

    void ChooseGait();
    Vector3 NextVelocity();  // for a movement along moveDirection
    void ApplyExtraGravity();
    Hit FindEdge() const;
    bool isGroundSteep() const { return groundAngle > slopeLimit; }
    bool isFollowingGround() const { return isGrounded && !isInAir && !isSliding && !isJumping && !isCustomAction && !isDisableCheckGround; }

    Vector3 colliderCenter;  // of the standing capsule
    float colliderRadius = 0, colliderHeight = 0;
    Hit groundRayHit, headOffsetRayHit, bodyOffsetRayHit;
    float timerToSpeedUp = 0, timerSlidingEnterTime = 0;
    bool isInited = false;
};

}  // namespace game
