/*
 * Keeps a walking capsule on the ground and works out its velocity. CheckGround measures the
 * ground first, then derives angle, sliding and friction from that hit, and last decides between
 * grounded and in the air. NextVelocity builds on the results: it snaps to groundRayHit or climbs
 * a step, and otherwise leaves the vertical speed to the physics. heightReached links the two
 * halves of a fall, as AirControl raises it to the peak and Land resets it.
 */
#include "game/character/GroundLocomotion.h"

#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(CharacterMovementSpeed)
REGISTER(GroundLocomotion)

static constexpr PhysicsMaterial WALKING{0.25f, 0, Combine::MULTIPLY};
// MAXIMUM lets this 1 win over a smoother ground, so a standing body does not drift; MINIMUM below
// lets the 0 win over a rough one.
static constexpr PhysicsMaterial STANDING{1, 0, Combine::MAXIMUM};
static constexpr PhysicsMaterial SLIPPERY{0, 0, Combine::MINIMUM};

// Must run before the ground checks, which use the stored height. The stored sizes are those of
// the standing capsule, which ControlCapsuleHeight restores. Starting as grounded keeps the first
// CheckGround from reporting a fall.
void GroundLocomotion::TakeBody() {
    if (!rigid) rigid = object().Get<RigidBody>();
    if (!collider) collider = object().Get<CapsuleCollider>();
    HoldUpright();
    IgnoreOwnColliders();
    collider->surface = WALKING;
    colliderCenter = collider->center;
    colliderRadius = collider->radius;
    colliderHeight = collider->height;
    isGrounded = true;
    isGroundTerrain = false;
}

void GroundLocomotion::ControlCapsuleHeight() {
    collider->center = colliderCenter;
    collider->radius = colliderRadius;
    collider->height = colliderHeight;
}

// ---- The ground

void GroundLocomotion::CheckGround() {
    const bool wasGrounded = isGrounded;
    CheckGroundDistance();
    CheckGroundAngle();
    CheckSliding();
    // Still sees isGrounded from the previous step, as the new value is set further down.
    ControlMaterialPhysics();

    // These states count as standing. Moving heightReached along means that the height covered
    // meanwhile is not part of a later fall.
    if (isDead || isCustomAction || isDisableCheckGround || isSliding) {
        isGrounded = true;
        isInAir = false;
        heightReached = object().position().y;
        return;
    }
    if (groundDistance <= groundMinDistance || isApplyingStepOffset) {
        // Has to come before Land, which sets isGrounded and overwrites the heightReached that the
        // fall is measured from.
        if (!wasGrounded) CheckJustFallDown();
        if (!useSnapGround && !isApplyingStepOffset && !isJumping && !isInWater && groundDistance > 0.05f) ApplyExtraGravity();
        Land();
    } else {
        // Between the two distances isGrounded keeps its value, so small bumps do not make it
        // flicker: at 0.3 m a walker is still grounded, and a falling one is not yet.
        // verticalVelocity therefore keeps the speed from the last step at or beyond
        // groundMaxDistance, before the landing slows the body.
        if (groundDistance >= groundMaxDistance) {
            isGrounded = false;
            verticalVelocity = rigid->velocity.y;
        }
        if (!isJumping && !isInWater) ApplyExtraGravity();
    }
    // With 0.2 m left and a step of 0.02 s, the fall is held to 10 m/s.
    if (!wasGrounded && !isInWater)  // or a fast fall would end below the ground
        rigid->velocity.y = std::max(rigid->velocity.y, -std::max(groundDistance, 0.f) / Clock::delta());
    isInAir = !isGrounded;
}

void GroundLocomotion::Land() {
    heightReached = object().position().y;
    initFallDistance = 0;
    isGrounded = true;
}

// extraGravity is negative, so this pushes down: -10 * 2 * 0.02 s adds -0.4 m/s in a step.
void GroundLocomotion::ApplyExtraGravity() { rigid->AddForce(object().up() * (extraGravity * 2 * Clock::delta()), ForceMode::VELOCITY_CHANGE); }

