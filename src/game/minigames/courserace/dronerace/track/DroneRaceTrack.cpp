/*
 * Prepares what a race needs from its track: a place for each drone at the start, and the road
 * spline. The road samples the circuit at even distances when it is created, and gives each point
 * a normal that combines the waypoints' own tilt with a lean into the bend.
 */
#include "game/minigames/courserace/dronerace/track/DroneRaceTrack.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game::dronerace {

REGISTER(DroneRaceTrackVO)
REGISTER(DroneRaceStartPositionsController)
REGISTER(DroneRaceRoad)
REGISTER(DroneRaceTrackController)

const SceneObject& DroneRaceStartPositionsController::GetRaceStartPosition(int p_playerId) const {
    // Ids outside the range share the nearest slot: with 4 slots, id 0 gets the first and id 6 the
    // last. At least one slot is needed.
    return *positionSlots.at(static_cast<std::size_t>(std::clamp(p_playerId, 1, static_cast<int>(positionSlots.size()))) - 1);
}

void DroneRaceRoad::OnCreate() {
    constexpr float STEP = 6, REACH = 10, STEEPEST = 0.5f;  // metres between points, and to measure a bend; the steepest slope across
    circuit->CachePositionsAndDistances();
    // Rounding up keeps the spacing at 6 metres or less: 100 metres give 17 steps of about 5.9
    // metres, and 18 points with both ends.
    const int steps = static_cast<int>(std::ceil(circuit->length() / STEP));
    std::vector<SplinePoint> points;
    for (int i = 0; i <= steps; ++i) {
        const float distance = circuit->length() * static_cast<float>(i) / static_cast<float>(steps);
        SplinePoint& point = points.emplace_back();
        point.position = circuit->GetRoutePosition(distance);
        const Vector3 up = circuit->GetRouteUp(distance), right = Cross(up, circuit->GetRoutePoint(distance).direction).normalized();
        // The change of direction from 10 metres behind to 10 metres ahead points to the inside of
        // the bend, and is close to zero on a straight.
        const Vector3 bend = circuit->GetRoutePoint(distance + REACH).direction - circuit->GetRoutePoint(distance - REACH).direction;
        // With banking at 0.8, a sideways change of 0.4 tilts the normal by 0.32, while a change
        // of 1 would give 0.8 and is cut to 0.5.
        point.normal = (up + right * std::clamp(Dot(bend, right) * banking, -STEEPEST, STEEPEST)).normalized();
    }
    spline->SetPoints(points);
}

}  // namespace game::dronerace
