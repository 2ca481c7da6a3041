#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::dronerace {

// The closed route of a race track, through its waypoints. Places on it go by their distance along it, in metres, which wraps after each lap.
class WaypointCircuit : public Component {
    EXPOSE(WaypointCircuit, Component, waypointList, smoothRoute)
public:
    struct RoutePoint {
        Vector3 position;
        Vector3 direction;  // of length 1
    };

    std::vector<Ref<SceneObject>> waypointList;  // by default all objects below its own
    bool smoothRoute = true;                     // a Catmull-Rom spline; otherwise straight from one to the next

    float length() const { return distances.empty() ? 0 : distances.back(); }
    RoutePoint GetRoutePoint(float p_distance) const;
    Vector3 GetRoutePosition(float p_distance) const;
    Vector3 GetRouteUp(float p_distance) const;  // as the waypoints are turned: how far the road is banked

    // A step of a progress that follows somebody along the route, forwards and back: half of the way to where they are. It is not wrapped, so it
    // grows by the length of the circuit in every lap.
    float FollowProgress(float p_progress, const Vector3& p_position) const;

    void CachePositionsAndDistances();
    void OnCreate() override { CachePositionsAndDistances(); }

    static Vector3 CatmullRom(const Vector3& p_p0, const Vector3& p_p1, const Vector3& p_p2, const Vector3& p_p3, float p_t);

private:
    // Between two neighbouring waypoints.
    struct Leg {
        std::size_t from;
        float part;
    };
    Leg FindLeg(float p_distance) const;
    const Vector3& PointAt(std::size_t p_index) const { return points[p_index % points.size()]; }

    std::vector<Vector3> points;
    std::vector<float> distances;  // along the route up to each waypoint, and at last back to the first one
};

// A route for what moves along the track by itself.
class DroneRaceWaypointCircuit : public WaypointCircuit {
    EXPOSE(DroneRaceWaypointCircuit, WaypointCircuit)
};

}  // namespace game::dronerace
