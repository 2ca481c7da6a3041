/*
 * Moves the body of a walking, swimming or flying pet once per physics step and feeds its
 * animation. OnPhysicsStep first works out ground, water and hovering height, then refreshes the
 * target, moves, turns and hands the results to the model. The target setters only store where to
 * go and how near to stop; the direction-based moves end in Step, which compares that distance
 * with the way left. Without isControlable the states are still computed, but speed and rotation
 * are largely left to the synchronisation.
 */
#include "game/pets/actor/PetLocomotion.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetSFXHandler.h"
#include "game/terrain/water/WaterBody.h"

namespace game {

REGISTER(PetLocomotion)

static constexpr float COASTING = 0.9f;  // horizontal speed kept in a physics step without a target

void PetLocomotion::Init() {
    // OnCreate calls this as well, so after an earlier explicit call the second one does nothing.
    if (std::exchange(isInited, true)) return;
    if (object().tag.find("PlayerPet") == std::string::npos) {
        object().tag = "PlayerPet";
        DbLog::LogWarning("PetLocomotion script assigned to object without the tag 'PlayerPet', tag has been assigned automatically");
    }
    if (!petController) petController = object().Get<PetController>();
    if (!modelController) modelController = object().Get<ModelPetController>();
    TakeBody();
    followStopDistance = stopMoveDistance;
}

void PetLocomotion::CallDestroy() {
    if (rigid) rigid->Destroy();
    if (collider) collider->Destroy();
    followTarget = primaryTarget = nullptr;
    // Without a body OnPhysicsStep returns at once, should another step still reach this
    // component.
    rigid = nullptr;
    collider = nullptr;
    petController = nullptr;
    modelController = nullptr;
    Destroy();
}

void PetLocomotion::SetLocomotionType(LocomotionType p_type) {
    locomotionType = p_type;
    SetCurrentLocomotionType(p_type);
}

void PetLocomotion::SetCurrentLocomotionType(LocomotionType p_type) {
    currentLocomotionType = p_type;
    // Hover sets the vertical speed of a flying pet itself, and gravity would pull against it.
    if (rigid) rigid->usesGravity = !isAerial();
}

void PetLocomotion::EnableGravityAndCollision() {
    GroundLocomotion::EnableGravityAndCollision();
    if (rigid) rigid->usesGravity = !isAerial();
}

// ---- Targets

void PetLocomotion::SetPrimaryTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_ignoreY) {
    // primaryTargetPos stays as it was, so a new target far from the old position counts as having
    // moved in the next physics step.
    primaryTarget = p_target;
    followStopDistance = p_stopDistance;
    useVectorForFollow = false;
    isFollowIgnoreY = p_ignoreY;
    stopTrigger = StopTrigger::OWNER;
}

void PetLocomotion::SetPrimaryTargetPostion(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_ignoreY) {
    SetPrimaryTarget(p_target, p_stopDistance, p_ignoreY);
    if (p_target) primaryTargetPos = p_target->position();
}

void PetLocomotion::SetTarget(const Ref<SceneObject>& p_target, float p_stopDistance) {
    followTarget = p_target;
    followStopDistance = p_stopDistance;
    stopTrigger = StopTrigger::OTHER;
}

void PetLocomotion::SetTarget(const Vector3& p_point, float p_stopDistance) {
    // followTarget is kept; stopTrigger alone makes MoveToDirection measure to the point.
    target = p_point;
    followStopDistance = p_stopDistance;
    stopTrigger = StopTrigger::VECTOR;
}

void PetLocomotion::AutoFollow(SceneObject& p_target, float p_stopDistance, bool p_ignoreY) {
    // Has to come first, because the point version turns useVectorForFollow on. With it off again,
    // OnPhysicsStep copies the object's position into target in each step.
    AutoFollow(p_target.position(), p_stopDistance, p_ignoreY);
    followTarget = &p_target;
    useVectorForFollow = false;
}

void PetLocomotion::AutoFollow(const Vector3& p_point, float p_stopDistance, bool p_ignoreY) {
    isAutoFollow = useVectorForFollow = true;
    target = p_point;
    followStopDistance = p_stopDistance;
    isFollowIgnoreY = p_ignoreY;
}

void PetLocomotion::StopFollowTarget() {
    if (!std::exchange(isAutoFollow, false)) return;
    // When a point was followed, followTarget belongs to someone else's request and stays.
    if (!useVectorForFollow) followTarget = nullptr;
    target = object().position();
    moveDirection = object().forward();
}

void PetLocomotion::ReachStopDistance() {
    if (isAutoFollow || aiControlled) ReachFollowTarget();
}

