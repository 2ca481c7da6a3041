#pragma once

#include "engine/physics/Joint.h"
#include "game/world/objects/machines/WorldComponentPowerConsumer.h"

namespace game {

// A wheel with a body of its own on a hinge, which a motor turns and pushes along. One that is not driven brakes.
class WorldComponentWheel : public WorldComponentPowerConsumer {
    EXPOSE(WorldComponentWheel, WorldComponentPowerConsumer, wheelRigid, wheelCollider, hinge, maxMotorTorque, torqueDirection, maxForce,
           isMotorWheel)
public:
    Ref<RigidBody> wheelRigid;
    Ref<Collider> wheelCollider;
    Ref<HingeJoint> hinge;  // on the wheel's body; its motor is the brake
    float maxMotorTorque = 4000;
    Vector3 torqueDirection = Vector3::RIGHT;  // the axle in the wheel's own frame
    float maxForce = 10;
    float forceSize = 1;
    float forceMultiplier = 1;
    bool isMotorWheel = true;
    int rotationDirection = 0;  // 0 when the axle points to the control block's right, else 1

    bool isClockWiseDirection() const { return rotationDirection == 0; }

    void EnablePhysics(bool p_enable) override;
    void ActivateComponent(bool p_activate) override;
    virtual void ReloadForceSize();
    void SetRotationDirectionFromCenterObject(const SceneObject& p_center);
    void MotorForward(const Ref<SceneObject>& p_main) { Drive(p_main, isClockWiseDirection() ? 1 : -1); }
    void MotorBackward(const Ref<SceneObject>& p_main) { Drive(p_main, isClockWiseDirection() ? -1 : 1); }

    void OnPhysicsStep() override;

private:
    void Drive(const Ref<SceneObject>& p_main, float p_sign);
    void Spin(float p_sign);

    bool isDriven = false;  // driven since the last physics step
};

}  // namespace game
