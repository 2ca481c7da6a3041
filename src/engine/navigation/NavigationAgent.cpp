/*
 * Moves objects along paths over the current navigation mesh. Each frame the agent renews its path
 * if that is due, drops the corners it has passed, and lets its speed approach the one it wants,
 * which combines the way ahead with a push away from nearby agents. An object without a falling
 * body is then placed directly on the mesh and the ground, while a falling body receives the same
 * speed in the physics step. The enabled agents share one list for keeping apart, and path
 * searches and moves need an enabled NavigationMesh.
 */
#include "engine/navigation/NavigationAgent.h"

#include "engine/navigation/NavigationMesh.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace engine {

REGISTER(NavigationAgent)

constexpr float SEARCH_INTERVAL = 0.5f, SEARCH_INTERVAL_WITHOUT_PATH = 0.1f;
constexpr float TOLERANCE = 0.05f;
constexpr float NEAR_CORNER = 1;  // metres to a corner from which the agent looks around it
constexpr float MOVED = 0.3f;     // metres by which the destination may move before a new path is searched for
constexpr float FALL_SPEED = 10;

static std::vector<NavigationAgent*> agents;  // the enabled ones

// The dynamic body that the agent steers by velocity, if there is one.
static Ref<RigidBody> FallingBodyOf(const SceneObject& p_object) {
    const Ref<RigidBody> body = p_object.Get<RigidBody>();
    return body && body->isOn() && body->usesGravity && !body->isKinematic ? body : nullptr;
}

void NavigationAgent::OnEnable() { agents.push_back(this); }

void NavigationAgent::OnDisable() {
    std::erase(agents, this);
    speed = {};
    path.clear();
}

// Listeners run before the destination is read, so they can still replace it, or clear it to
// cancel the search.
void NavigationAgent::SearchPath() {
    EventBeforeSearch();
    if (!destination) return;
    nextSearch = Clock::timeIn(SEARCH_INTERVAL);
    path = NavigationMesh::Current().FindPath(object().position(), *destination);
    // A lone corner stays, so that a path that was found never becomes empty here.
    if (path.size() > 1) path.erase(path.begin());  // the first corner is the agent's own position
    if (path.empty()) nextSearch = Clock::timeIn(SEARCH_INTERVAL_WITHOUT_PATH);
    searched = *destination;
}

void NavigationAgent::OnFrame() {
    if (destination) {
        Follow();
    } else {
        path.clear();
        nextSearch = 0;
        wasAtEnd = false;
    }
    // The destination is tested again because listeners called in Follow may have cleared it. The
    // clamp keeps path and separation together within maxSpeed.
    const Vector3 desired = canMove && destination ? ClampLength(desiredVelocity() + SeparationFromOthers() * maxSpeed, maxSpeed) : Vector3();
    speed = MoveTowards(speed, desired, acceleration * Clock::delta());
    if (speed == Vector3()) return;
    if (!FallingBodyOf(object())) Move();
    // Below a tenth of maxSpeed, 0.3 m/s by default, the agent keeps its facing, so slight pushes
    // do not turn it.
    if (updatesRotation && speed.length() > maxSpeed / 10) Turn();
}

void NavigationAgent::Follow() {
    // The allowance grows with the way left: with 27 m to go, the destination may move 0.3 + 2.7 =
    // 3 m before a search that is not yet due.
    if (Clock::isPast(nextSearch) || Distance(*destination, searched) > MOVED + remainingDistance() / 10) SearchPath();

    PassCorners();
    const bool isAtEnd = hasReachedEndOfPath();
    // The flag is set before listeners run and falls back once the end is out of reach, so a later
    // arrival signals again.
    if (isAtEnd && !std::exchange(wasAtEnd, true)) EventTargetReached();
    wasAtEnd = isAtEnd;
}

