#pragma once

#include "engine/physics/RigidBody.h"

namespace engine {

// Connects the body on its object, or else the nearest one above, to another body or to the world. The two no longer collide.
class Joint : public Component {
    EXPOSE(Joint, Component, connectedBody)
public:
    Joint();
    ~Joint() override;

    Watched<Ref<RigidBody>> connectedBody{this};              // none: to the world, where it is
    Ref<RigidBody> partner() const { return connectedBody; }  // reads as empty once that has gone; the joint then holds nothing

    void OnEnable() override;
    void OnDisable() override;
    void OnChange() override;
    void OnMove() override;

    struct State;
    const std::unique_ptr<State> state;  // what the physics library knows of it

private:
    friend class World;
    virtual void Build() = 0;
    virtual bool Prepare() { return false; }        // before each physics step; whether it moves by itself
    virtual bool isFixed() const { return false; }  // a place written to one of the two is where the joint holds it from then on
    virtual bool isCarrying() const { return false; }
    virtual Vector3 pivot() const { return {}; }  // in its object's frame; it turns about the z axis there
    virtual Quaternion turn() const { return {}; }
};

// Welds the two bodies together. Writing the transform of one of them re-anchors the joint there.
class FixedJoint final : public Joint {
    EXPOSE(FixedJoint, Joint, carriesPartner)
public:
    bool carriesPartner = false;  // a kinematic one, such as a driver, rides along; otherwise it holds this joint's body where it is

private:
    void Build() override;
    bool isFixed() const override { return true; }
    bool isCarrying() const override { return carriesPartner && partner() && partner()->isKinematic; }
};

struct JointMotor {
    EXPOSE(JointMotor, void, targetVelocity, force, isFreeSpinning)
public:
    float targetVelocity = 0;     // degrees per second
    float force = 0;              // the most that it turns with
    bool isFreeSpinning = false;  // drives, and never brakes
};

// Lets its body turn about an axis, by itself or by a motor.
class HingeJoint final : public Joint {
    EXPOSE(HingeJoint, Joint, anchor, axis, usesMotor, motor)
public:
    Watched<Vector3> anchor{this}, axis{this, Vector3::RIGHT};  // in its object's frame
    bool usesMotor = false;
    JointMotor motor;

private:
    void Build() override;
    bool Prepare() override;
    Vector3 pivot() const override { return anchor; }
    Quaternion turn() const override { return Quaternion::Between(Vector3::FORWARD, axis); }
};

}  // namespace engine