void GroundLocomotion::CheckGroundDistance() {
    if (isDead) return;
    const float feet = object().position().y, halfHeight = colliderHeight * 0.5f;
    // Stays at the full range if nothing is hit. The ray starts half a capsule above the feet, so
    // it also finds ground that is slightly higher than they are, which gives a negative distance.
    float distance = groundRange();
    groundRayHit =
        Physics::CastRay({object().position() + Vector3::UP * halfHeight, -Vector3::UP}, distance + halfHeight, groundLayer, Triggers::IGNORE);
    if (groundRayHit) distance = feet - groundRayHit.point.y;
    // The wider search runs only if the ray found no ground close to the feet. Its hit counts only
    // if it is nearer, and then also supplies the normal and point for the angle and the snapping.
    const Hit edge = isGroundCheckedWidely() && distance >= groundMinDistance ? FindEdge() : Hit();
    if (edge && feet - edge.point.y < distance) {
        distance = feet - edge.point.y;
        groundRayHit = edge;
    }
    isGroundTerrain = groundRayHit && groundRayHit.collider->object().layer == LayerHelper::LAYER_TERRAIN;
    // Whole centimetres, so 0.104 m becomes 0.1 and still counts as standing with the default
    // groundMinDistance.
    groundDistance = std::nearbyint(distance * 100) / 100;
}

// Finds the ground at the edge of the capsule. On a ledge the ray through the center misses the ground that the capsule still stands on.
Hit GroundLocomotion::FindEdge() const {
    const float radius = collider->radius;
    const Ray down{object().position() + Vector3::UP * radius, -Vector3::UP};
    // With a radius of 0.3 the bottom of the sphere starts 0.03 m above the feet and sweeps 0.8 m
    // down.
    const Hit below = Physics::CastSphere(down, radius * 0.9f, radius + groundMaxDistance, groundLayer, Triggers::IGNORE);
    if (!below) return below;
    // Looks again with a thin line at the point of contact, so that the angle comes from the
    // surface there rather than from the touch of the sphere.
    const Hit exact = Physics::CastLine(below.point + Vector3::UP * 0.1f, below.point - Vector3::UP * 0.15f, groundLayer, Triggers::IGNORE);
    return exact ? exact : below;
}

// Without a hit the angle is 0, so missing ground never counts as steep.
void GroundLocomotion::CheckGroundAngle() { groundAngle = groundRayHit ? Angle(groundRayHit.normal, Vector3::UP) : 0; }

void GroundLocomotion::CheckSliding() {
    // The steep ground must last for slidingEnterTime without a break; a single step on flatter
    // ground starts the count again.
    if (groundDistance > groundMinDistance || !isGroundSteep()) {
        timerSlidingEnterTime = slidingEnterTime;
        isSliding = false;
    } else if (timerSlidingEnterTime > 0 && !isSliding) {
        timerSlidingEnterTime -= Clock::delta();
    } else {  // slides until there is ground downhill
        const Vector3 normal = groundRayHit.normal;
        // The flat part of the normal points away from the slope, and its projection runs down
        // along it: a normal of (0.94, 0.34, 0), a slope of 70 degrees, gives (0.34, -0.94, 0).
        const Vector3 downhill = ProjectOnPlane(normal.flat().normalized(), normal).normalized();
        const Vector3 start = object().position() + object().up() * groundMinDistance;
        isSliding = !Physics::CastRay({start, downhill}, groundMaxDistance, groundLayer, Triggers::IGNORE);
    }
}

void GroundLocomotion::ControlMaterialPhysics() {
    if (!isGrounded || isGroundSteep()) collider->surface = SLIPPERY;
    else collider->surface = movePower > 0 ? WALKING : STANDING;
}

void GroundLocomotion::CheckJustFallDown() {
    constexpr float HARMLESS = 1;  // metres; a lower fall raises no event
    const float fall = heightReached - object().position().y;
    // With fallMinHeight 6, a fast fall of 8 m reports 8 and 2, a slow one 8 and 0.
    if (!isGrounded && !isInWater && fall > HARMLESS) NotifyFall(fall, isFallHarmful(fall) ? fall - fallMinHeight : 0);
}

bool GroundLocomotion::isFallHarmful(float p_height) const {
    // A fallMinHeight of 0 turns harmful falls off. Speeds are negative downwards, so "less than"
    // means faster.
    return fallMinHeight > 0 && p_height > fallMinHeight && verticalVelocity < fallMinVerticalVelocity;
}

