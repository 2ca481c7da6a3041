#pragma once

#include "engine/physics/RigidBody.h"

namespace engine {

// Connects the body on its object, or else the nearest one above, to another body or to the world. The two no longer collide.
class Joint : public Component {
    EXPOSE(Joint, Component, connectedBody)
public:
    Joint();
    ~Joint() override;

    Watched<Ref<RigidBody>> connectedBody{this};              // none: connects to the world, at the present place
    Ref<RigidBody> partner() const { return connectedBody; }  // reads as empty once the partner has been destroyed; the joint then holds nothing

    void OnEnable() override;
    void OnDisable() override;
    void OnChange() override;
    void OnMove() override;

    struct State;
    const std::unique_ptr<State> state;  // hides the physics library

private:
    friend class World;
    virtual void Build() = 0;
    virtual bool Prepare() { return false; }        // called before each physics step; returns whether the joint moves by itself
    virtual bool isFixed() const { return false; }  // whether writing the position of one of the bodies moves the anchor
    virtual bool isCarrying() const { return false; }
    virtual Vector3 pivot() const { return {}; }  // in the object's frame; the joint turns about the z axis there
    virtual Quaternion turn() const { return {}; }
};

// Welds the two bodies together. Writing the transform of one of them re-anchors the joint there.
class FixedJoint final : public Joint {
    EXPOSE(FixedJoint, Joint, carriesPartner)
public:
    bool carriesPartner = false;  // a kinematic partner, such as a driver, rides along; otherwise the partner holds this body in place

private:
    void Build() override;
    bool isFixed() const override { return true; }
    bool isCarrying() const override { return carriesPartner && partner() && partner()->isKinematic; }
};

struct JointMotor {
    EXPOSE(JointMotor, void, targetVelocity, force, isFreeSpinning)
public:
    float targetVelocity = 0;     // degrees per second
    float force = 0;              // the greatest torque of the motor
    bool isFreeSpinning = false;  // the motor only accelerates, and never brakes
};

// Lets its body turn about an axis, freely or driven by a motor, and as far as its limits allow.
class HingeJoint final : public Joint {
    EXPOSE(HingeJoint, Joint, anchor, axis, usesMotor, motor, minAngle, maxAngle)
public:
    Watched<Vector3> anchor{this}, axis{this, Vector3::RIGHT};  // in its object's frame
    bool usesMotor = false;
    JointMotor motor;
    float minAngle = 0, maxAngle = 0;  // degrees from where the two were joined; if they are equal, there are no limits

private:
    void Build() override;
    bool Prepare() override;
    Vector3 pivot() const override { return anchor; }
    Quaternion turn() const override { return Quaternion::Between(Vector3::FORWARD, axis); }
};

}  // namespace engine
