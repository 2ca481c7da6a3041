// Jumping, crouching and swimming of characters.
#include "game/character/CharacterLocomotion.h"

#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseController.h"
#include "game/core/LayerHelper.h"

namespace game {

namespace {

constexpr float SECOND_JUMP_FROM = 0.1f;  // seconds after the first jump
constexpr float LEAST_RISE = 2;           // metres per second, for the jump of a remote character
constexpr float JUMP_MEMORY = -0.4f;      // the value of timerJumping at which jumpCount is reset
constexpr Vector3 LEAP{0, 2, 2};          // from the character to where a jump leads, in its local space
constexpr float DIVE_MIN_DISTANCE = 4;    // metres to the water, from which on a jump is a dive
constexpr float DIVE_DEPTH = -3;          // the value of waterDeep after a dive
constexpr float UNDER_WATER = -0.5f;
constexpr float JUMP_IN_WATER = 0.25f;                     // how far a jump raises a swimmer, in metres
constexpr float SURFACE_SPEED = 10, SURFACE_DRAG = 0.95f;  // limit the speed of a character that shoots out of the water
constexpr float DIVES_TO = -1.5f, RISES_TO = 8;            // how far below or above a target must be to dive or rise
constexpr float DIVING_SPEED = 1.5f, RISING_SPEED = 2, SETTLING_SPEED = 0.4f;
constexpr float FLOATING_SPEED = 0.8f, DRIFTING_SPEED = 0.3f;  // upwards, in metres per second: at rest, and while swimming
constexpr float HIGHEST = 0.3f, LEAP_FROM = 0.3f;              // of waterDeep: its maximum, and the least from which a character can jump out

// Whether the body still follows waterDeep upwards. Under ice it stays below, and so does the breath.
bool CanRise(const CharacterLocomotion& p_swimmer) {
    constexpr float FEET_OF_FLOATING = -1.1f, LEAD = 1;  // metres above the surface, and above the body
    return p_swimmer.waterDeep < p_swimmer.object().position().y - p_swimmer.waterSurfaceY - FEET_OF_FLOATING + LEAD;
}

}  // namespace

// ---- Jumping

bool CharacterLocomotion::Jump() {
    if (isInWater && CanRise(*this)) waterDeep += JUMP_IN_WATER;
    const bool isOnGround = isGrounded && groundDistance < groundMinDistance;
    const bool isSecond = isAllowSecondJump && jumpCount == 1 && timerJumping > -0.3f && timerJumping < jumpTime - SECOND_JUMP_FROM;
    const bool mayJump = isInWater ? waterDeep >= LEAP_FROM : isOnGround || isSecond;
    if (!mayJump) return false;
    TriggerJump();
    return true;
}

void CharacterLocomotion::TriggerJump() {
    timerJumping = jumpTime;
    isJumping = true;
    jumpCount = isAllowSecondJump ? jumpCount + 1 : 1;
    ShowJump();
    EventJump(*this, jumpCount);
}

// A remote character only follows positions, and jumps when these leave the ground or the water upwards.
void CharacterLocomotion::CheckGround() {
    const bool wasGrounded = isGrounded;
    GroundLocomotion::CheckGround();
    if (isGrounded || isInWater) {
        const Vector3 before = std::exchange(carriedVelocity, FindCarriedVelocity());
        rigid->velocity += carriedVelocity - before;
    }
    const bool isCarried = isSit || isOnVehicle || isOnMount || isInWater;
    if (!wasGrounded || isGrounded || isCarried) return;
    if (isRemoteCharacter && verticalVelocity > LEAST_RISE) ShowJump();
    if (isOnDivingBoard) isDive = true;
}

// The horizontal velocity of another player's machine below the feet. The player's own is left out: their steps push it, so the two would speed each
// other up.
Vector3 CharacterLocomotion::FindCarriedVelocity() const {
    if (!groundRayHit || isInWater || isRemoteCharacter || groundRayHit.collider->object().layer != LayerHelper::LAYER_DYNAMIC_BUILDING) return {};
    const Ref<RigidBody> machine = groundRayHit.collider->body();
    return machine && machine->isKinematic ? machine->VelocityAt(object().position()).flat() : Vector3();
}

// Head first, if there is deep water ahead.
void CharacterLocomotion::ShowJump() {
    const Vector3 ahead = object().position() + object().rotation() * LEAP;
    const Hit water = Physics::CastRay({ahead, -Vector3::UP}, colliderHeight * 0.5f + diveDistance, waterLayer, Triggers::HIT);
    isDive = water && Distance(water.point, object().position()) > DIVE_MIN_DISTANCE &&
             !Physics::CastRay({ahead, -Vector3::UP}, std::min(water.distance, diveDistance), groundLayer, Triggers::IGNORE);
    if (modelController) modelController->Jump();
}

void CharacterLocomotion::ControlJumpBehaviour() {
    if (timerJumping > JUMP_MEMORY) timerJumping -= Clock::delta();
    else jumpCount = 0;
    if (!isJumping) return;
    rigid->velocity.y = (jumpCount >= 2 ? secondJumpForce : jumpForce) * jumpMultiplier;
    if (timerJumping > 0) return;
    jumpCount = 0;
    timerJumping = 0;
    isJumping = false;
}

void CharacterLocomotion::SetJumpMultiplier(float p_multiplier, float p_timeToReset) {
    jumpMultiplier = p_multiplier;
    timerResetJumpMultiplier = p_timeToReset;
    if (p_timeToReset <= 0) ResetJumpMultiplier();
}

void CharacterLocomotion::CheckJumpMultiplier() {
    if (timerResetJumpMultiplier <= 0) return;
    timerResetJumpMultiplier -= Clock::delta();
    if (timerResetJumpMultiplier <= 0) ResetJumpMultiplier();
}

void CharacterLocomotion::ResetJumpMultiplier() {
    timerResetJumpMultiplier = 0;
    jumpMultiplier = 1;
}

// ---- Crouching

void CharacterLocomotion::CheckObstacles() {
    if (isRemoteCharacter) return;
    const Vector3 feet = object().position(), up = object().up();
    const Vector3 ahead = isMoving && !isInWater ? moveDirection.flat().normalized() : object().forward();  // the body may still be turning
    const float radius = collider->radius, reach = radius + headOffsetDistance;
    headOffsetRayHit = Physics::CastSphere({feet + up * headOffset, ahead}, radius * 0.8f, reach, obstacleLayer, Triggers::IGNORE);
    bodyOffsetRayHit = Physics::CastSphere({feet + up * headCrouchOffset, ahead}, radius * 0.8f, reach, obstacleLayer, Triggers::IGNORE);
    if (isAutoCrouch && isCrouching)  // with a margin, since a character that jumps under a ceiling comes close to it
        headUpRayHit =
            Physics::CastSphere({feet + up * radius, up}, radius * 0.9f, headOffset + headOffsetDistance - radius, obstacleLayer, Triggers::IGNORE);
}

// In water the player crouches to dive, which takes the whole length of the body.
void CharacterLocomotion::CheckCrouch() {
    const bool isAsked = isManualCrouching && !isInWater;
    if (isRemoteCharacter) SetCrouching(isAsked || isDucking);
    else if (isAsked || !isAutoCrouch) SetCrouching(isAsked);
    else SetCrouching(isCrouching ? !ShouldExitCrouch() : ShouldEnterCrouch());
}

void CharacterLocomotion::SetCrouching(bool p_crouching) {
    if (std::exchange(isCrouching, p_crouching) == p_crouching) return;
    ControlCapsuleHeight();
    EventUpdateCrouch(*this, isCrouching);
}

bool CharacterLocomotion::ShouldEnterCrouch() {
    return headOffsetRayHit && !bodyOffsetRayHit && (headOffsetRayHit.point - object().position()).flat().length() < collider->radius + 0.2f;
}

bool CharacterLocomotion::ShouldExitCrouch() {
    if (headOffsetRayHit || bodyOffsetRayHit) return false;
    return !headUpRayHit || headUpRayHit.point.y > object().position().y + colliderHeight + 0.1f;
}

void CharacterLocomotion::ControlCapsuleHeight() {
    GroundLocomotion::ControlCapsuleHeight();
    collider->isLying = characterController && characterController->isInBed();
    if (collider->isLying) {
        collider->center = Vector3::UP * colliderRadius;
    } else if (isCrouching) {
        collider->center = colliderCenter * crouchHeightReduction;
        collider->height = colliderHeight * crouchHeightReduction;
    }
}

void CharacterLocomotion::DuckToReach(const Vector3& p_place) {
    const Vector3 feet = object().position();
    if (!isDucking && (p_place - feet).flat().length() < colliderRadius) return;  // the remote character is almost there, so nothing blocks it
    isDucking = !HasRoomToStand(p_place) || !HasRoomToStand(feet);
    CheckCrouch();
}

bool CharacterLocomotion::HasRoomToStand(const Vector3& p_place) const {
    const Ray upwards{p_place + Vector3::UP * colliderRadius, Vector3::UP};
    return !Physics::CastSphere(upwards, colliderRadius * 0.9f, colliderHeight - 2 * colliderRadius, obstacleLayer, Triggers::IGNORE);
}

// ---- In water

void CharacterLocomotion::SetInWater(bool p_inWater) {
    isInWater = p_inWater;
    if (modelController) {
        modelController->SetWater(p_inWater);
        if (p_inWater) modelController->Swim();
    }
    if (isRemoteCharacter && !p_inWater && rigid->velocity.y > LEAST_RISE) ShowJump();
    EventOnWater(*this, p_inWater);
}

void CharacterLocomotion::SetWaterSurfaceY(float p_height) {
    waterSurfaceY = p_height;
    waterDeep = object().position().y - p_height;
}

void CharacterLocomotion::CheckWater() {
    if (!isInWater) {
        waterDeep = 1;
        return;
    }
    isUnderWater = waterDeep < UNDER_WATER;
    if (isDive) waterDeep = DIVE_DEPTH;
    rigid->velocity.y = std::max(rigid->velocity.y, fallMinVerticalVelocity);
    isDive = false;
    if (waterDeep > 0) waterDeep = std::clamp(waterDeep - SETTLING_SPEED * Clock::delta(), 0.f, HIGHEST);  // sinks back gradually
}

void CharacterLocomotion::WaterControl() {
    if (!isInWater || (isStopMove && isMoving)) return;  // the flag outlasts the movement, and whoever rests floats up
    if (!isUnderWater && rigid->velocity.y > 0) rigid->velocity.y = std::min(rigid->velocity.y, SURFACE_SPEED) * SURFACE_DRAG;
    const bool isDiving = isMoving && moveDirection.y < DIVES_TO, canRise = CanRise(*this);
    if (isUnderWater && isJumping && canRise) waterDeep += JUMP_IN_WATER;
    if (!isDiving && waterDeep < 0 && canRise) waterDeep = std::min(waterDeep + (isMoving ? DRIFTING_SPEED : FLOATING_SPEED) * Clock::delta(), 0.f);
    if (!isMoving) return;
    if (isDiving && !isGrounded) waterDeep -= DIVING_SPEED * Clock::delta();
    else if (moveDirection.y > RISES_TO && canRise) waterDeep += RISING_SPEED * Clock::delta();
}

}  // namespace game
