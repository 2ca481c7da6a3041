/*
 * Measures a closed loop through the waypoints in metres and converts both ways between a distance
 * along it and a place in the world. CachePositionsAndDistances has to run first, since the
 * lookups read its two lists. FindLeg then wraps a distance into one lap and picks the section,
 * and the route methods interpolate there. FollowProgress and FindProgress go back from a position
 * to a distance.
 */
#include "game/minigames/courserace/dronerace/track/WaypointCircuit.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game::dronerace {

REGISTER(WaypointCircuit)
REGISTER(DroneRaceWaypointCircuit)

void WaypointCircuit::CachePositionsAndDistances() {
    points.clear();
    distances.clear();
    if (waypointList.empty())
        for (const auto& child : object().children()) waypointList.emplace_back(child.get());
    for (const Ref<SceneObject>& waypoint : waypointList) points.push_back(waypoint->position());
    // With fewer than two points, distances stays empty, so length() is 0 and GetRoutePosition
    // falls back to the position of this object.
    if (points.size() < 2) return;
    distances.push_back(0);
    // The last turn measures back to the first point, so there is one distance more than points:
    // sides of 30, 40 and 50 m give 0, 30, 70, 120.
    for (std::size_t i = 0; i < points.size(); ++i) distances.push_back(distances.back() + Distance(points[i], PointAt(i + 1)));
}

WaypointCircuit::Leg WaypointCircuit::FindLeg(float p_distance) const {
    // Rounding down also wraps negative distances: on a lap of 120 m, -10 becomes 110.
    const float distance = std::clamp(p_distance - std::floor(p_distance / length()) * length(), 0.f, length());
    // Leaving out both ends of the list keeps end[-1] and end[0] valid. With 0, 30, 70, 120, a
    // distance of 50 finds 70, so from is 1 and part is 20 / 40 = 0.5.
    const auto end = std::lower_bound(distances.begin() + 1, distances.end() - 1, distance);
    const float legLength = end[0] - end[-1];
    return {static_cast<std::size_t>(end - distances.begin()) - 1, legLength > 0 ? (distance - end[-1]) / legLength : 0};
}

Vector3 WaypointCircuit::GetRoutePosition(float p_distance) const {
    if (length() <= 0) return object().position();
    const auto [from, part] = FindLeg(p_distance);
    if (!smoothRoute) return Lerp(PointAt(from), PointAt(from + 1), part);
    // Adding size - 1 steps back one waypoint without taking the unsigned index below zero.
    return CatmullRom(PointAt(from + points.size() - 1), PointAt(from), PointAt(from + 1), PointAt(from + 2), part);
}

WaypointCircuit::RoutePoint WaypointCircuit::GetRoutePoint(float p_distance) const {
    constexpr float STEP = 0.1f;
    const Vector3 position = GetRoutePosition(p_distance);
    return {position, (GetRoutePosition(p_distance + STEP) - position).normalized()};
}

Vector3 WaypointCircuit::GetRouteUp(float p_distance) const {
    if (length() <= 0) return object().up();
    const auto [from, part] = FindLeg(p_distance);
    const auto up = [this](std::size_t p_index) { return waypointList[p_index % points.size()]->up(); };
    return CatmullRom(up(from + points.size() - 1), up(from), up(from + 1), up(from + 2), part).normalized();
}

float WaypointCircuit::FollowProgress(float p_progress, const Vector3& p_position) const {
    const RoutePoint point = GetRoutePoint(p_progress);
    // Only the offset along the route counts: 4 m ahead adds 2 m, and sideways adds nothing.
    return p_progress + 0.5f * Dot(p_position - point.position, point.direction);
}

float WaypointCircuit::FindProgress(float p_progress, const Vector3& p_position) const {
    constexpr float STEP = 5;  // metres
    const float from = p_progress - length() / 4;
    float nearest = p_progress;
    for (float progress = from; progress < from + length(); progress += STEP)
        if (Distance(GetRoutePosition(progress), p_position) < Distance(GetRoutePosition(nearest), p_position)) nearest = progress;
    return nearest;
}

Vector3 WaypointCircuit::CatmullRom(const Vector3& p_p0, const Vector3& p_p1, const Vector3& p_p2, const Vector3& p_p3, float p_t) {
    return (p_p1 * 2 + (p_p2 - p_p0) * p_t + (p_p0 * 2 - p_p1 * 5 + p_p2 * 4 - p_p3) * (p_t * p_t) +
            (p_p1 * 3 - p_p0 - p_p2 * 3 + p_p3) * (p_t * p_t * p_t)) *
           0.5f;
}

}  // namespace game::dronerace
