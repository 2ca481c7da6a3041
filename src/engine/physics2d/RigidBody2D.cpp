/*
 * Moves the enabled bodies in fixed steps and writes their poses to their objects. Step turns
 * forces and velocity into `now` and keeps the last pose in `before`, between which the shown pose
 * is interpolated. A move from outside sets isMovedByOthers, and the next Step starts from that
 * place.
 */
#include "engine/physics2d/RigidBody2D.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(RigidBody2D)

static std::vector<RigidBody2D*> bodies;  // the enabled ones

void RigidBody2D::OnEnable() {
    bodies.push_back(this);
    isMovedByOthers = true;
}

void RigidBody2D::OnDisable() { std::erase(bodies, this); }
// Show moves the object too; isShowing keeps that from counting as a move from outside.
void RigidBody2D::OnMove() { isMovedByOthers |= !isShowing; }

void RigidBody2D::MoveTo(const Vector2& p_position) {
    target.position = p_position;
    isMovedTo = true;
}

void RigidBody2D::TurnTo(float p_degrees) {
    target.rotation = p_degrees;
    isTurnedTo = true;
}

void RigidBody2D::StepAll() {
    for (RigidBody2D* body : bodies) body->Step();
}

void RigidBody2D::Step() {
    if (isMovedByOthers) ReadPlace();
    before = now;
    constexpr float SECONDS = Clock::PHYSICS_STEP;
    // The factor stops at 0, so that strong drag halts a body and does not reverse it. Forces
    // count for one step and are then emptied.
    velocity = velocity * std::max(0.f, 1 - drag * SECONDS) + std::exchange(force, {}) * (SECONDS / std::max(mass, 1e-4f));
    angularVelocity *= std::max(0.f, 1 - angularDrag * SECONDS);
    // A target is reached within one step and used once; the velocity stays as it is.
    now.position = std::exchange(isMovedTo, false) ? target.position : now.position + velocity * SECONDS;
    now.rotation = std::exchange(isTurnedTo, false) ? target.rotation : now.rotation + angularVelocity * SECONDS;
    Show(now);
}

// The object is shown between two steps. If a script has only turned it, its position must not go back to the shown one.
void RigidBody2D::ReadPlace() {
    isMovedByOthers = false;
    const Vector2 place{object().position().x, object().position().y};
    if (place != shown.position) now.position = place;
    now.rotation = object().rotation().euler().z;
    before = now;
}

void RigidBody2D::Show(const Pose& p_pose) {
    shown = p_pose;
    isShowing = true;
    object().SetPlace({p_pose.position.x, p_pose.position.y, object().position().z}, Quaternion::About(Vector3::FORWARD, p_pose.rotation));
    isShowing = false;
    object().position();  // OnMove is called again only once the transform has been read
}

void RigidBody2D::ShowSimulatedPlaces() {
    // Showing `now` would overwrite a place from outside before Step has read it.
    for (RigidBody2D* body : bodies)
        if (!body->isMovedByOthers) body->Show(body->now);
}

void RigidBody2D::ShowPlacesBetweenSteps(float p_part) {
    for (RigidBody2D* body : bodies) {
        if (body->isMovedByOthers) continue;
        const Pose &before = body->before, &now = body->now;
        body->Show({Lerp(before.position, now.position, p_part), before.rotation + AngleBetween(before.rotation, now.rotation) * p_part});
    }
}

}  // namespace engine
