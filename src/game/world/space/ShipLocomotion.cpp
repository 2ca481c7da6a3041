/*
 * Moves a ship's rigid body towards a target. Callers set a point to move to, or something to
 * follow, and OnPhysicsStep turns that into velocity and rotation before it raises
 * EventUpdateAnimator. With isEngineForward the velocity points along the nose, which is still
 * turning to the target, and this bends the path into a curve. With neither a move nor a
 * following, the velocity fades out step by step.
 */
#include "game/world/space/ShipLocomotion.h"

#include <algorithm>
#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(ShipMovementSpeed)
REGISTER(ShipLocomotion)

void ShipLocomotion::Init() {
    // Both OnCreate and ShipController call this, in whichever order; only the first call does the
    // work.
    if (std::exchange(isInited, true)) return;
    CheckTag("ShipLocomotion");
    if (!rigid) rigid = object().Get<RigidBody>();
    if (!collider) collider = object().Get<Collider>();
    HoldUpright();
}

void ShipLocomotion::CallDestroy() {
    if (rigid) rigid->Destroy();
    rigid = nullptr;
    Destroy();
}

// ---- The target

void ShipLocomotion::SetMoveTo(const Vector3& p_target, bool p_ignoreY) {
    BaseLocomotion::SetMoveTo(p_target, p_ignoreY);
    // Comes after the base call, so the target keeps its full height whatever p_ignoreY says.
    SetTarget(p_target);
}

void ShipLocomotion::SetTarget(const Vector3& p_target) {
    target = p_target;
    targetDirection = target - object().position();
    distanceToTarget = targetDirection.length();
}

void ShipLocomotion::AutoFollow(SceneObject& p_target, float p_stopDistance, bool p_ignoreY) {
    AutoFollow(p_target.position(), p_stopDistance, p_ignoreY);
    // Set after the call above, since the overload for points clears followTarget.
    followTarget = &p_target;
}

void ShipLocomotion::AutoFollow(const Vector3& p_point, float p_stopDistance, bool) {
    followTarget = nullptr;
    target = p_point;
    followStopDistance = p_stopDistance;
    isAutoFollow = true;
}

void ShipLocomotion::StopFollowTarget() {
    // Returns early if nothing is followed, which leaves a target from SetMoveTo untouched.
    // Otherwise the ship's own place and nose become the target, so that it stops turning as well.
    if (!std::exchange(isAutoFollow, false)) return;
    followTarget = nullptr;
    target = object().position();
    targetDirection = object().forward();
}

void ShipLocomotion::ReachFollowTarget() {
    // Without a callback, a point is given up on arrival, while an object is followed further.
    if (EventReachTarget ? EventReachTarget(*this, followTarget) : !followTarget) StopFollowTarget();
}

// ---- Flying

void ShipLocomotion::OnPhysicsStep() {
    maxMoveSpeed = speed.maxSpeed;
    rotationSpeed = speed.rotationSpeed;
    if (!rigid || rigid->isKinematic) return;
    if (isAutoFollow && followTarget) target = followTarget->position();
    if (!isLockMovement && !isCustomAction) UpdateMovement();
    if (!isLockRotation) RotateToDirection(targetDirection);
    EventUpdateAnimator(*this);
    const Vector3 place = object().position();
    // Brings a ship back to height 0 when something, such as a collision, has moved it off.
    if (speed.isTopDown && place.y != 0) object().SetPosition(place.flat());
}

void ShipLocomotion::UpdateMovement() {
    constexpr float GLIDE = 0.98f;  // the part of the speed that remains after a step
    if (isTriggerMove || isAutoFollow) {
        // With the default values and a step of 0.02 seconds, the speed gains 0.12 of what is
        // missing to 15: first 1.8, then about 3.4.
        moveSpeed = Lerp(moveSpeed, maxMoveSpeed, std::min(speed.movementSmooth * Clock::delta(), 1.f));
        return MoveToTarget(speed.isTopDown);
    }
    isMoving = false;
    // Only the body's velocity glides on; the motor starts from 0 at the next move.
    movePower = moveSpeed = 0;
    rigid->velocity *= GLIDE;
}

void ShipLocomotion::MoveToTarget(bool p_ignoreY) {
    // The ship has moved since the target was set, so direction and distance are worked out anew.
    SetTarget(Vector3(target));
    MoveDirection(isEngineForward ? object().forward() : targetDirection, p_ignoreY);
}

void ShipLocomotion::MoveDirection(const Vector3& p_direction, bool p_ignoreY) {
    if (distanceToTarget <= stopMoveDistance) return ReachStopDistance();
    isMoving = true;
    movePower = std::min(distanceToTarget / maxMoveSpeed, 1.f);
    rigid->velocity = (p_ignoreY ? p_direction.flat() : p_direction).normalized() * (isAutoFollow ? LimitApproach() : moveSpeed);
}

// A remote ship brakes before the place that its pilot has reported, since it would otherwise circle around it.
float ShipLocomotion::LimitApproach() const {
    constexpr float BRAKING = 2.5f;  // metres per second for each metre that is left
    // At a top speed of 15 the braking starts at 15 / 2.5 = 6 metres. With 3 metres left, the
    // factor is 0.5 and a ship at full speed is held to 7.5.
    return moveSpeed * std::min(distanceToTarget * BRAKING / maxMoveSpeed, 1.f);
}

Quaternion ShipLocomotion::LimitRotation(const Quaternion& p_rotation) {
    constexpr float STEEPEST = 70;
    const Vector3 angles = p_rotation.euler();
    return Quaternion::FromEuler({std::clamp(AngleBetween(0, angles.x), -STEEPEST, STEEPEST), angles.y, 0});
}

}  // namespace game
