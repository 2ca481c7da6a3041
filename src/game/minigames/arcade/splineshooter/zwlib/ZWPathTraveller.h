#pragma once

#include "engine/object/SceneObject.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWPathData.h"

namespace game::arcade::splineshooter {

enum class ZWPathTravellerEndpointBehaviors { STOP, REVERSE, RETURN_TO_OPPOSITE };

// Moves its object along a path in the plane of x and y, from wherever that is, with its y axis ahead.
class ZWPathTraveller : public Component {
    EXPOSE(ZWPathTraveller, Component, StartPath, MoveSpeed, AutoStart, EndpointBehavior)
public:
    Shared<ZWPathData> StartPath;
    float MoveSpeed = 1;  // units a second
    bool AutoStart = false;
    ZWPathTravellerEndpointBehaviors EndpointBehavior = ZWPathTravellerEndpointBehaviors::RETURN_TO_OPPOSITE;
    Callback<void(ZWPathTraveller&)> endpointCallback;  // at either end

    bool IsMoving() const { return isMoving; }
    const std::vector<Vector3>& CurrentPath() const { return currentPath; }
    void SetCurrentPath(std::vector<Vector3> p_points) { currentPath = std::move(p_points); }  // as they are, until the next start

    void Play(const Shared<ZWPathData>& p_path = nullptr);                     // none: the last one again, which mirrors it once more
    void CacheStartPosition() { initialStartPosition = object().position(); }  // where a path begins; each start does so
    void SetPath(const ZWPathData& p_path);
    void SetPathMirror(bool p_x, bool p_y);  // from the next start on
    void Stop() { isMoving = false; }
    void Resume() { isMoving = !currentPath.empty(); }  // farther along the leg, as if it had not stopped
    void ResetToStartPoint() { currentStepInPath = 0; }

    void OnStart() override;
    void OnFrame() override;

private:
    void updateCurrentPath();
    void moveToNextStep();
    int lastIndex() const { return static_cast<int>(currentPath.size()) - 1; }

    std::vector<Vector3> currentPath;  // in the world
    Vector3 initialStartPosition;
    int currentStepInPath = 0;    // where the present leg ends
    int currentPathIndexAdd = 1;  // -1 on the way back
    bool isMoving = false, mirrorX = false, mirrorY = false;

    // The present leg.
    float startTime = 0, distanceToNextStep = 0, rotationFrac = 0;
    Vector3 currentStep, destinationStep;
    Quaternion startRotation, destRotation;
};

Quaternion FacingAlong(const Vector3& p_direction);  // the rotation about z that turns the y axis there

}  // namespace game::arcade::splineshooter
