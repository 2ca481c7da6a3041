#pragma once

#include <optional>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {

// A path-following agent on the navigation mesh. A dynamic body is steered by its velocity; anything else is placed on the ground. If others move
// the object, the agent goes on from there.
class NavigationAgent : public Component {
    EXPOSE(NavigationAgent, Component, destination, maxSpeed, acceleration, turnSpeed, endDistance, canMove, updatesRotation, radius, height)
public:
    std::optional<Vector3> destination;  // none: the agent stops
    float maxSpeed = 3;                  // metres per second
    float acceleration = 20;             // metres per second, squared
    float turnSpeed = 360;               // degrees per second
    float endDistance = 0.2f;            // the distance from the end of the path at which the agent stops
    bool canMove = true;
    bool updatesRotation = true;         // turns to where the agent walks
    float radius = 0.4f, height = 1.8f;  // of the space that the agent keeps free of other agents

    void SearchPath();  // searches now. The agent does so twice a second, and whenever the destination has moved far.

    Signal<> EventBeforeSearch;   // the last moment to change the destination
    Signal<> EventTargetReached;  // at the end of a path, once

    bool hasReachedDestination() const;
    bool hasReachedEndOfPath() const;  // the end may be as near to the destination as the agent can get
    bool isPathPending() const { return destination && path.empty(); }
    float remainingDistance() const;  // along the path
    Vector3 desiredVelocity() const;  // along the path, whether or not it may move
    const Vector3& velocity() const { return speed; }

    void OnEnable() override;
    void OnDisable() override;
    void OnPhysicsStep() override;
    void OnFrame() override;

private:
    void Follow();
    void PassCorners();
    void Move();
    void Turn();
    Vector3 SeparationFromOthers() const;
    float GroundAt(const Vector3& p_point) const;

    Vector3 searched;  // the destination of the last search
    double nextSearch = 0;
    bool wasAtEnd = false;
    std::vector<Vector3> path;  // the corners that lie ahead
    Vector3 speed;
};

}  // namespace engine
