#pragma once

#include "engine/object/SceneObject.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWPathData.h"

namespace game::arcade::splineshooter {

enum class ZWPathTravellerEndpointBehaviors { STOP, REVERSE, RETURN_TO_OPPOSITE };

// Moves its object along a path in the plane of x and y, from its present position, with its y axis in the direction of the movement.
class ZWPathTraveller : public Component {
    EXPOSE(ZWPathTraveller, Component, StartPath, MoveSpeed, AutoStart, EndpointBehavior)
public:
    Shared<ZWPathData> StartPath;
    float MoveSpeed = 1;  // units a second
    bool AutoStart = false;
    ZWPathTravellerEndpointBehaviors EndpointBehavior = ZWPathTravellerEndpointBehaviors::RETURN_TO_OPPOSITE;
    Callback<void(ZWPathTraveller&)> endpointCallback;  // called at either end

    bool IsMoving() const { return isMoving; }
    const std::vector<Vector3>& CurrentPath() const { return currentPath; }
    void SetCurrentPath(std::vector<Vector3> p_points) { currentPath = std::move(p_points); }  // used unchanged until the next start

    void Play(const Shared<ZWPathData>& p_path = nullptr);                     // by default plays the last path again, which mirrors it once more
    void CacheStartPosition() { initialStartPosition = object().position(); }  // the start of the path; each start calls this
    void SetPath(const ZWPathData& p_path);
    void SetPathMirror(bool p_x, bool p_y);  // takes effect with the next start
    void Stop() { isMoving = false; }
    void Resume() { isMoving = !currentPath.empty(); }  // continues as if it had not stopped, so it may jump ahead
    void ResetToStartPoint() { currentStepInPath = 0; }

    void OnStart() override;
    void OnFrame() override;

private:
    void updateCurrentPath();
    void moveToNextStep();
    int lastIndex() const { return static_cast<int>(currentPath.size()) - 1; }

    std::vector<Vector3> currentPath;  // in world space
    Vector3 initialStartPosition;
    int currentStepInPath = 0;    // the index of the point at which the present leg ends
    int currentPathIndexAdd = 1;  // -1 on the way back
    bool isMoving = false, mirrorX = false, mirrorY = false;

    // The state of the present leg.
    double startTime = 0;
    float distanceToNextStep = 0, rotationFrac = 0;
    Vector3 currentStep, destinationStep;
    Quaternion startRotation, destRotation;
};

Quaternion FacingAlong(const Vector3& p_direction);  // the rotation about z that turns the y axis in that direction

}  // namespace game::arcade::splineshooter