void PetLocomotion::ReachFollowTarget() {
    // With a follow target, only the callback can end the following here; without one it ends at
    // once.
    if (!followTarget || (EventReachTarget && EventReachTarget(*this, *followTarget))) StopFollowTarget();
    // Measures to the primary target unless overridden, not to the follow target. The distance is
    // 0 when there is no primary target.
    if (!isReached()) return;
    StopMovement(false);
    if (!OnReachTarget) return;
    // Cleared before the call, so that the callback can hand the pet back to the AI.
    aiControlled = false;
    OnReachTarget();
    OnReachTarget = nullptr;
}

float PetLocomotion::RemainingDistanceToPrimaryTarget() const {
    return primaryTarget ? Distance(object().position().flat(), primaryTarget->position().flat()) : 0;
}

// ---- Each physics step

void PetLocomotion::OnPhysicsStep() {
    if (!rigid || !collider) return;
    UpdatePrimaryTargetPosition();
    // CheckGround goes before CheckWater, which needs to know whether a jump has just ended.
    CheckGround();
    CheckWater();
    if (isControlable) CheckHitStopMove();
    else if (!isAerial()) rigid->velocity.y = 0;  // the synchronisation sets the height, and a fall would outrun it
    AirControl();
    if (isAutoFollow && followTarget && !useVectorForFollow) target = followTarget->position();
    UpdateMovement();
    if (isControlable) UpdateRotation();
    if (modelController) {
        UpdateAnimatorParameters();
        UpdateAnimatorMovement();
    }
    EventUpdateAnimator(*this);
}

void PetLocomotion::UpdatePrimaryTargetPosition() {
    // Small moves add up, as the stored position changes only beyond the tolerance. With a
    // tolerance of 1, a target walking 0.4 m per step triggers at 1.2 m, and measuring starts
    // again from there.
    if (!primaryTarget || Distance(primaryTarget->position(), primaryTargetPos) <= primaryChangeTolerance) return;
    primaryTargetPos = primaryTarget->position();
    // Step clears the flag once the pet stands, so OnStartMoving comes once per departure and not
    // for each further metre.
    if (!std::exchange(isStartMoving, true)) OnStartMoving();
}

void PetLocomotion::CheckGround() {
    if (!isAerial()) {
        GroundLocomotion::CheckGround();
        // While the pet still rises it may be close enough to the ground to count as grounded, so
        // the jump ends only when it no longer moves up.
        if ((isGrounded || isInWater) && rigid->velocity.y <= 0) isJumping = false;
        return;
    }
    CheckGroundPoint();
    isGrounded = false;
    isInAir = true;
    // With nothing below in reach, a slight push lets the pet sink until there is.
    if (isFoundGround) Hover();
    else rigid->AddForce({0, -0.01f, 0});
}

void PetLocomotion::CheckGroundPoint() {
    // The ray starts half a collider above the pet's position, and its length makes up for that. A
    // collider 1 m high and a check distance of 10 give a ray of 10.5 m, which ends 10 m below the
    // position.
    const float middle = colliderHeight * 0.5f;
    const Ray down{object().position() + Vector3::UP * middle, -Vector3::UP};
    const Hit ground = Physics::CastRay(down, middle + flightGroundCheckDistance, groundLayer, Triggers::IGNORE);
    const Hit surface = Physics::CastRay(down, middle + flightGroundCheckDistance, {LayerHelper::LAYER_WATER}, Triggers::HIT);
    // The nearer hit counts: with ground at 5 m and water at 3 m the pet flies over the water.
    const Hit& below = surface && (!ground || surface.distance < ground.distance) ? surface : ground;
    // Inside a water body its surface counts even if both rays miss, and it replaces the height
    // that they found.
    isFoundGround = below || water;
    if (below) lastGroundPostion = below.point;
    if (water) lastGroundPostion.y = water->waterSurfaceY;
}

void PetLocomotion::Hover() {
    constexpr float HOVERING = 1, CLIMBING = 5;  // how quickly the pet approaches its height
    rigid->usesGravity = false;
    if (!isControlable) return;  // the synchronisation sets the height of a remote pet
    // The extra height fades by one metre per second, so the pet sinks back to its usual height
    // after an obstacle.
    climb = std::max(climb - Clock::delta(), 0.f);
    const float height = lastGroundPostion.y + flightHeight * flightHeightModifier + climb;
    // The speed is proportional to the height still missing. Over ground at 0 with a flight height
    // of 1.5, a pet at 1 rises at 0.5 m/s; with 2 m of climb it is (3.5 - 1) * 5 = 12.5 m/s.
    rigid->velocity.y = (height - object().position().y) * (climb > 0 ? CLIMBING : HOVERING);
}

void PetLocomotion::OnTriggerBegin(Collider& p_other) {
    if (p_other.object().layer != LayerHelper::LAYER_WATER) return;
    if (const Ref<WaterBody> entered = p_other.object().Get<WaterBody>()) water = entered;
}

