#pragma once

#include "game/minigames/courserace/dronerace/track/WaypointCircuit.h"

namespace game::dronerace {

// Moves a target along a circuit, ahead of its object, which can steer for it.
class DroneRaceWaypointPathing : public Component {
    EXPOSE(DroneRaceWaypointPathing, Component, circuit, lookAheadForTargetOffset, lookAheadForTargetFactor, lookAheadForSpeedOffset,
           lookAheadForSpeedFactor, progressStyle, pointToPointThreshold, target)
public:
    enum class ProgressStyle { SmoothAlongRoute, PointToPoint };

    Ref<WaypointCircuit> circuit;  // by default the first one in the scene
    // The distances ahead of the object, in metres, of the target and of the place where the route's heading is read. The factors add metres for each
    // metre per second.
    float lookAheadForTargetOffset = 10, lookAheadForTargetFactor = 0.2f;
    float lookAheadForSpeedOffset = 0, lookAheadForSpeedFactor = 0;
    ProgressStyle progressStyle = ProgressStyle::SmoothAlongRoute;  // PointToPoint leads straight from one waypoint to the next
    float pointToPointThreshold = 4;                                // metres from the target at which the next waypoint becomes the target
    Ref<SceneObject> target;                                        // created if there is none

    float progressDistance = 0;  // metres along the route
    int progressNum = 0;         // the index of the waypoint that is the target
    float speed = 0;             // the smoothed speed of the object, in metres per second
    Vector3 lastPosition;        // the position from which the speed is measured; set it, too, when the object is teleported

    virtual void Reset();

    void OnCreate() override;
    void OnFrame() override { WaypointsPathing(); }

protected:
    void WaypointsPathing();
    float targetEasing = 0.32f;  // the part of its way that the target moves in each step

private:
    void FollowRoute();
    void FollowPoints();
    void TargetWaypoint();
    void AdvanceProgress(float p_part);
};

// The path follower of a rocket. It is exact, and only works until the rocket has locked on to a drone.
class DroneRaceWaypointPathing_Rocket : public DroneRaceWaypointPathing {
    EXPOSE(DroneRaceWaypointPathing_Rocket, DroneRaceWaypointPathing, isPathing)
public:
    DroneRaceWaypointPathing_Rocket() { targetEasing = 1; }
    bool isPathing = true;

    void StartPathing(float p_distance);
    void StopPathing() { isPathing = false; }
    void Reset() override { isPathing = false; }
    void OnFrame() override;
};

// The path follower of objects that fly along the track for decoration. It moves in the physics step.
class DroneRaceWaypointPathingAI : public DroneRaceWaypointPathing {
    EXPOSE(DroneRaceWaypointPathingAI, DroneRaceWaypointPathing)
public:
    DroneRaceWaypointPathingAI();
    void OnFrame() override {}
    void OnPhysicsStep() override { WaypointsPathing(); }
};

// Flies after the target of the path follower on its object.
class RouteFlyer : public Component {
    EXPOSE(RouteFlyer, Component, speed)
public:
    float speed = 12;  // metres a second

    void OnFrame() override;
};

// Measures how far its object has come along a circuit.
class DroneRaceProgressTracker : public Component {
    EXPOSE(DroneRaceProgressTracker, Component, circuit)
public:
    Ref<WaypointCircuit> circuit;  // by default the first one in the scene
    float progressDistance = 0;

    void OnStart() override;
    void OnFrame() override { progressDistance = circuit->FollowProgress(progressDistance, object().position()); }
};

}  // namespace game::dronerace
