// The physics step of a pilot: thrust, lift, balance.
#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"
#include "game/world/objects/machines/PilotControlBase.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

// ---- Kinds of vehicles

void PilotControlBase::SetDrag(float p_drag, float p_angularDrag) {
    const Ref<RigidBody> body = groupBody();
    if (!body) return;
    body->drag = p_drag;
    body->angularDrag = p_angularDrag;
}

void PilotControlBase::ActivateVehicle(bool) {
    isFollowingTarget = false;
    followTarget = nullptr;
    cameraTransitionSpeed = 0;
    SetUpControlBlockLockRotation(false);
    SetUpControlBlockMaxSpeed();
}

void PilotAirplane::ActivateVehicle(bool p_active) {
    PilotControlBase::ActivateVehicle(p_active);
    if (!p_active) return;
    MOVEMENT_Y_SCALE_FORCE = 1.5f;
    SetDrag(0.375f, 1.125f);
}

void PilotDrone::ActivateVehicle(bool p_active) {
    PilotControlBase::ActivateVehicle(p_active);
    if (!p_active) return;
    MAX_VELOCITY_Y = MAX_VELOCITY_XZ = 10;
    MOVEMENT_Y_SCALE_FORCE = 1.5f;
    SetDrag(0.375f, 3.125f);
}

void PilotHelicopter::ActivateVehicle(bool p_active) {
    PilotControlBase::ActivateVehicle(p_active);
    if (!p_active) return;
    MAX_VELOCITY_Y = 7.5f;
    MAX_VELOCITY_XZ = 10;
    MOVEMENT_XZ_SCALE_FORCE = 1.2f;
    MOVEMENT_Y_SCALE_FORCE = 0.75f;
}

// ---- Driving

void PilotControlBase::CheckAndProcessMovement() {
    isMoving = false;
    const Ref<WorldController>& world = WorldController::instance;
    if (controlBlock() && !(isMainPlayerVehicle && world && world->handleMode == WorldHandleMode::BUILDER_MACHINE)) {
        const bool isSteered = isGotMoveableFocus() && (isKeyMoving || isMouseTouchMoving);
        turn = {};
        ProcessMovement((isSteered || isFollowingTarget) && engineFilter().isHasSupplyPower());
        Turn();
    }
    ReportMoving();
}

// The driver counts as moving while the machine moves.
void PilotControlBase::ReportMoving() const {
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    if (isMainPlayerVehicle && isCharacterInsideCockpit() && player) player->locomotion()->isMoving = isMoving;
}

void PilotControlBase::ProcessMovement(bool p_active) {
    if (!p_active) return ProcessNoActiveMovement();
    isMoving = true;
    centerOfMass = vehicle->object().ToWorld(localCenterOfMass);
    ChooseThrottle();
    ProcessHorizontalMovement();
    ProcessLift();
    ProcessBalance();
    if (vehicle->syncTransform && vehicle->syncTransform->isSender) vehicle->syncTransform->SetTarget(targetMovePosition);
}

void PilotControlBase::ChooseThrottle() {
    constexpr float SLOWING_DISTANCE = 20;
    if (isKeyMoving && !isMouseTouchMoving) movementPower = keyForceX * keyForceX + keyForceZ * keyForceZ;
    else movementPower = std::min(1.f, targetDistanceXZ_range / SLOWING_DISTANCE);

    const float speed = rigid().velocity.flat().length(), angle = std::abs(targetAngle);
    reduceXZSpeed = speed > MAX_VELOCITY_XZ ? MOVEMENT_REDUCTION_XZ : 1;
    if (angle > 60) reduceXZSpeed *= 0.92f;  // slower in sharp turns
    else if (angle > 30) reduceXZSpeed *= 0.95f;
    else if (angle > 15) reduceXZSpeed *= 0.98f;
    if (speed > MAX_VELOCITY_XZ) reduceXZSpeed = std::pow(reduceXZSpeed, speed / MAX_VELOCITY_XZ);
}

static constexpr float TURN_IN_AIR = 1.2f, TURN_ON_GROUND = 2.5f;  // the part of the remaining turn, per second

