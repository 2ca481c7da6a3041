#include "game/net/sync/SFSSyncTransformProcess.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/sync/SFSSyncTransform.h"

namespace game {

REGISTER(SFSSyncTransformProcess)

void SetPositionOf(SceneObject& p_object, bool p_isLocal, Vector3 p_position) {
    if (p_isLocal) p_object.SetLocalPosition(p_position);
    else p_object.SetPosition(p_position);
}

void SetRotationOf(SceneObject& p_object, bool p_isLocal, Quaternion p_rotation) {
    if (p_isLocal) p_object.SetLocalRotation(p_rotation);
    else p_object.SetRotation(p_rotation);
}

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
    maxDistance = p_speed < 2.5f ? 5 : p_speed * 2;
}

void SFSSyncTransformProcess::FinishReceiving(float p_time) {
    isFirstSync = false;
    lastSyncTime = p_time;
}

float SFSSyncTransformProcess::FindPrediction(Vector3) const {
    constexpr float EASING = 0.045f;  // seconds in which the interpolation reaches the received position
    return sync && maxPrediction > 0 ? std::min(sync->latency() + EASING, maxPrediction) : 0;
}

// Estimates where the object is by now, from its velocity between the last two records. If that is impossibly high, the object was teleported.
Vector3 SFSSyncTransformProcess::Predict(Vector3 p_position, float p_time) {
    constexpr float FASTEST = 200;  // metres per second
    const Vector3 velocity = lastSyncTime > 0 ? (p_position - received) / (p_time - lastSyncTime) : Vector3();
    received = p_position;
    return velocity.length() < FASTEST ? p_position + velocity * FindPrediction(p_position) : p_position;
}

void SFSSyncTransformProcess::ReceivedSyncPosition(Vector3 p_position, float p_time) {
    if (p_time <= lastSyncTime) return;
    p_position = Predict(p_position, p_time);
    isChangePos = syncMode != SFSSyncMode::NONE && !isFirstSync;
    if (!isChangePos) SetPositionOf(object(), isLocalPosition, p_position);
    else if (lastSyncTime > 0 && isAutoCalculateSpeed) EstimateSpeed(Distance(p_position, lastPos) / (p_time - lastSyncTime));
    lastPos = p_position;
}

void SFSSyncTransformProcess::EstimateSpeed(float p_observed) {
    speed = p_observed > speed ? (speed + 2 * p_observed) / 3 : (1.5f * speed + p_observed) / 2.5f;
    if (maxSpeed > 0) speed = speed > 1.2f * maxSpeed ? 1.2f * maxSpeed : 0.3f * maxSpeed + 0.7f * speed;
}

void SFSSyncTransformProcess::ReceivedSyncRotation(Quaternion p_rotation, float p_time) {
    if (p_time <= lastSyncTime) return;
    lastRot = p_rotation;
    isChangeRot = syncMode != SFSSyncMode::NONE && !isFirstSync;
    if (!isChangeRot) return SetRotationOf(object(), isLocalRotation, lastRot);
    timerLastRot = Clock::realTime();
    isRotationSmallChange = Angle(RotationOf(object(), isLocalRotation), lastRot) < 2;
}

void SFSSyncTransformProcess::ReceivedSyncScale(Vector3 p_scale, float p_time) {
    if (p_time > lastSyncTime) object().SetLocalScale(p_scale);
}

void SFSSyncTransformProcess::ReceivedSyncTarget(bool p_hasTarget, Vector3 p_target, float p_time) {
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
    if (isChangePos) return ProcessPosition();
    speed *= 0.93f;
    moveSpeed *= 0.93f;
    if (rigid) rigid->velocity *= 0.8f;
}

void SFSSyncTransformProcess::ProcessPosition() {
    const Vector3 position = PositionOf(object(), isLocalPosition);
    const float distance = Distance(position, lastPos);
    if (distance < 0.005f) {
        SetPositionOf(object(), isLocalPosition, lastPos);
        isChangePos = false;
        speedAdjustment = 1;
        if (rigid) rigid->velocity *= 0.5f;
        return;
    }
    speedAdjustment = distance > maxDistance ? speedAdjustment * 1.04f : std::max(1.0f, speedAdjustment * 0.95f);
    const Vector3 next = NextPosition(position);
    if (rigid) rigid->MoveTo(next);
    else SetPositionOf(object(), isLocalPosition, next);
}

Vector3 SFSSyncTransformProcess::NextPosition(Vector3 p_position) {
    const float step = Clock::PHYSICS_STEP;
    if (isAutoCalculateSpeed) return MoveTowards(p_position, lastPos, speed * speedAdjustment * step);
    if (maxSpeed <= 0) return Lerp(p_position, lastPos, 0.15f * speedAdjustment);
    if (isUseDampPosition) return SmoothDamp(p_position, lastPos, moveSpeed, 0.5f, maxSpeed * speedAdjustment, step);
    speed = std::min(maxSpeed, speed + maxSpeed * step * 4);
    return MoveTowards(p_position, lastPos, speed * speedAdjustment * step);
}

void SFSSyncTransformProcess::ProcessRotation() {
    if (isRotationSmallChange && Clock::realTime() - timerLastRot <= 0.5f) return;
    const Quaternion rotation = RotationOf(object(), isLocalRotation);
    isChangeRot = !isRotationSmallChange && Angle(rotation, lastRot) >= 2;
    isRotationSmallChange = false;
    const Quaternion next = isChangeRot ? Lerp(rotation, lastRot, 0.25f) : lastRot;
    if (rigid) rigid->TurnTo(next);
    else SetRotationOf(object(), isLocalRotation, next);
}

}  // namespace game