void PetLocomotion::OnTriggerEnd(Collider& p_other) {
    // Where waters overlap, the one entered last counts, and leaving the earlier one must not
    // clear it.
    if (water && &water->object() == &p_other.object()) water = nullptr;
}

// A swimming pet floats with its head above the surface, and one that sleeps there lies higher.
void PetLocomotion::CheckWater() {
    constexpr float UPRIGHT = 0.32f, LYING = 0, TO_STAND = 0.06f, RISING = 4, SOFTNESS = 0.2f;
    const float draught = isInWater && petController && petController->IsDoingIdleAction() ? LYING : UPRIGHT;
    const float depth = water ? water->waterSurfaceY - object().position().y : 0;
    // Leaving takes less depth than entering, or a bobbing pet would switch in every step.
    // Upright, swimming starts above 0.32 m and ends at 0.26 m.
    isInWater = !isAerial() && depth > (isInWater ? draught - TO_STAND : draught);
    // In each step, since another player's pet gets a new model when its record changes.
    if (modelController && modelController->animator) modelController->animator->SetBool("isInWater", isInWater);
    // Steers towards the floating depth: 0.25 m too deep asks for 1 m/s upwards, and each step
    // closes a fifth of the gap to that speed. A jump is left out, since this would brake it.
    if (isInWater && isControlable && !isJumping) rigid->velocity.y = Lerp(rigid->velocity.y, (depth - draught) * RISING, SOFTNESS);
}

void PetLocomotion::Hop() {
    constexpr float HIGHEST_CLIMB = 4;
    if (isAerial()) {
        // Only raises the height that Hover aims for. Hops in quick succession add up, but not
        // beyond 4 m.
        climb = std::min(climb + hopHeight, HIGHEST_CLIMB);
    } else if ((isGrounded || isInWater) && !isJumping) {
        isJumping = true;
        isGrounded = isStopMove = false;
        // The take-off speed that just reaches hopHeight, from v² = 2gh: with gravity at -9.81 and
        // 1.3 m it is about 5.05 m/s.
        rigid->velocity.y = std::sqrt(2 * -Physics::gravity.y * hopHeight);
        if (modelController && modelController->animator) modelController->animator->Jump();
    }
}

void PetLocomotion::UpdateMovement() {
    if (isLockAnimMovement || isLockMovement || !modelController || !modelController->isShowing()) return;
    if (isTriggerMove || isAutoFollow || aiControlled) moveSpeed = Lerp(moveSpeed, maxMoveSpeed, speed.movementSmooth * Clock::delta());
    if (isTriggerMove || isAutoFollow) return MoveToTarget(isAutoFollow ? isFollowIgnoreY : true);
    // The AI moves the pet through the MoveDirection functions, so its speed must not be reset or
    // slowed here.
    if (aiControlled) return;
    isMoving = isRunning = isSprinting = false;
    timerToSpeedUp = movePower = moveSpeed = 0;
    if (!isControlable) return;
    // Fades the speed out instead of cutting it: 2 m/s becomes 1.8, then 1.62. The vertical speed
    // is left alone.
    rigid->velocity.x *= COASTING;
    rigid->velocity.z *= COASTING;
}

void PetLocomotion::UpdateRotation() {
    if (isLockAnimRotation || isLockRotation || (petController && petController->IsDoingIdleAction())) return;
    if (movePower > 0 || moveSpeed > 0) RotateToDirection(moveDirection);
}

// ---- Moving

void PetLocomotion::MoveDirection(const Vector3& p_direction, bool p_ignoreY) {
    // Unless a point is followed while a follow target is set, the direction doubles as the way
    // left, so its length matters: a unit vector reads as 1 m to go.
    Step(p_direction, useVectorForFollow && followTarget ? target - object().position() : p_direction, p_ignoreY);
}

void PetLocomotion::MoveDirection(const Vector3& p_direction, bool p_isAIControlled, bool p_ignoreY) {
    aiControlled = p_isAIControlled;
    MoveToDirection(p_direction, p_ignoreY);
}

void PetLocomotion::MoveDirectionBasedOnPosition(const Vector3& p_point, bool p_isAIControlled, bool p_ignoreY) {
    // The point only gives the direction; where the pet stops still depends on stopTrigger.
    MoveDirection(p_point - object().position(), p_isAIControlled, p_ignoreY);
}

void PetLocomotion::MoveToDirection(const Vector3& p_direction, bool p_ignoreY) {
    // If the chosen object is missing, the pet takes no step.
    const Ref<SceneObject> goal = stopTrigger == StopTrigger::OWNER ? primaryTarget : followTarget;
    if (stopTrigger == StopTrigger::VECTOR) Step(p_direction, target - object().position(), p_ignoreY);
    else if (goal) Step(p_direction, goal->position() - object().position(), p_ignoreY);
}