void PilotControlBase::ProcessHorizontalMovement() {
    constexpr float LEAST_POWER = 0.01f, LEAST_TURNING_SPEED = 2;
    constexpr float PADDLING = 3;  // m/s²
    const auto& has = engineFilter().totals;
    if (movementPower <= LEAST_POWER) return;
    const bool isFloating = vehicle->isFloating(), isSupported = isFloating || vehicle->vehiclePlatformChecker.CheckForLand();
    const bool isOnWheels = vehicle->hasGrip() && engineFilter().isHasMotorWheel();
    if (has.isHasUpwardForceComponent && !isOnWheels && !engineFilter().isPushedInAir()) return Lean();
    if (!has.isHasForwardForceComponent && !has.isHasBackwardForceComponent) return;
    isTargetMoveBehind = isTargetMoveBehind && canReverse();
    engineFilter().ActivateMovementComponents(isTargetMoveBehind, isSupported, MOVEMENT_XZ_SCALE_FORCE * movementPower, centerOfMass, true);
    if (isFloating && engineFilter().isHasMotorWheel() && engineFilter().isHasSupplyPower())  // wheels have no grip in water, but they paddle
        rigid().AddForce(controlBlock()->object().forward().flat() * (isTargetMoveBehind ? -PADDLING : PADDLING) * movementPower,
                         ForceMode::ACCELERATION);
    const bool canBackOut = has.isHasBackwardForceComponent && !has.isHasUpwardForceComponent;  // a flying machine descends instead
    if (rigid().velocity.length() > LEAST_TURNING_SPEED || !canBackOut)  // whatever cannot back out has to turn away from what has stopped it
        StepRotateToDirection(targetMovePosition, isTargetMoveBehind, has.isHasUpwardForceComponent ? TURN_IN_AIR : TURN_ON_GROUND, true);
    if (isSupported && !has.isHasUpwardForceComponent) KeepGrip();
    if (rigid().velocity.flat().length() > MAX_VELOCITY_XZ && !has.isHasUpwardForceComponent)
        ReduceWholeObjectMoveVelocity(reduceXZSpeed, 1, reduceXZSpeed);
}

// Turns the velocity together with the machine, which would slide out of sharp curves otherwise, and ends any other slide, as after a collision.
void PilotControlBase::KeepGrip() const {
    constexpr float FRICTION = 0.05f;  // the part of the sideways velocity that is lost in each physics step
    constexpr float LEAST_SPEED = 5;   // metres per second; a slower machine slides along what is in its way
    const Vector3 up = controlBlock()->object().up(), axis = up * Dot(up, {turn.x, turn.y, turn.z});
    const Quaternion curve = Quaternion{axis.x, axis.y, axis.z, turn.w}.normalized();  // without the part that tilts the machine
    const Vector3 side = controlBlock()->object().right().flat();
    const float friction = rigid().velocity.length() > LEAST_SPEED ? FRICTION : 0;
    for (const Ref<RigidBody>& body : vehicle->vehicleGroup->object().GetAllInChildren<RigidBody>())
        body->velocity = curve * (body->velocity - side * (Dot(side, body->velocity) * friction));
}

// Moves a machine that has only lifting parts, or wheels in the air: it leans in the direction of travel.
void PilotControlBase::Lean() {
    constexpr float ACCELERATION = 5, BOW = 0.2f;
    const Vector3 offset = targetDistanceXZ.normalized();
    rigid().AddForce(offset * (ACCELERATION * MOVEMENT_XZ_SCALE_FORCE * std::min(movementPower, 1.f)), ForceMode::ACCELERATION);
    StepRotateToDirection(controlBlock()->object().position() + offset - Vector3::UP * BOW, false, TURN_IN_AIR, false);
}

// ---- Lift

void PilotControlBase::ProcessLift() {
    activateUpwardPower = 0;
    reachTargetHeight = false;
    if (!engineFilter().totals.isHasUpwardForceComponent) return;
    const float power = ChooseLift();
    engineFilter().ActivateUpwardComponents(power, centerOfMass, true);
    DampClimb();
}

// Returns the throttle of the lifting parts. Below its ceiling the machine climbs. Otherwise it gets just enough lift to hold its height, or to
// descend at the requested speed.
float PilotControlBase::ChooseLift() {
    constexpr float LEVEL = 3, HIGH_ABOVE = 12;            // metres up to the target, at which the machine holds its height or climbs with full power
    constexpr float FAR_AWAY = 15, FAR_FROM_LEADER = 10;   // horizontal metres, from which it also climbs with full power
    constexpr float NEAR_CEILING = 5, LEAST_POWER = 0.3f;  // over these last metres, the power falls to this part
    const float height = controlBlock()->object().position().y;
    const float below = std::min(hoverHeight, MAX_FLIGHT_HEIGHT) - height;
    const bool isClimbing = !isKeyMoving || keyForceY > 0;
    if (!isClimbing) {
        activateUpwardPower = keyForceY * 0.5f;
        return GetLiftFor(keyForceY * MAX_VELOCITY_Y);
    }
    if (below <= 0) {
        reachTargetHeight = true;
        hoverHeight = MAX_FLIGHT_HEIGHT;
    } else {
        const bool isFar = targetDistanceXZ_range > (isFollowingTarget ? FAR_FROM_LEADER : FAR_AWAY);
        if (targetDistanceY > HIGH_ABOVE || isFar) activateUpwardPower = 1;
        else if (targetDistanceY <= LEVEL) reachTargetHeight = true;
        else activateUpwardPower = (targetDistanceY - LEVEL) / HIGH_ABOVE;
        if (below < NEAR_CEILING) activateUpwardPower *= below / NEAR_CEILING * (1 - LEAST_POWER) + LEAST_POWER;
        if (isKeyMoving) activateUpwardPower *= keyForceY;
        else if (isCharacterInsideCockpit() || movementPower > 0.1f) activateUpwardPower *= movementPower;
    }
    return activateUpwardPower > 0 ? activateUpwardPower * MOVEMENT_Y_SCALE_FORCE : GetLiftFor(0);
}

