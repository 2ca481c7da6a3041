/*
 * Drives, brakes and animates a wheel that has its own body. MotorForward and MotorBackward call
 * Drive with a sign that allows for the side on which the wheel is mounted. Drive sets isDriven,
 * which the next OnPhysicsStep consumes to keep the hinge's braking motor off.
 */
#include "game/world/objects/machines/WorldComponentWheel.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentWheel)

static constexpr float DEGREES_PER_STEP = 20;

void WorldComponentWheel::EnablePhysics(bool p_enable) {
    if (!wheelRigid) return;
    const auto block = mainObject.As<WorldBlockObject>();
    if (hinge && p_enable && block && block->groupParent) hinge->connectedBody = object().parent()->GetInParents<RigidBody>();
    if (wheelCollider) wheelCollider->enabled = p_enable;
    wheelRigid->isKinematic = !p_enable;
    if (!p_enable) wheelRigid->velocity = wheelRigid->angularVelocity = {};
}

void WorldComponentWheel::ActivateComponent(bool p_activate) {
    if (!wheelRigid) return;
    ReloadForceSize();
    // While active, the wheel is a sibling of its block instead of a child, and it returns under
    // the block afterwards.
    wheelRigid->object().SetParent(p_activate ? object().parent() : &object());
}

void WorldComponentWheel::ReloadForceSize() {
    forceSize = mainObject && mainObject->boundInfo ? mainObject->boundInfo->boundScaledSize.volume() : 1;
    if (wheelRigid) wheelRigid->mass = forceSize * 10;
}

void WorldComponentWheel::SetRotationDirectionFromCenterObject(const SceneObject& p_center) {
    // Wheels on opposite sides have opposite axles. The mirrored one gets 1, so its sign in Drive
    // is reversed and both roll the same way.
    rotationDirection = Angle(object().right(), p_center.right()) <= 90 ? 0 : 1;
}

void WorldComponentWheel::Drive(const Ref<SceneObject>& p_main, float p_sign) {
    if (!isMotorWheel || !wheelRigid) return;
    if (wheelRigid->isKinematic) return Spin(p_sign);
    isDriven = true;
    wheelRigid->AddOwnTorque(torqueDirection * (maxMotorTorque * forceSize * powerRelease * p_sign), ForceMode::ACCELERATION);
    if (!p_main) return;
    // The cross product of axle and up points along the ground. It is reversed on a mirrored
    // wheel, which p_sign makes up for.
    Vector3 direction = Cross(object().right(), p_main->up()).normalized();
    direction.y /= 2;
    wheelRigid->AddForce(direction * (maxForce * forceSize * forceMultiplier * powerRelease * p_sign), ForceMode::ACCELERATION);
}

// Turns the wheel of another player's machine, which is only animated.
void WorldComponentWheel::Spin(float p_sign) {
    SceneObject& wheel = wheelRigid->object();
    wheel.SetLocalRotation(wheel.localRotation() * Quaternion::About(torqueDirection, DEGREES_PER_STEP * p_sign));
}

void WorldComponentWheel::OnPhysicsStep() {
    const bool wasDriven = std::exchange(isDriven, false);
    if (hinge) hinge->usesMotor = isMotorWheel && !wasDriven;
}

}  // namespace game
