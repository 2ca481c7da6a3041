#pragma once

#include "engine/physics/Joint.h"
#include "game/terrain/WorldObjectBase.h"

namespace game {

// A limb on a hinge, whose motor swings it back and forth.
class WorldComponentKnee : public WorldObjectBase {
    EXPOSE(WorldComponentKnee, WorldObjectBase, kneeRigid, kneeHinge, kneeCollider, rotationDirection, maxMotorVelocity, waitTime)
public:
    Ref<RigidBody> kneeRigid;
    Ref<HingeJoint> kneeHinge;
    Ref<Collider> kneeCollider;
    int rotationDirection = 0;
    float maxMotorVelocity = 300;  // degrees per second
    int waitTime = 1;              // seconds for each way

    bool isClockWiseDirection() const { return rotationDirection == 0; }
    void MoveKnee();
    void StopMoveKnee();  // the limb keeps turning in its last direction
    void SetMotorDirection(int p_direction);
    void UpdateMotorMaxForce(float p_maxVelocity);

    void OnPhysicsStep() override;
    void OnLateFrame() override;

private:
    Routine Swing();
    void Turn(bool p_isForward);
};

}  // namespace game
