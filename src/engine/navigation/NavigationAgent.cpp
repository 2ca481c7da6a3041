#include "engine/navigation/NavigationAgent.h"

#include "engine/navigation/NavigationMesh.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace engine {

REGISTER(NavigationAgent)

constexpr float SEARCH_INTERVAL = 0.5f, SEARCH_INTERVAL_WITHOUT_PATH = 0.1f;
constexpr float TOLERANCE = 0.05f;
constexpr float CORNER = 0.3f;  // as near as it has to come to one
constexpr float FALL_SPEED = 10;

static std::vector<NavigationAgent*> agents;  // those that are on

// A body that it steers instead of moving it.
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

void NavigationAgent::SetDestination(const Vector3& p_destination) {
    wanted = p_destination;
    if (!std::exchange(hasDestination, true)) nextSearch = 0;
}

void NavigationAgent::Stop() {
    hasDestination = hasToldEnd = false;
    path.clear();
}

void NavigationAgent::SearchPath() {
    EventBeforeSearch();
    if (!hasDestination) return;
    nextSearch = Clock::timeIn(SEARCH_INTERVAL);
    path = NavigationMesh::Current().FindPath(object().position(), wanted);
    if (path.size() > 1) path.erase(path.begin());  // where it stands
    searched = wanted;
    if (path.empty()) nextSearch = Clock::timeIn(SEARCH_INTERVAL_WITHOUT_PATH);
}

void NavigationAgent::OnFrame() {
    if (hasDestination) Follow();
    const Vector3 desired = canMove && hasDestination ? ClampLength(desiredVelocity() + WayFromOthers() * maxSpeed, maxSpeed) : Vector3();
    speed = MoveTowards(speed, desired, acceleration * Clock::delta());
    if (speed == Vector3()) return;
    if (!FallingBodyOf(object())) Move();
    if (updatesRotation && speed.length() > maxSpeed / 10) Turn();
}

void NavigationAgent::Follow() {
    const float hasMoved = Distance(wanted, searched);
    if (Clock::isPast(nextSearch) || hasMoved > CORNER + remainingDistance() / 10) SearchPath();

    const auto isPassed = [this] {
        const Vector3 way = (object().position() - path[0]).flat();
        return way.length() < CORNER || (way.length() < 4 * CORNER && Dot(way, path[1] - path[0]) > 0);
    };
    while (path.size() > 1 && isPassed()) path.erase(path.begin());
    const bool isAtEnd = hasReachedEndOfPath();
    if (isAtEnd && !std::exchange(hasToldEnd, true)) EventTargetReached();
    hasToldEnd = isAtEnd;
}

float NavigationAgent::remainingDistance() const {
    if (path.empty()) return 0;
    float length = Distance(object().position().flat(), path[0].flat());
    for (std::size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1].flat(), path[i].flat());
    return length;
}

bool NavigationAgent::hasReachedEndOfPath() const { return !path.empty() && remainingDistance() <= endDistance + TOLERANCE; }

bool NavigationAgent::hasReachedDestination() const {
    return hasReachedEndOfPath() && remainingDistance() + Distance(path.back().flat(), wanted.flat()) <= endDistance + 2 * TOLERANCE;
}

Vector3 NavigationAgent::desiredVelocity() const {
    const float left = remainingDistance() - endDistance;
    if (left <= 0) return {};
    return (path[0] - object().position()).flat().normalized() * std::min(maxSpeed, std::sqrt(2 * acceleration * left));
}

Vector3 NavigationAgent::WayFromOthers() const {
    Vector3 way;
    for (const NavigationAgent* other : agents) {
        const Vector3 between = object().position() - other->object().position();
        const float reach = radius + other->radius, distance = between.flat().length();
        if (other != this && distance < reach && std::abs(between.y) < height) way += between.flat().normalized() * (2 * (1 - distance / reach));
    }
    return way;
}

void NavigationAgent::Move() {
    const Vector3 place = object().position();
    Vector3 step = speed * Clock::delta();
    if (path.size() == 1) step = ClampLength(step, Distance(place.flat(), path[0].flat()));  // not beyond the end
    Vector3 next = NavigationMesh::Current().Walk(place, place + step);
    next.y = MoveTowards(place.y, GroundAt(next), FALL_SPEED * Clock::delta());
    object().SetPosition(next);
}

float NavigationAgent::GroundAt(const Vector3& p_point) const {
    const float above = std::max(height / 2, NavigationMesh::Current().stepHeight + CORNER);
    const Hit hit =
        Physics::CastRay({p_point + Vector3::UP * above, -Vector3::UP}, above + height, NavigationMesh::Current().layers, Triggers::IGNORE);
    return hit ? hit.point.y : p_point.y;
}

void NavigationAgent::Turn() {
    object().SetRotation(RotateTowards(object().rotation(), Quaternion::Looking(speed.flat()), turnSpeed * Clock::delta()));
}

void NavigationAgent::OnPhysicsStep() {
    if (const Ref<RigidBody> body = FallingBodyOf(object()); body && hasDestination && canMove) body->velocity = {speed.x, body->velocity.y, speed.z};
}

}  // namespace engine