// The last corner is never dropped, which keeps path[1] valid in the test and leaves the end for
// measuring the remaining distance.
void NavigationAgent::PassCorners() {
    const auto isPassed = [this] {
        const float distance = Distance(object().position().flat(), path[0].flat());
        return distance < TOLERANCE || (distance < NEAR_CORNER && NavigationMesh::Current().IsClear(object().position(), path[1]));
    };
    while (path.size() > 1 && isPassed()) path.erase(path.begin());
}

float NavigationAgent::remainingDistance() const {
    if (path.empty()) return 0;
    float length = Distance(object().position().flat(), path[0].flat());
    for (std::size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1].flat(), path[i].flat());
    return length;
}

// An empty path also has a remaining distance of 0, so it must be ruled out first.
bool NavigationAgent::hasReachedEndOfPath() const { return !path.empty() && remainingDistance() <= endDistance + TOLERANCE; }

// Adds the gap between the end of the path and the destination, as a path may stop short. By
// default the sum may be 0.2 + 0.1 = 0.3 m.
bool NavigationAgent::hasReachedDestination() const {
    return destination && hasReachedEndOfPath() &&
           remainingDistance() + Distance(path.back().flat(), destination->flat()) <= endDistance + 2 * TOLERANCE;
}

Vector3 NavigationAgent::desiredVelocity() const {
    const float left = remainingDistance() - endDistance;
    if (left <= 0) return {};
    // The root is the highest speed from which the agent can still brake in the distance left. At
    // 3 m/s and an acceleration of 20, braking starts 9 / 40 = 0.225 m before the stop.
    return (path[0] - object().position()).flat().normalized() * std::min(maxSpeed, std::sqrt(2 * acceleration * left));
}

Vector3 NavigationAgent::SeparationFromOthers() const {
    Vector3 offset;
    for (const NavigationAgent* other : agents) {
        const Vector3 between = object().position() - other->object().position();
        const float reach = radius + other->radius, distance = between.flat().length();
        // The push rises from 0 at full reach towards 2 at the center. Two agents of radius 0.4
        // that are 0.4 m apart get 2 * (1 - 0.4 / 0.8) = 1, which is full speed. The height test
        // ignores agents on other floors.
        if (other != this && distance < reach && std::abs(between.y) < height) offset += between.flat().normalized() * (2 * (1 - distance / reach));
    }
    return offset;
}

void NavigationAgent::Move() {
    const Vector3 place = object().position();
    Vector3 step = speed * Clock::delta();
    // Stops at the next corner, which a long frame would otherwise overshoot.
    if (!path.empty()) step = ClampLength(step, Distance(place.flat(), path[0].flat()));
    Vector3 next = NavigationMesh::Current().Walk(place, place + step);
    next.y = MoveTowards(place.y, GroundAt(next), FALL_SPEED * Clock::delta());
    object().SetPosition(next);
    PassCorners();
}

float NavigationAgent::GroundAt(const Vector3& p_point) const {
    // The ray starts above any step the agent can climb. By default that is max(0.9, 0.7) = 0.9 m
    // up, and the length of 2.7 m reaches 1.8 m below the point. Without a hit the height stays as
    // it is.
    const float above = std::max(height / 2, NavigationMesh::Current().stepHeight + 0.2f);
    const Hit hit =
        Physics::CastRay({p_point + Vector3::UP * above, -Vector3::UP}, above + height, NavigationMesh::Current().layers, Triggers::IGNORE);
    return hit ? hit.point.y : p_point.y;
}

void NavigationAgent::Turn() {
    object().SetRotation(RotateTowards(object().rotation(), Quaternion::Looking(speed.flat()), turnSpeed * Clock::delta()));
}

void NavigationAgent::OnPhysicsStep() {
    // Only the horizontal parts are replaced, so gravity keeps working on the vertical one.
    if (const Ref<RigidBody> body = FallingBodyOf(object()); body && destination && canMove) body->velocity = {speed.x, body->velocity.y, speed.z};
}

}  // namespace engine