void PilotControlBase::DampClimb() {
    constexpr float FASTEST_FALL = -20;  // metres per second
    const float speed = rigid().velocity.y;
    const float r = reduceXZSpeed;
    const bool isClimbing = activateUpwardPower > 0, isTakingOff = activateUpwardPower > 0.5f && speed > 0 && speed < 2;
    if (isClimbing && speed > MAX_VELOCITY_Y) ReduceAndLimitFlyUpVelocity(r, FLY_MOVEMENT_REDUCTION_Y, MAX_VELOCITY_Y, r);
    else if (isClimbing && !isTakingOff) ReduceWholeObjectMoveVelocity(r, FLY_MOVEMENT_REDUCTION_Y, r);
    else if (speed < FASTEST_FALL) ReduceAndLimitFalldownVelocity(r, 0.9f, FASTEST_FALL, r);
    else ReduceWholeObjectMoveVelocity(r, activateUpwardPower == 0 && speed > 0 && !vehicle->hasGrip() ? 0.7f : 1, r);
}

// Returns the throttle that brings the machine to a vertical speed, as far as its parts are strong enough.
float PilotControlBase::GetLiftFor(float p_verticalSpeed) const {
    constexpr float HASTE = 5;  // per second
    const float most = engineFilter().GetUpwardForce();
    const float acceleration = -Physics::gravity.y + (p_verticalSpeed - rigid().velocity.y) * HASTE;
    return most > 0 ? std::clamp(groupBody()->mass * acceleration / most, 0.f, 1.f) : 0;
}

// A boat rocks freely until it heels over, and lies on a beach as it will.
bool PilotControlBase::isCapsizing() const {
    constexpr float HEELING = 0.98f;          // the cosine of 11 degrees
    constexpr float ABOVE = 1, BELOW = 0.4f;  // metres from the machine's origin
    constexpr LayerMask GROUND{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_TERRAIN, LayerHelper::LAYER_BUILDING};
    return (vehicle->GetRotation() * Vector3::UP).y < HEELING && vehicle->isFloating() &&
           !Physics::CastRay({vehicle->GetPosition() + Vector3::UP * ABOVE, -Vector3::UP}, ABOVE + BELOW, GROUND, Triggers::IGNORE);
}

// Without a driver, the machine levels out, sinks slowly and lands by itself.
void PilotControlBase::ProcessNoActiveMovement() {
    constexpr float SINKING = -2, LEVELLING = 0.04f;
    if (vehicle->syncTransform && vehicle->syncTransform->isSender) vehicle->syncTransform->SetNoTarget();
    ReduceAngularVelocity(ANGULAR_NO_CONTROL_REDUCTION, true);
    if (isCapsizing()) LevelOut(LEVELLING);
    if (!engineFilter().totals.isHasUpwardForceComponent || !engineFilter().isHasSupplyPower())
        return ReduceWholeObjectMoveVelocity(MOVEMENT_REDUCTION_XZ, 1, MOVEMENT_REDUCTION_XZ);
    ReduceWholeObjectMoveVelocity(MOVEMENT_REDUCTION_XZ, FLY_MOVEMENT_REDUCTION_Y, MOVEMENT_REDUCTION_XZ);
    ReduceAndLimitFalldownVelocity(1, 1, SINKING, 1);  // a rider who gets out in the air stands on it, and may be heavier than it can lift
    const float power = GetLiftFor(SINKING);
    const bool isInAir = !vehicle->vehiclePlatformChecker.CheckForLand() && !vehicle->isFloating();
    if (isInAir) LevelOut(LEVELLING);
    if (power > 0 || isInAir) engineFilter().ActivateUpwardComponents(power, vehicle->object().ToWorld(localCenterOfMass), false);
}

// ---- Balance

