#include "game/world/objects/machines/WorldComponentWheel.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentWheel)

void WorldComponentWheel::EnablePhysics(bool p_enable) {
    if (!wheelRigid) return;
    wheelRigid->isKinematic = !p_enable;
    if (!p_enable) wheelRigid->velocity = wheelRigid->angularVelocity = {};
}

void WorldComponentWheel::ActivateComponent(bool p_activate) {
    if (!wheelRigid) return;
    ReloadForceSize();
    wheelRigid->object().SetParent(p_activate ? object().parent() : &object());
}

void WorldComponentWheel::ReloadForceSize() {
    forceSize = mainObject && mainObject->boundInfo ? mainObject->boundInfo->boundScaledSize.volume() : 1;
    if (wheelRigid) wheelRigid->mass = forceSize * 10;
}

void WorldComponentWheel::SetRotationDirectionFromCenterObject(const SceneObject& p_center) {
    rotationDirection = Angle(object().right(), p_center.right()) <= 90 ? 0 : 1;
}

void WorldComponentWheel::Drive(const Ref<SceneObject>& p_main, float p_sign) {
    if (!isMotorWheel || !wheelRigid) return;
    wheelRigid->AddOwnTorque(torqueDirection * (maxMotorTorque * forceSize * powerRelease * p_sign), ForceMode::ACCELERATION);
    if (!p_main) return;
    Vector3 direction = Cross(object().right(), p_main->up()).normalized();
    direction.y /= 2;
    wheelRigid->AddForce(direction * (maxForce * forceSize * forceMultiplier * powerRelease * p_sign), ForceMode::ACCELERATION);
}

}  // namespace game
