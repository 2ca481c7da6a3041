#include "game/net/sync/SFSSyncVehicleProcess.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"

namespace game {

REGISTER(SFSSyncVehicleProcess)

static constexpr float FAST = 5;  // metres per second; what is that fast does not stop from one record to the next

void SFSSyncVehicleProcess::ReceivedSyncPosition(Vector3 p_position, double p_time) {
    constexpr float TELEPORT = 60;                     // metres per second; nothing changes its velocity by more from one record to the next
    constexpr float LONGEST_STEP = 0.1f;               // seconds; whatever moves for longer sends more records on the way
    constexpr float EXTRAPOLATION = 0.12f;             // seconds
    constexpr float JITTER = 0.8f, MAX_JITTER = 0.1f;  // the part of a record's delay or earliness that remains at the next one, and seconds
    constexpr float PING_CHANGE = 0.1f;                // the part of a new latency that counts at once, or every ping would show as a jerk
    constexpr float CRASH = 40;                        // metres per second squared; nothing brakes harder than that
    if (p_time <= lastSyncTime) return;
    const float interval = p_time - lastSyncTime, moved = TravelTime(interval) > 0 ? interval : std::min(interval, LONGEST_STEP);
    const Vector3 step = lastSyncTime > 0 ? p_position - lastPos : Vector3();
    isChangePos = syncMode != SFSSyncMode::NONE && !isFirstSync && Distance(step / moved, receivedVelocity) < TELEPORT;
    const float speed = step.length() / interval;
    hasCrashed = speed < FAST && (hasCrashed || receivedVelocity.length() - speed > CRASH * interval);
    receivedVelocity = step / interval;
    lastPos = p_position;
    velocity = isChangePos ? receivedVelocity : Vector3();
    latency = lastSyncTime > 0 ? Lerp(latency, sync->latency(), PING_CHANGE) : sync->latency();
    age = std::clamp((age - interval) * JITTER, -MAX_JITTER, MAX_JITTER);
    maxExtrapolation = std::max(EXTRAPOLATION, TravelTime(interval));
    if (!isChangePos) SetPositionOf(object(), isLocalPosition, lastPos);
}

void SFSSyncVehicleProcess::OnFrame() {
    SFSSyncTransformProcess::OnFrame();
    if (!rigid) Move();
}

void SFSSyncVehicleProcess::OnPhysicsStep() {
    if (rigid) Move();
}

// Keeps the velocity, and corrects the distance to the predicted position without a jerk: whatever has braked does not fly back, unless it has
// crashed.
void SFSSyncVehicleProcess::Move() {
    constexpr float CORRECTION = 12;                // the part of the distance that is corrected in a second
    constexpr float SLOW = 3, PART = 0.3f;          // metres per second, and the part of the velocity, by which the speed may differ
    constexpr float FAR = 5, ARRIVED = 0.005f;      // metres
    constexpr float BRAKING = 15, STANDING = 0.1f;  // the part of the velocity that is lost in a second without records, and metres per second
    const float seconds = Clock::delta();
    age += seconds;
    if (!isChangePos) return;
    const bool isLate = age > maxExtrapolation, isStalled = isLate && receivedVelocity.length() > FAST;  // then it waits where it is
    if (isLate) velocity = velocity.length() > STANDING ? velocity * std::exp(-BRAKING * seconds) : Vector3();
    const Vector3 position = PositionOf(object(), isLocalPosition), movement = velocity * seconds;
    const Vector3 offset = isStalled ? Vector3() : lastPos + velocity * (FindPrediction() + age) - movement - position;
    const float distance = offset.length();
    if (distance < ARRIVED && velocity == Vector3() && !isStalled) {
        isChangePos = hasCrashed = false;
        return SetPositionOf(object(), isLocalPosition, lastPos);
    }
    const float fastest = (SLOW + PART * velocity.length()) * (1 + distance * distance / (FAR * FAR)) * seconds;
    const float correction = distance * (1 - std::exp(-CORRECTION * seconds));
    const Vector3 next = position + movement + offset.normalized() * (hasCrashed ? correction : std::min(correction, fastest));
    if (rigid) rigid->MoveTo(next);
    else SetPositionOf(object(), isLocalPosition, next);
}

}  // namespace game
