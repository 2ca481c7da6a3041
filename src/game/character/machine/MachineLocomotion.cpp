/*
 * Drives a rigid body towards a target at a speed limited by the machine's settings. Each physics
 * step runs movement, rotation and animation in that order, and derived classes supply the first
 * two. MoveDirection turns an offset into a velocity, which CalculateStepOffset redirects when a
 * step is in the way.
 */
#include "game/character/machine/MachineLocomotion.h"

#include "engine/object/Register.h"
#include "game/character/machine/MachinePlayerBaseController.h"

namespace game {

REGISTER(MachineMovementSpeed)
REGISTER(MachineLocomotion)

void MachineLocomotion::Init() {
    // Both OnCreate and the controller call this, in either order, so only the first call may do
    // the work.
    if (std::exchange(isInited, true)) return;
    CheckTag("MachineLocomotion");
    if (!characterController) characterController = object().Get<MachinePlayerBaseController>();
    InitRigidbody();
    InitColliders();
}

void MachineLocomotion::InitRigidbody() {
    if (!rigid) rigid = object().Get<RigidBody>();
    HoldUpright();
}

void MachineLocomotion::InitColliders() {
    if (!collider) collider = object().Get<Collider>();
    IgnoreOwnColliders();
}

void MachineLocomotion::CallDestroy() {
    if (rigid) rigid->Destroy();
    if (collider) collider->Destroy();
    rigid = nullptr;
    collider = nullptr;
    characterController = nullptr;
    Destroy();
}

// The collider must exist here, whereas the body is optional. As a trigger it no longer blocks
// others.
void MachineLocomotion::DisableLocomotionAndCollision() {
    if (rigid) rigid->isKinematic = true;
    collider->isTrigger = true;
}

void MachineLocomotion::EnableLocomotionAndCollision() {
    if (rigid) rigid->isKinematic = false;
    collider->isTrigger = false;
}

void MachineLocomotion::OnPhysicsStep() {
    Physics::Sync();
    UpdateMovement();
    UpdateRotation();
    UpdateAnimator();
}

// Runs in every late frame, so a change to the speed settings reaches the following physics steps.
void MachineLocomotion::CheckMoveAndRotationSpeed() {
    maxMoveSpeed = speed.movementSpeed;
    rotationSpeed = speed.rotationSpeed;
}

// The length of the vector is the remaining distance, so callers must not normalize it.
void MachineLocomotion::MoveDirection(const Vector3& p_direction, bool p_ignoreY) {
    moveDirection = p_ignoreY ? p_direction.flat() : p_direction;
    distanceToTarget = moveDirection.length();
    if (distanceToTarget <= stopMoveDistance) return ReachStopDistance();
    isMoving = true;
    // At a top speed of 12, a distance of 3 gives a power of 0.25, and 12 or more gives 1. The
    // check avoids a division by zero.
    movePower = maxMoveSpeed > 0 ? std::min(distanceToTarget / maxMoveSpeed, 1.f) : 1;

    const Vector3 direction = moveDirection.normalized();
    Vector3 velocity = VelocityAlong(direction);
    // Without a step, the body keeps its own vertical velocity, so falling goes on undisturbed.
    if (!CalculateStepOffset(direction, velocity)) velocity.y = rigid->velocity.y;
    rigid->velocity = velocity;
}

bool MachineLocomotion::CalculateStepOffset(const Vector3& p_direction, Vector3& p_velocity) {
    const Vector3 size = collider->bounds().size();
    const Hit top = FindStep(p_direction, size.x, size.y * 0.5f);
    isApplyingStepOffset = bool(top);
    if (top) p_velocity = Project(p_velocity, top.point - object().position());
    return isApplyingStepOffset;
}

}  // namespace game
