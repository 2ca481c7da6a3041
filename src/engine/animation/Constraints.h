#pragma once

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

// A weighted target of a constraint.
struct ConstraintSource {
    EXPOSE(ConstraintSource, void, target, weight)
public:
    Ref<SceneObject> target;
    float weight = 1;
};

// The base of constraints, which adjust their object's transform after animation and the late-frame steps. Without sources it does nothing.
class Constraint : public Component {
    EXPOSE(Constraint, Component, sources, weight)
public:
    std::vector<ConstraintSource> sources;  // the constraint follows their weighted average
    float weight = 1;                       // 0 leaves everything as it is

    void OnConstraint() override;

protected:
    virtual void Apply(const Vector3& p_point) = 0;
};

// Points the forward axis at the sources.
class AimConstraint final : public Constraint {
    EXPOSE(AimConstraint, Constraint, rotationOffset)
public:
    Vector3 rotationOffset;  // Euler angles in degrees, in the object's own axes

protected:
    void Apply(const Vector3& p_point) override;
};

// Turns an animated head or eye towards the sources, smoothly and within an angle limit.
class LookAtConstraint final : public Constraint {
    EXPOSE(LookAtConstraint, Constraint, maxAngle, damping)
public:
    float maxAngle = 60;  // degrees from the animated direction; sources beyond twice that are ignored
    float damping = 6;    // per second: the rest of the way shrinks to 1/e in 1/damping seconds

protected:
    void Apply(const Vector3& p_point) override;

private:
    Quaternion turn;  // the rotation that is added to the animation
};

// Keeps its object at the sources' position.
class FollowConstraint final : public Constraint {
    EXPOSE(FollowConstraint, Constraint, offset, turns)
public:
    Vector3 offset;      // in the frame of the first source
    bool turns = false;  // whether it also rotates with the first source

protected:
    void Apply(const Vector3& p_point) override;
};

}  // namespace engine
