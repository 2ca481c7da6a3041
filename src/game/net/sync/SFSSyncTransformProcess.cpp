/*
 * Moves a received object towards its latest record in place of the sync component. That component
 * calls Init, passes on each part with the time of its record and ends with FinishReceiving; parts
 * that are not later than the last finished record are ignored. Positions are approached in
 * physics steps, rotations in frames, and both go on until their change flag is cleared. The first
 * record, and every one in mode NONE, is applied at once.
 */
#include "game/net/sync/SFSSyncTransformProcess.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/sync/SFSSyncTransform.h"

namespace game {

REGISTER(SFSSyncTransformProcess)

static constexpr float SMALL_TURN = 2;  // degrees

void SetPositionOf(SceneObject& p_object, bool p_isLocal, Vector3 p_position) {
    if (p_isLocal) p_object.SetLocalPosition(p_position);
    else p_object.SetPosition(p_position);
}

void SetRotationOf(SceneObject& p_object, bool p_isLocal, Quaternion p_rotation) {
    if (p_isLocal) p_object.SetLocalRotation(p_rotation);
    else p_object.SetRotation(p_rotation);
}

// The settings are copied, so a later change to them in the sync component has no effect here
// until Init runs again.
void SFSSyncTransformProcess::Init(SFSSyncTransform& p_sync) {
    sync = &p_sync;
    syncMode = p_sync.syncMode;
    isLocalPosition = p_sync.isLocalPosition;
    isLocalRotation = p_sync.isLocalRotation;
}

void SFSSyncTransformProcess::CallDestroy() { sync = nullptr; }

void SFSSyncTransformProcess::ResetSyncTime() {
    lastSyncTime = -1;
    timerLastRot = 0;
}

void SFSSyncTransformProcess::SetFirstSync() {
    isFirstSync = true;
    lastSyncTime = -1;
}

void SFSSyncTransformProcess::SetMoveSpeed(float p_speed) {
    maxSpeed = p_speed;
    // The object hurries when it is more than two seconds of travel behind, but never below 5: a
    // speed of 2 gives 5, a speed of 10 gives 20.
    maxDistance = std::max(5.f, p_speed * 2);
}

void SFSSyncTransformProcess::FinishReceiving(double p_time) {
    isFirstSync = false;
    lastSyncTime = p_time;
}

void SFSSyncTransformProcess::ReceivedSyncPosition(Vector3 p_position, double p_time) {
    if (p_time <= lastSyncTime) return;
    isChangePos = syncMode != SFSSyncMode::NONE && !isFirstSync;
    if (!isChangePos) SetPositionOf(object(), isLocalPosition, p_position);
    else if (lastSyncTime > 0 && isAutoCalculateSpeed) EstimateSpeed(Distance(p_position, lastPos) / (p_time - lastSyncTime));
    lastPos = p_position;
}

// Averages the observed speeds. A faster one counts more than a slower one, so that the object does not fall behind.
void SFSSyncTransformProcess::EstimateSpeed(float p_observed) {
    constexpr float MAX_FACTOR = 1.2f;  // of maxSpeed
    // From a speed of 4, an observed 10 gives (4 + 20) / 3 = 8, while an observed 1 gives (6 + 1)
    // / 2.5 = 2.8.
    speed = p_observed > speed ? (speed + 2 * p_observed) / 3 : (1.5f * speed + p_observed) / 2.5f;
    // With a maxSpeed of 10, a speed of 15 is cut to 12, and one of 8 is drawn towards the
    // maximum: 3 + 5.6 = 8.6.
    if (maxSpeed > 0) speed = speed > MAX_FACTOR * maxSpeed ? MAX_FACTOR * maxSpeed : 0.3f * maxSpeed + 0.7f * speed;
}

void SFSSyncTransformProcess::ReceivedSyncRotation(Quaternion p_rotation, double p_time) {
    if (p_time <= lastSyncTime) return;
    lastRot = p_rotation;
    isChangeRot = syncMode != SFSSyncMode::NONE && !isFirstSync;
    if (!isChangeRot) return SetRotationOf(object(), isLocalRotation, lastRot);
    // Each newer rotation restarts the wait for small turns in ProcessRotation.
    timerLastRot = Clock::realTime();
    isRotationSmallChange = Angle(RotationOf(object(), isLocalRotation), lastRot) < SMALL_TURN;
}

void SFSSyncTransformProcess::ReceivedSyncScale(Vector3 p_scale, double p_time) {
    if (p_time > lastSyncTime) object().SetLocalScale(p_scale);
}

void SFSSyncTransformProcess::ReceivedSyncTarget(bool p_hasTarget, Vector3 p_target, double p_time) {
    if (p_time <= lastSyncTime) return;
    isChangeTarget = true;
    isHasTarget = p_hasTarget;
    lastTarget = p_target;
    ProcessTarget();
}

void SFSSyncTransformProcess::OnFrame() {
    if (isChangeRot) ProcessRotation();
    if (isChangeTarget) ProcessTarget();
}

void SFSSyncTransformProcess::OnPhysicsStep() {
    constexpr float SLOWDOWN = 0.93f, BODY_SLOWDOWN = 0.8f;  // factors for each step without a new position
    if (isChangePos) return ProcessPosition();
    // The speeds fade instead of dropping to 0, so a record that comes soon finds the object still
    // in motion; after 10 steps about 48 percent is left.
    speed *= SLOWDOWN;
    moveSpeed *= SLOWDOWN;
    if (rigid) rigid->velocity *= BODY_SLOWDOWN;
}

void SFSSyncTransformProcess::ProcessPosition() {
    constexpr float ARRIVED = 0.005f;                     // metres
    constexpr float CATCH_UP = 1.04f, CALM_DOWN = 0.95f;  // factors of speedAdjustment for each step
    const Vector3 position = PositionOf(object(), isLocalPosition);
    const float distance = Distance(position, lastPos);
    if (distance < ARRIVED) {
        SetPositionOf(object(), isLocalPosition, lastPos);
        isChangePos = false;
        speedAdjustment = 1;
        if (rigid) rigid->velocity *= 0.5f;
        return;
    }
    // The factor grows by 4 percent in each step while the object is too far behind, to about 1.48
    // after 10 steps, and then sinks back to 1 but not below.
    speedAdjustment = distance > maxDistance ? speedAdjustment * CATCH_UP : std::max(1.0f, speedAdjustment * CALM_DOWN);
    const Vector3 next = NextPosition(position);
    if (rigid) rigid->MoveTo(next);
    else SetPositionOf(object(), isLocalPosition, next);
}

// The first case that applies decides: the observed speed, a fixed part of the distance if there
// is no maximum speed, damping, or else a speed that rises from 0 to the maximum within a quarter
// of a second.
Vector3 SFSSyncTransformProcess::NextPosition(Vector3 p_position) {
    constexpr float PART = 0.15f;  // of the remaining distance, without a speed limit
    constexpr float DAMPING_SECONDS = 0.5f;
    constexpr float SECONDS_TO_MAX_SPEED = 0.25f;
    const float step = Clock::PHYSICS_STEP;
    if (isAutoCalculateSpeed) return MoveTowards(p_position, lastPos, speed * speedAdjustment * step);
    if (maxSpeed <= 0) return Lerp(p_position, lastPos, PART * speedAdjustment);
    if (isUseDampPosition) return SmoothDamp(p_position, lastPos, moveSpeed, DAMPING_SECONDS, maxSpeed * speedAdjustment, step);
    speed = std::min(maxSpeed, speed + maxSpeed * step / SECONDS_TO_MAX_SPEED);
    return MoveTowards(p_position, lastPos, speed * speedAdjustment * step);
}

// Small turns wait until no more follow, so that a standing object does not tremble.
void SFSSyncTransformProcess::ProcessRotation() {
    constexpr float SECONDS_TO_SETTLE = 0.5f, PART = 0.25f;  // the part of the remaining turn in each frame
    if (isRotationSmallChange && Clock::realTime() - timerLastRot <= SECONDS_TO_SETTLE) return;
    const Quaternion rotation = RotationOf(object(), isLocalRotation);
    // A small turn that has waited is finished in one go. A larger one is eased until less than 2
    // degrees remain, and then set exactly.
    isChangeRot = !isRotationSmallChange && Angle(rotation, lastRot) >= SMALL_TURN;
    isRotationSmallChange = false;
    const Quaternion next = isChangeRot ? Lerp(rotation, lastRot, PART) : lastRot;
    if (rigid) rigid->TurnTo(next);
    else SetRotationOf(object(), isLocalRotation, next);
}

}  // namespace game
