/*
 * Moves an object along the points of a path at MoveSpeed while turning it to face its direction.
 * Play places the path at the object's start position and begins the first leg; OnFrame
 * interpolates along the current leg and calls moveToNextStep when it is complete. That method
 * picks the next point, or applies EndpointBehavior beyond either end.
 */
#include "game/minigames/arcade/splineshooter/zwlib/ZWPathTraveller.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::arcade::splineshooter {

REGISTER(ZWPathTraveller)

Quaternion FacingAlong(const Vector3& p_direction) {
    // The angle is measured from the up direction: (0, 1) gives 0 degrees and (1, 0) gives -90.
    return Quaternion::About(Vector3::FORWARD, std::atan2(p_direction.y, p_direction.x) * DEGREES - 90);
}

void ZWPathTraveller::OnStart() {
    if (AutoStart && StartPath) Play(StartPath);
}

void ZWPathTraveller::Play(const Shared<ZWPathData>& p_path) {
    // Must come first, because updateCurrentPath places the points relative to this position.
    CacheStartPosition();
    if (p_path) SetPath(*p_path);
    else if (!currentPath.empty()) updateCurrentPath();
    else if (StartPath) SetPath(*StartPath);
    if (currentPath.empty()) return DbLog::LogError("ZWPathTraveller has no path to follow!");
    currentStepInPath = 0;
    isMoving = true;
    moveToNextStep();
}

void ZWPathTraveller::SetPath(const ZWPathData& p_path) {
    currentPath = p_path.GetAllPathPoints();
    currentStepInPath = 0;
    updateCurrentPath();
}

void ZWPathTraveller::SetPathMirror(bool p_x, bool p_y) {
    mirrorX = p_x;
    mirrorY = p_y;
}

// Moves the path so that its first point is at the start position, and mirrors it.
void ZWPathTraveller::updateCurrentPath() {
    if (currentPath.empty()) return;
    // A copy is needed, since the loop overwrites the first point.
    const Vector3 from = currentPath.front(), to = initialStartPosition;
    for (Vector3& point : currentPath) {
        const Vector3 offset = point - from;
        point = {to.x + (mirrorX ? -offset.x : offset.x), to.y + (mirrorY ? -offset.y : offset.y), point.z};
    }
}

void ZWPathTraveller::moveToNextStep() {
    int next = currentStepInPath + currentPathIndexAdd;
    startTime = Clock::time();
    const bool isAtEnd = next < 0 || next > lastIndex();
    if (isAtEnd) {
        switch (EndpointBehavior) {
            // Movement stops before the callback, so a callback that calls Play is not undone.
            case ZWPathTravellerEndpointBehaviors::STOP: isMoving = false; return endpointCallback(*this);
            case ZWPathTravellerEndpointBehaviors::REVERSE:
                currentPathIndexAdd = -currentPathIndexAdd;
                // The clamp keeps a path of one point in range.
                next = std::clamp(currentStepInPath + currentPathIndexAdd, 0, lastIndex());
                break;
            // The object travels back to the opposite end rather than jumping there.
            case ZWPathTravellerEndpointBehaviors::RETURN_TO_OPPOSITE: next = next < 0 ? lastIndex() : 0; break;
        }
    }
    currentStep = currentPath[static_cast<std::size_t>(currentStepInPath)];
    destinationStep = currentPath[static_cast<std::size_t>(next)];
    distanceToNextStep = Distance(currentStep, destinationStep);
    // A leg without length has no direction, so the last rotation is kept.
    if (distanceToNextStep > 0) destRotation = FacingAlong(destinationStep - currentStep);
    if (currentStepInPath == 0) object().SetLocalRotation(destRotation);
    startRotation = object().localRotation();
    rotationFrac = 0;
    // From here on the index names the point being approached.
    currentStepInPath = next;
    if (isAtEnd) endpointCallback(*this);
}

void ZWPathTraveller::OnFrame() {
    constexpr float TURNS_PER_SECOND = 10;
    if (!isMoving) return;
    // Covering 2 units at speed 4 takes half a second; a leg without length completes at once.
    const float part = distanceToNextStep > 0 ? (Clock::time() - startTime) * MoveSpeed / distanceToNextStep : 1;
    rotationFrac += Clock::delta() * TURNS_PER_SECOND;
    object().SetPlace(Lerp(currentStep, destinationStep, part), Lerp(startRotation, destRotation, rotationFrac));
    if (part >= 1) moveToNextStep();
}

}  // namespace game::arcade::splineshooter
