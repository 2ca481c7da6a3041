/*
 * Moves, turns and stops a rigid body for the motors derived from it. SetMoveTo only stores a
 * target that lapses through LetTargetLapse, whereas MoveTo passes the way to its target straight
 * to MoveDirection, which the derived class supplies. VelocityAlong and FindStep do the
 * calculations for such a movement, and the gradual turns all end in TurnTo.
 */
#include "game/character/BaseLocomotion.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"

namespace game {

REGISTER(BaseLocomotion)

void BaseLocomotion::CheckTag(std::string_view p_script) {
    // The tag only has to contain the word, so a longer tag such as "OtherPlayer" is kept.
    if (object().tag.find("Player") != std::string::npos) return;
    object().tag = "Player";
    DbLog::LogWarning(Text(p_script, " script assigned to object without the tag 'Player', tag has been assigned automatically"));
}

void BaseLocomotion::HoldUpright() {
    if (!rigid) return;
    rigid->isInterpolated = true;
    // Collisions can then no longer tip the body over; it turns only when told to.
    rigid->frozenRotation = ALL_AXES;
}

void BaseLocomotion::IgnoreOwnColliders() {
    if (const Ref<Collider> main = mainCollider())
        for (const Ref<Collider>& own : object().GetAllInChildren<Collider>()) Physics::IgnoreCollision(*main, *own);
}

void BaseLocomotion::DisableGravityAndCollision() {
    if (rigid) {
        rigid->usesGravity = false;
        // Without this, the body would drift on with its last speed, as nothing pulls or blocks it
        // any more.
        rigid->velocity = rigid->angularVelocity = {};
    }
    mainCollider()->isTrigger = true;
}

void BaseLocomotion::EnableGravityAndCollision() {
    if (rigid) rigid->usesGravity = true;
    mainCollider()->isTrigger = false;
}

// ---- Moving

void BaseLocomotion::SetMoveTo(const Vector3& p_target, bool) {
    target = p_target;
    isTriggerMove = true;
    triggerMoveFrame = 2;
}

void BaseLocomotion::LetTargetLapse() {
    // The count starts at 2: the first call lowers it to 1 and keeps the target, the second
    // reaches 0 and drops it. Calling SetMoveTo in between starts the count again.
    if (isTriggerMove && --triggerMoveFrame <= 0) isTriggerMove = false;
}

void BaseLocomotion::MoveTo(const Vector3& p_target, bool p_ignoreY) {
    target = p_target;
    MoveToTarget(p_ignoreY);
}

// The direction is not normalized here, so its length is the distance that is left.
void BaseLocomotion::MoveToTarget(bool p_ignoreY) { MoveDirection(target - object().position(), p_ignoreY); }

// Returns the velocity for a movement in that direction. It starts at the object, which the body may be ahead of, since the object is shown between
// two physics steps.
Vector3 BaseLocomotion::VelocityAlong(const Vector3& p_direction) const {
    // With moveSpeed 5 and a step of 0.02 s the offset is 0.1, which gives a speed of 5 again if
    // body and object are in the same place.
    const Vector3 offset = p_direction * ((isStopMove ? 0 : moveSpeed) * Clock::delta());
    return (rigid->position() + offset - object().position()) / Clock::delta();
}

Hit BaseLocomotion::FindStep(const Vector3& p_direction, float p_halfWidth, float p_radius) const {
    const Vector3 feet = object().position(), up = object().up();
    // At movePower 0 this looks where the object faces, at 1 along the movement.
    const Vector3 ahead = Lerp(object().forward(), p_direction, movePower).normalized();
    float reach = p_halfWidth + stepOffsetDistance;
    const Vector3 low = feet + up * (stepOffsetMinHeight + 0.05f);
    // A riser in the way sets the reach to just behind its front. With a half width of 0.3 and a
    // distance of 0.1 the reach is 0.4; a riser at 0.25 makes it 0.35.
    if (const Hit riser = Physics::CastLine(low, low + ahead * reach, groundLayer, Triggers::IGNORE)) reach = riser.distance + 0.1f;

    // The ball starts with its underside 0.01 above the highest step allowed. With heights of 0.5
    // and 0.05 it sinks by 0.45, so its underside goes from 0.51 to 0.06 above the feet.
    const Vector3 overhead = feet + up * (stepOffsetMaxHeight + 0.01f + p_radius), above = overhead + ahead * reach;
    const Hit wall = Physics::CastLine(overhead, above, groundLayer, Triggers::IGNORE);
    if (wall && Physics::MayTouch(wall.collider->object().layer, object().layer)) return {};  // the ball would meet edges in its mesh
    const Hit top = Physics::CastSphere({above, -Vector3::UP}, p_radius, stepOffsetMaxHeight - stepOffsetMinHeight, groundLayer, Triggers::IGNORE);
    return top && top.point.y > feet.y ? top : Hit();
}

void BaseLocomotion::StopMovement(bool p_stopAutoFollow) {
    isTriggerMove = isMoving = false;
    movePower = moveSpeed = 0;
    if (rigid) rigid->velocity = {};
    if (p_stopAutoFollow) StopFollowTarget();
}

void BaseLocomotion::SendTarget(const Ref<SFSSyncPlayerTransform>& p_sync) const {
    if (!p_sync || !p_sync->enabled) return;
    if (isTriggerMove) p_sync->SetTarget(target);
    else p_sync->SetNoTarget();
}

void BaseLocomotion::ReachStopDistance() {
    // Following is left on, so that ReachFollowTarget can still deal with the arrival.
    StopMovement(false);
    if (isAutoFollow) ReachFollowTarget();
}

// ---- Turning

void BaseLocomotion::LookAtTarget(const Vector3& p_point, bool p_ignoreY) {
    const Vector3 direction = p_point - object().position();
    object().SetForward(p_ignoreY ? direction.flat() : direction);
    if (rigid) rigid->TurnTo(object().rotation());  // replaces a turn that is still to come
}

void BaseLocomotion::RotateToTarget(const Vector3& p_point) { RotateToDirection(p_point - object().position()); }

void BaseLocomotion::RotateToTarget(const Vector3& p_point, float p_speed, bool p_ignoreY) {
    RotateToDirection(p_point - object().position(), p_speed, p_ignoreY);
}

void BaseLocomotion::RotateToDirection(const Vector3& p_direction) { RotateToDirection(p_direction, rotationSpeed, true); }

void BaseLocomotion::RotateToDirection(const Vector3& p_direction, float p_speed, bool p_ignoreY) {
    if (!isAllowTurn() || !rigid) return;
    const Vector3 wanted = (p_ignoreY ? p_direction.flat() : p_direction).normalized();
    // A direction straight up or down becomes zero when flattened, and gives no heading to turn
    // to.
    if (wanted == Vector3()) return;
    // The turn starts from the body's rotation and is limited per step: a speed of 10 and a step
    // of 0.02 s allow 0.2.
    TurnTo(Quaternion::Looking(RotateTowards(rigid->rotation() * Vector3::FORWARD, wanted, p_speed * Clock::delta(), 0.1f)));
}

void BaseLocomotion::TurnTo(const Quaternion& p_rotation) { rigid->TurnTo(p_rotation); }

void BaseLocomotion::RotateToVelocity(float p_speed, bool p_ignoreY) {
    // At 0.1 or slower the heading is kept, since the direction of a tiny velocity means little.
    if (rigid && rigid->velocity.length() > 0.1f) RotateToDirection(rigid->velocity, p_speed, p_ignoreY);
}

}  // namespace game
