#pragma once

#include <string_view>

#include "engine/physics/Physics.h"
#include "game/Engine.h"

namespace game {

class SFSSyncPlayerTransform;

// The base of the motors that drive a rigid body towards a target: those of characters and those of machines. They set its velocity in each physics
// step, turn it, and lift it over low steps.
class BaseLocomotion : public Component {
    EXPOSE(BaseLocomotion, Component, rigid, groundLayer, obstacleLayer, stepOffsetMaxHeight, stepOffsetMinHeight, stepOffsetDistance,
           stopMoveDistance)
public:
    Ref<RigidBody> rigid;
    LayerMask groundLayer{LAYER_DEFAULT}, obstacleLayer{LAYER_DEFAULT};
    float stepOffsetMaxHeight = 0.5f, stepOffsetMinHeight = 0.05f;
    float stepOffsetDistance = 0.1f;  // how far ahead of the collider steps are looked for
    float stopMoveDistance = 0.05f;

    // The movement.
    bool isTriggerMove = false;
    int triggerMoveFrame = 0;  // frames until the move target lapses
    Vector3 target, moveDirection;
    float distanceToTarget = 0;
    float movePower = 0;  // 0 to 1
    float maxMoveSpeed = 0, moveSpeed = 0, rotationSpeed = 0;
    Ref<SceneObject> followTarget;
    bool isAutoFollow = false, isAutoLookAtTarget = false, isFollowIgnoreY = false;
    float followStopDistance = 0;

    // The states that restrict the movement.
    bool isDead = false, isCustomAction = false;
    bool isLockMovement = false, isLockRotation = false, isLockAnimMovement = false, isLockAnimRotation = false;
    bool isStopMove = false;  // it may still turn

    bool isMoving = false, isApplyingStepOffset = false;

    virtual Ref<Collider> mainCollider() const = 0;
    virtual void DisableGravityAndCollision();
    virtual void EnableGravityAndCollision();

    // Sets the target of this frame. For most motors it lapses at the second late frame step unless it is set again.
    virtual void SetMoveTo(const Vector3& p_target, bool p_ignoreY = true);
    virtual void MoveTo(const Vector3& p_target, bool p_ignoreY = true);  // moves at once, in a physics step
    virtual void MoveToTarget(bool p_ignoreY = true);
    virtual void MoveDirection(const Vector3& p_direction, bool p_ignoreY = true) = 0;
    virtual void StopMovement(bool p_stopAutoFollow);
    virtual void ReachStopDistance();
    void SendTarget(const Ref<SFSSyncPlayerTransform>& p_sync) const;  // other clients then show it walking there

    virtual void AutoFollow(SceneObject& /*p_target*/, float /*p_stopDistance*/, bool /*p_ignoreY*/) {}
    virtual void AutoFollow(const Vector3& /*p_point*/, float /*p_stopDistance*/, bool /*p_ignoreY*/) {}
    virtual void StopFollowTarget() {}
    virtual void ReachFollowTarget() {}
    virtual void SetLookAtTarget(bool p_lookAt) { isAutoLookAtTarget = p_lookAt; }

    virtual void LookAtTarget(const Vector3& p_point, bool p_ignoreY = true);  // turns at once; the RotateTo functions turn at the rotation speed
    virtual void RotateToTarget(const Vector3& p_point);
    virtual void RotateToTarget(const Vector3& p_point, float p_speed, bool p_ignoreY = true);
    virtual void RotateToDirection(const Vector3& p_direction);
    virtual void RotateToDirection(const Vector3& p_direction, float p_speed, bool p_ignoreY = true);
    virtual void RotateToVelocity(float p_speed, bool p_ignoreY = true);

protected:
    void CheckTag(std::string_view p_script);  // sets a missing "Player" tag, with a warning
    void HoldUpright();
    void IgnoreOwnColliders();  // attached objects must not push the body
    virtual bool isAllowTurn() const { return !isLockAnimRotation && !isCustomAction; }
    virtual void TurnTo(const Quaternion& p_rotation);
    void LetTargetLapse();                                    // called in each late frame step
    Vector3 VelocityAlong(const Vector3& p_direction) const;  // p_direction has length 1
    // Finds the top of a step ahead on which a ball of that radius could lie.
    Hit FindStep(const Vector3& p_direction, float p_halfWidth, float p_radius) const;
};

}  // namespace game
