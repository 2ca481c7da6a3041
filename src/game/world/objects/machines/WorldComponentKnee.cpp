#include "game/world/objects/machines/WorldComponentKnee.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"

namespace game {

REGISTER(WorldComponentKnee)

void WorldComponentKnee::MoveKnee() {
    StopMoveKnee();
    StartRoutine(Swing());
}

void WorldComponentKnee::StopMoveKnee() { StopRoutine("Swing"); }

Routine WorldComponentKnee::Swing() {
    for (bool isForward = true;; isForward = !isForward) {
        Turn(isForward);
        co_await Seconds(static_cast<float>(waitTime));
    }
}

void WorldComponentKnee::Turn(bool p_isForward) {
    if (kneeHinge) kneeHinge->motor.targetVelocity = p_isForward ? maxMotorVelocity : -maxMotorVelocity;
}

void WorldComponentKnee::SetMotorDirection(int p_direction) {
    rotationDirection = p_direction;
    Turn(isClockWiseDirection());
}

void WorldComponentKnee::UpdateMotorMaxForce(float p_maxVelocity) {
    maxMotorVelocity = p_maxVelocity;
    Turn(isClockWiseDirection());
}

// The limb turns about the hinge's axis alone. It begins to swing as soon as its machine stands in the realm.
void WorldComponentKnee::OnLateFrame() {
    if (!kneeRigid || !kneeHinge || kneeRigid->isKinematic) return;
    SceneObject& limb = kneeRigid->object();
    if (!kneeHinge->partner()) {
        kneeHinge->connectedBody = limb.parent()->GetInParents<RigidBody>();
        MoveKnee();
    }
    limb.SetLocalRotation(Quaternion::FromEuler(Scale(limb.localRotation().euler(), kneeHinge->axis)));
}

}  // namespace game