void GroundLocomotion::CheckHitStopMove() {
    constexpr float WALL_ANGLE = 85;  // degrees; the physics stops the body at steeper slopes
    if (movePower < 0.1f) return;
    const Vector3 feet = object().position();
    // Slants from the middle of the capsule to foot level just ahead of it. With slopeLimit 60, a
    // slope of 70 degrees stops the movement, while one of 50 or 88 does not.
    const Hit hit = Physics::CastLine(feet + object().up() * (collider->height * 0.5f), feet + moveDirection.normalized() * (collider->radius + 0.2f),
                                      groundLayer, Triggers::IGNORE);
    const bool isSolid = hit && Physics::MayTouch(hit.collider->object().layer, object().layer);  // a creature may not be
    const float angle = isSolid ? Angle(hit.normal, Vector3::UP) : 0;
    isStopMove = angle > slopeLimit && angle < WALL_ANGLE;
}

void GroundLocomotion::AirControl() {
    const float height = object().position().y;
    // Once the body sinks below its peak nothing changes any more, so both values stay those of
    // the top until it lands.
    if ((isGrounded && !isJumping) || isSliding || isInWater || height <= heightReached) return;
    heightReached = height;
    initFallDistance = groundDistance;
}

// ---- Moving

void GroundLocomotion::ChooseGait() {
    const bool isSpedUp = speed.timeToSpeedUp > 0 && timerToSpeedUp >= speed.timeToSpeedUp;
    // With walkByDefault it walks, then runs; without it, it runs, then sprints. By the default
    // speeds that is 3 to 5, or 5 to 7.
    isRunning = speed.walkByDefault == isSpedUp;
    isSprinting = !speed.walkByDefault && isSpedUp;
    maxMoveSpeed = isSprinting ? speed.sprintSpeed : isRunning ? speed.runningSpeed : speed.walkSpeed;
}

Vector3 GroundLocomotion::NextVelocity() {
    isMoving = true;
    timerToSpeedUp += Clock::delta();
    // Eases off near the target: at a speed of 3 with 1.5 m to go, the power is 0.5.
    movePower = maxMoveSpeed > 0 ? std::min(distanceToTarget / maxMoveSpeed, 1.f) : 0;  // maxMoveSpeed is 0 before the first frame

    const Vector3 direction = moveDirection.normalized();
    Vector3 velocity = VelocityAlong(direction);
    // Snapping comes first because it reads isApplyingStepOffset of the previous step, which
    // CalculateStepOffset then clears. A step found now replaces the snapped vertical speed.
    const bool isSnapped = useSnapGround && !isInWater && SnapToGround(velocity);
    const bool isSteppingUp = CalculateStepOffset(direction, velocity);
    if (!isSnapped && !isSteppingUp) velocity.y = rigid->velocity.y;
    return velocity;
}

bool GroundLocomotion::SnapToGround(Vector3& p_velocity) {
    if (!isFollowingGround() || !groundRayHit || isGroundSteep() || isApplyingStepOffset) return false;
    const float rise = groundRayHit.point.y - object().position().y;
    if (rise > 0 && !Physics::MayTouch(groundRayHit.collider->object().layer, object().layer)) return false;  // a car drives through the walker
    // Closes the gap within one step: ground 0.04 m lower gives -2 m/s at 0.02 s, but 0.4 m lower
    // would give -20 and is limited to -15.
    p_velocity.y = std::max(rise / Clock::delta(), limitFallVelocity);
    return true;
}

bool GroundLocomotion::CalculateStepOffset(const Vector3& p_direction, Vector3& p_velocity) {
    isApplyingStepOffset = false;
    const bool isRising = isInWater && p_direction.y > 0.7f;  // a swimmer who wants to get up does not climb along the bank
    if (!isFollowingGround() || isRising) return false;

    const float radius = collider->radius;
    const Hit top = FindStep(p_direction, radius, radius * 0.5f);
    if (!top) return false;
    // Only the vertical part of the projection is used: moving at 3 m/s towards a top 0.3 m ahead
    // and 0.3 m up gives a climb of 1.5 m/s.
    p_velocity.y = Project(p_velocity, top.point - object().position()).y;
    return isApplyingStepOffset = true;
}

void GroundLocomotion::StopMovement(bool p_stopAutoFollow) {
    isRunning = isSprinting = false;
    // The next movement starts again in the slower gait.
    timerToSpeedUp = 0;
    BaseLocomotion::StopMovement(p_stopAutoFollow);
}

}  // namespace game
