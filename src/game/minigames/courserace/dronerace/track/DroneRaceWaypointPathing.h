#pragma once

#include "game/minigames/courserace/dronerace/track/WaypointCircuit.h"

namespace game::dronerace {

// Keeps a target running ahead of its object along a circuit, for the object to make for.
class DroneRaceWaypointPathing : public Component {
    EXPOSE(DroneRaceWaypointPathing, Component, circuit, lookAheadForTargetOffset, lookAheadForTargetFactor, lookAheadForSpeedOffset,
           lookAheadForSpeedFactor, progressStyle, pointToPointThreshold, target)
public:
    enum class ProgressStyle { SmoothAlongRoute, PointToPoint };

    Ref<WaypointCircuit> circuit;  // by default the first one in the scene
    // Metres ahead at which the target is, and at which the route gives its heading; and as many more for each metre a second.
    float lookAheadForTargetOffset = 10, lookAheadForTargetFactor = 0.2f;
    float lookAheadForSpeedOffset = 0, lookAheadForSpeedFactor = 0;
    ProgressStyle progressStyle = ProgressStyle::SmoothAlongRoute;  // or straight to one waypoint after the other
    float pointToPointThreshold = 4;                                // metres, at which the next waypoint becomes the target
    Ref<SceneObject> target;                                        // one is made if there is none

    float progressDistance = 0;  // metres along the route
    int progressNum = 0;         // the waypoint that is the target
    float speed = 0;             // of the object, smoothed, in metres a second
    Vector3 lastPosition;        // from which the speed is measured: move it along with an object that leaps

    virtual void Reset();

    void OnCreate() override;
    void OnFrame() override { Follow(); }

protected:
    void Follow();
    float targetEasing = 0.32f;  // the part of its way that the target goes at each step

private:
    void FollowRoute();
    void FollowPoints();
    void TargetWaypoint();
    void AdvanceProgress(float p_part);
};

// That of a rocket: exact, and only while it has not locked on to anybody.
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

// That of things which fly along the track for show. It moves with the physics.
class DroneRaceWaypointPathingAI : public DroneRaceWaypointPathing {
    EXPOSE(DroneRaceWaypointPathingAI, DroneRaceWaypointPathing)
public:
    DroneRaceWaypointPathingAI();
    void OnFrame() override {}
    void OnPhysicsStep() override { Follow(); }
};

// Flies after the target of the path follower on its object.
class RouteFlyer : public Component {
    EXPOSE(RouteFlyer, Component, speed)
public:
    float speed = 12;  // metres a second

    void OnFrame() override;
};

// How far its object has come along a circuit.
class DroneRaceProgressTracker : public Component {
    EXPOSE(DroneRaceProgressTracker, Component, circuit)
public:
    Ref<WaypointCircuit> circuit;  // by default the first one in the scene
    float progressDistance = 0;

    void OnStart() override;
    void OnFrame() override { progressDistance = circuit->FollowProgress(progressDistance, object().position()); }
};

}  // namespace game::dronerace
