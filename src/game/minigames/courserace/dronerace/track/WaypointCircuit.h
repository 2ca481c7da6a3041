#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::dronerace {

// The closed route of a race track, through its waypoints. Places on it are given by their metres along the route, which wrap after each lap.
class WaypointCircuit : public Component {
    EXPOSE(WaypointCircuit, Component, waypointList, smoothRoute)
public:
    struct RoutePoint {
        Vector3 position;
        Vector3 direction;  // a unit vector
    };

    std::vector<Ref<SceneObject>> waypointList;  // by default all objects below this one
    bool smoothRoute = true;                     // a Catmull-Rom spline; otherwise straight lines between the waypoints

    float length() const { return distances.empty() ? 0 : distances.back(); }
    RoutePoint GetRoutePoint(float p_distance) const;
    Vector3 GetRoutePosition(float p_distance) const;
    Vector3 GetRouteUp(float p_distance) const;  // follows the rotation of the waypoints, and so the banking of the road

    // Moves a progress along the route, forwards or back, by half of the distance to the given position. The result is not wrapped, so it grows by
    // the length of the circuit in every lap.
    float FollowProgress(float p_progress, const Vector3& p_position) const;

    // Finds the progress of a racer who has come far since the last one: that of the nearest place up to three quarters of a lap ahead.
    float FindProgress(float p_progress, const Vector3& p_position) const;

    void CachePositionsAndDistances();
    void OnCreate() override { CachePositionsAndDistances(); }

    static Vector3 CatmullRom(const Vector3& p_p0, const Vector3& p_p1, const Vector3& p_p2, const Vector3& p_p3, float p_t);

private:
    // The section between two neighbouring waypoints.
    struct Leg {
        std::size_t from;
        float part;
    };
    Leg FindLeg(float p_distance) const;
    const Vector3& PointAt(std::size_t p_index) const { return points[p_index % points.size()]; }

    std::vector<Vector3> points;
    std::vector<float> distances;  // along the route to each waypoint, and last back to the first one
};

// A route for objects that move along the track by themselves.
class DroneRaceWaypointCircuit : public WaypointCircuit {
    EXPOSE(DroneRaceWaypointCircuit, WaypointCircuit)
};

}  // namespace game::dronerace
