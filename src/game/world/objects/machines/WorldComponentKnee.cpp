#include "game/world/objects/machines/WorldComponentKnee.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/world/objects/machines/WorldVehicleController.h"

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

// Joins the limb to its machine once that stands in the realm, where it has a controller. Until then, the hinge holds the place where the block was
// made.
void WorldComponentKnee::OnPhysicsStep() {
    if (!kneeRigid || !kneeHinge || kneeHinge->partner() || !object().GetInParents<WorldVehicleController>()) return;
    kneeHinge->connectedBody = kneeRigid->object().parent()->GetInParents<RigidBody>();
    MoveKnee();
}

// The limb of another player's machine is only animated, within the limits of its hinge: the motor turns back up to a frame late. The player's own is
// left to its joints: writing its rotation would set them anew in each frame, and what hangs on them would come off bit by bit.
void WorldComponentKnee::OnLateFrame() {
    if (!kneeRigid || !kneeHinge || !kneeHinge->partner() || !kneeRigid->isKinematic) return;
    SceneObject& limb = kneeRigid->object();
    const float angle = AngleBetween(0, Dot(limb.localRotation().euler(), kneeHinge->axis));
    const float next = angle + kneeHinge->motor.targetVelocity * Clock::delta();
    limb.SetLocalRotation(Quaternion::About(kneeHinge->axis, std::clamp(next, kneeHinge->minAngle, kneeHinge->maxAngle)));
}

}  // namespace game
