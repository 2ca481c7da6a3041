/*
 * Leads objects along a circuit by moving a target ahead of them. WaypointsPathing places the
 * target, either smoothly by distance or from waypoint to waypoint, and then advances
 * progressDistance by how far the object itself has come. It has to be called regularly: the
 * rocket variant does so from OnFrame once StartPathing has run. RouteFlyer is the other half,
 * which moves its object towards the target.
 */
#include "game/minigames/courserace/dronerace/track/DroneRaceWaypointPathing.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game::dronerace {

REGISTER(DroneRaceWaypointPathing)
REGISTER(DroneRaceWaypointPathing_Rocket)
REGISTER(DroneRaceWaypointPathingAI)
REGISTER(RouteFlyer)
REGISTER(DroneRaceProgressTracker)

void DroneRaceWaypointPathing::OnCreate() {
    if (!target) target = &SceneObject::Make(object().name + " Waypoint Target", object());
    if (!circuit) circuit = SceneObject::FindFirst<WaypointCircuit>();
    // Without this, the first speed would be measured from wherever lastPosition happened to be.
    lastPosition = object().position();
    Reset();
}

void DroneRaceWaypointPathing::Reset() {
    progressDistance = 0;
    progressNum = 0;
    // Puts the target on the first waypoint at once. In the smooth style it stays where it is
    // until the next WaypointsPathing.
    if (circuit && progressStyle == ProgressStyle::PointToPoint) TargetWaypoint();
}

void DroneRaceWaypointPathing::WaypointsPathing() {
    if (!circuit) return;
    if (progressStyle == ProgressStyle::SmoothAlongRoute) FollowRoute();
    else FollowPoints();
    // Stored last, because FollowRoute needs the position of the previous call to measure the
    // speed.
    lastPosition = object().position();
}

void DroneRaceWaypointPathing::FollowRoute() {
    // A frame without elapsed time would divide by zero. The speed is smoothed: a frame of 0.02
    // seconds takes over 2% of the difference, and the limit of 1 prevents overshooting after a
    // long frame.
    if (const float seconds = Clock::delta(); seconds > 0)
        speed = Lerp(speed, Distance(lastPosition, object().position()) / seconds, std::min(seconds, 1.f));
    const Vector3 ahead = circuit->GetRoutePosition(progressDistance + lookAheadForTargetOffset + lookAheadForTargetFactor * speed);
    // The direction is read at a distance of its own, so the target can turn for a bend before or
    // after its position gets there.
    const float heading = progressDistance + lookAheadForSpeedOffset + lookAheadForSpeedFactor * speed;
    target->SetPlace(Lerp(target->position(), ahead, targetEasing), Quaternion::Looking(circuit->GetRoutePoint(heading).direction));
    AdvanceProgress(0.5f);
}

void DroneRaceWaypointPathing::FollowPoints() {
    // Moves on by one waypoint at most per call, and from the last back to the first: with 12
    // waypoints, 11 is followed by 0.
    if (Distance(target->position(), object().position()) < pointToPointThreshold)
        progressNum = (progressNum + 1) % static_cast<int>(circuit->waypointList.size());
    TargetWaypoint();
    AdvanceProgress(1);
}

void DroneRaceWaypointPathing::TargetWaypoint() {
    const SceneObject& waypoint = *circuit->waypointList.at(static_cast<std::size_t>(progressNum));
    target->SetPlace(waypoint.position(), waypoint.rotation());
}

// Moves the progress forward, and never back.
void DroneRaceWaypointPathing::AdvanceProgress(float p_part) {
    const WaypointCircuit::RoutePoint point = circuit->GetRoutePoint(progressDistance);
    // Counts the part of the offset that lies along the route, so drifting sideways adds nothing
    // and falling behind gives 0. Being 4 metres ahead adds 2 with p_part at 0.5. The sum is not
    // wrapped here, so it grows past one lap.
    progressDistance += std::max(0.f, p_part * Dot(object().position() - point.position, point.direction));
}

void DroneRaceWaypointPathing_Rocket::StartPathing(float p_distance) {
    // Has to come after OnCreate, whose Reset would put the distance back to 0.
    progressDistance = p_distance;
    isPathing = true;
}

void DroneRaceWaypointPathing_Rocket::OnFrame() {
    if (isPathing) WaypointsPathing();
}

DroneRaceWaypointPathingAI::DroneRaceWaypointPathingAI() {
    lookAheadForTargetOffset = 5;
    lookAheadForTargetFactor = 0.1f;
    lookAheadForSpeedOffset = 10;
    lookAheadForSpeedFactor = 0.2f;
}

void RouteFlyer::OnFrame() {
    constexpr float TURNING_PART = 2;  // of the remaining angle, per second
    // Needs a DroneRaceWaypointPathing on the same object, with its target already set.
    const SceneObject& target = *object().Get<DroneRaceWaypointPathing>()->target;
    // Position and rotation are independent: the object heads straight for the target at a fixed
    // speed while its nose follows more slowly, by 4% of the remaining angle in a frame of 0.02
    // seconds.
    object().SetPlace(MoveTowards(object().position(), target.position(), speed * Clock::delta()),
                      Slerp(object().rotation(), target.rotation(), TURNING_PART * Clock::delta()));
}

void DroneRaceProgressTracker::OnStart() {
    if (!circuit) circuit = SceneObject::FindFirst<WaypointCircuit>();
}

}  // namespace game::dronerace