void PilotControlBase::ProcessBalance() {
    constexpr float TOPPLED = 0.5f, LEVEL = 0.995f, GETTING_UP = 0.1f;
    const bool isLifted = engineFilter().totals.isHasUpwardForceComponent, isTravelling = movementPower > 0.1f;
    isGettingUp = controlBlock()->object().up().y < (isGettingUp && !isTravelling ? LEVEL : TOPPLED);
    if (isGettingUp) LevelOut(GETTING_UP);
    const bool isStanding = !isTravelling && !reachTargetHeight && vehicle->vehiclePlatformChecker.CheckForLand();
    if (!isLifted || isStanding) return ReduceAngularVelocity(ANGULAR_LAND_REDUCTION, true);

    const Vector3 angles = (turn * vehicle->GetRotation()).euler();
    const float pitch = AngleBetween(0, angles.x), roll = AngleBetween(0, angles.z);
    if (isSteeredByCamera()) {  // the machine banks into curves
        const float wanted = std::abs(targetAngle) < 10 ? roll * 0.8f : targetAngle * -2;
        StepTo(Quaternion::FromEuler({std::clamp(pitch, -15.f, 5.f), angles.y, std::clamp(wanted, -25.f, 25.f)}), 0.15f);
    } else if (pitch > 10 || pitch < -25) {
        StepTo(Quaternion::FromEuler({std::clamp(pitch, -25.f, 10.f), angles.y, angles.z}), 1);
    }
    ReduceAngularVelocity(ANGULAR_FLY_REDUCTION, true);
}

void PilotControlBase::StepRotateToDirection(const Vector3& p_lookPosition, bool p_isBehind, float p_turnSpeed, bool p_ignoreY) {
    const SceneObject& block = controlBlock()->object();
    Vector3 offset = p_lookPosition - block.position();
    if (p_ignoreY) offset.y = 0;
    if (p_isBehind) offset = -offset;
    if (offset == Vector3()) return;
    const Quaternion change = Slerp(block.rotation(), Quaternion::Looking(offset), Clock::delta() * p_turnSpeed) * block.rotation().inverse();
    turn = change * turn;
}

void PilotControlBase::StepRotateUpwardToDirection(const Vector3& p_lookPosition, float p_turnSpeed) {
    const SceneObject& block = controlBlock()->object();
    const Vector3 offset = p_lookPosition - block.position();
    const Vector3 up{offset.x, std::max(offset.y, offset.flat().length()), offset.z};
    turn = Slerp({}, Quaternion::Between(block.up(), up), Clock::delta() * p_turnSpeed) * turn;
}

// Adds a part of the remaining turn towards a rotation of the machine's body.
void PilotControlBase::StepTo(const Quaternion& p_wanted, float p_part) {
    const Quaternion now = turn * vehicle->GetRotation();
    turn = Lerp(now, p_wanted, p_part) * vehicle->GetRotation().inverse();
}

void PilotControlBase::LevelOut(float p_part) { StepTo(Quaternion::FromEuler({0, vehicle->GetRotation().euler().y, 0}), p_part); }

// Turns through the angular velocity instead of the transform, so that joints, collisions and passengers follow.
void PilotControlBase::Turn() {
    if (turn == Quaternion() || vehicle->isRemoteVehicle) return;
    if (isSetUpControlBlockLockRotation) return vehicle->SetRotation(turn * vehicle->GetRotation());
    const float sign = turn.w < 0 ? -1.f : 1.f;
    const Vector3 axis{turn.x * sign, turn.y * sign, turn.z * sign};
    const float angle = 2 * std::atan2(axis.length(), turn.w * sign);
    rigid().angularVelocity = axis.normalized() * (angle / Clock::PHYSICS_STEP);
}

// ---- Velocities

void PilotControlBase::SetUpControlBlockMaxSpeed() {
    if (controlBlock() && controlBlock()->rigid) controlBlock()->rigid->maxDepenetrationSpeed = MAX_VELOCITY_XZ;
}

void PilotControlBase::ReduceAngularVelocity(float p_reduction, bool p_turnOffY) {
    rigid().angularVelocity = Scale(rigid().angularVelocity, {p_reduction, p_turnOffY ? 0 : p_reduction, p_reduction});
}

void PilotControlBase::ReduceWholeObjectMoveVelocity(float p_x, float p_y, float p_z) {
    if (const Ref<RigidBody> body = groupBody()) body->velocity = Lerp(body->velocity, Scale(body->velocity, {p_x, p_y, p_z}), 0.5f);
}

void PilotControlBase::ReduceAndLimitFlyUpVelocity(float p_x, float p_y, float p_limitY, float p_z) {
    const Ref<RigidBody> body = groupBody();
    if (!body) return;
    body->velocity = Scale(body->velocity, {p_x, p_y, p_z});
    body->velocity.y = std::min(p_limitY, body->velocity.y);
}

void PilotControlBase::ReduceAndLimitFalldownVelocity(float p_x, float p_y, float p_limitY, float p_z) {
    const Ref<RigidBody> body = groupBody();
    if (!body) return;
    body->velocity = Scale(body->velocity, {p_x, p_y, p_z});
    body->velocity.y = std::max(p_limitY, body->velocity.y);
}

}  // namespace game