void PetLocomotion::MoveDirectionWithTarget(const Vector3& p_direction, bool p_ignoreY) {
    if (followTarget) Step(p_direction, followTarget->position() - object().position(), p_ignoreY);
}

void PetLocomotion::Step(const Vector3& p_direction, const Vector3& p_wayToTarget, bool p_ignoreY) {
    constexpr float THERE = 0.15f;  // metres; a pet cannot stop exactly at a point
    if (!isMoving) isStartMoving = false;
    moveDirection = p_ignoreY ? p_direction.flat() : p_direction;
    distanceToTarget = (p_ignoreY ? p_wayToTarget.flat() : p_wayToTarget).length();
    if (distanceToTarget <= std::max(followStopDistance, THERE)) return ReachStopDistance();

    const bool isHiddenInAir = (!isGrounded || isJumping) && !(modelController && modelController->isShowing());
    // Leaves the velocity as it is, whereas a lock or an idle action below brings the pet to a
    // halt but keeps its auto-follow.
    if (isSliding || isHiddenInAir) return;
    if (isLockMovement || (petController && petController->IsDoingIdleAction())) return StopMovement(false);
    const Vector3 velocity = NextVelocity();
    if (isControlable) rigid->velocity = velocity;
}

// Stops only the horizontal movement; falling and hovering go on.
void PetLocomotion::StopMovement(bool p_stopAutoFollow) {
    const float vertical = rigid ? rigid->velocity.y : 0;
    GroundLocomotion::StopMovement(p_stopAutoFollow);
    if (rigid) rigid->velocity.y = vertical;
}

bool PetLocomotion::SnapToGround(Vector3& p_velocity) { return !isAerial() && GroundLocomotion::SnapToGround(p_velocity); }

// Looks for a step only while something slows the pet down.
bool PetLocomotion::CalculateStepOffset(const Vector3& p_direction, Vector3& p_velocity) {
    constexpr float SLOWED = 0.7f;
    // For a unit direction and a moveSpeed of 3, less than 2.1 m/s along the way counts as held
    // back. A step already begun goes on even when the pet is faster again.
    const bool isHeldBack = Dot(rigid->velocity, p_direction) < moveSpeed * SLOWED;
    return isControlable && (isApplyingStepOffset || isHeldBack) && GroundLocomotion::CalculateStepOffset(p_direction, p_velocity);
}

// ---- Each frame

void PetLocomotion::OnFrame() {
    CheckMoveAndRotationSpeed();
    const Ref<PetSFXHandler> sounds = modelController && modelController->animator ? modelController->animator->SFXHandler : nullptr;
    if (!sounds) return;
    if (isRunning && isMoving) sounds->PlayWalkTrailSFX(isGrounded);
    else sounds->StopWalkTrailSFX();
}

void PetLocomotion::CheckMoveAndRotationSpeed() {
    // CheckGround marks a flying pet as in the air in each step, so it is excluded here to get its
    // normal gaits.
    if (isInAir && !isAerial()) {
        maxMoveSpeed = speed.airSpeed;
        rotationSpeed = speed.airRotationSpeed;
        return;
    }
    ChooseGait();
    rotationSpeed = isRunning || isSprinting ? speed.rotationSpeed : speed.slowRotationSpeed;
}

void PetLocomotion::UpdateAnimatorParameters() {
    // A swimming pet is reported as grounded, so that the model does not treat floating as a fall.
    modelController->SetGrounded(isGrounded || isInWater, groundDistance);
    modelController->SetVerticalVelocity(verticalVelocity);
}

void PetLocomotion::UpdateAnimatorMovement() {
    if (isAerial()) {
        currentMovePower = MoveTowards(currentMovePower, isMoving ? 1.f : 0.f, speed.animationSmooth * Clock::delta());
    } else {
        currentMovePower = !isMoving ? 0 : isRunning ? 1 : 0.5f;
    }
    modelController->SetMovePower(currentMovePower);
    if (!isTriggerMove && !isAutoFollow && !aiControlled) return modelController->SetMovement(0, 0);
    // In radians for the sine and cosine below: straight ahead gives (0, 1), and a quarter turn
    // gives 1 or -1 sideways and 0 forward.
    const float angle = SignedAngle(object().forward(), moveDirection, Vector3::UP) / DEGREES;
    // A flying pet's angle changes by at most one radian per second, so a quarter turn takes about
    // 1.6 s to show.
    currentAngle = isAerial() ? MoveTowards(currentAngle, angle, Clock::delta()) : angle;
    modelController->SetMovement(std::sin(currentAngle), std::cos(currentAngle));
}

}  // namespace game
