#pragma once

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Something that has a say in where a constraint leads.
struct ConstraintSource {
    EXPOSE(ConstraintSource, void, target, weight)
public:
    Ref<SceneObject> target;
    float weight = 1;
};

// What corrects the place of its object each frame, after clips and late-frame steps. On a bone it changes what a clip has made of it.
// Without any source it does nothing.
class Constraint : public Component {
    EXPOSE(Constraint, Component, sources, weight)
public:
    std::vector<ConstraintSource> sources;  // it follows the middle of them
    float weight = 1;                       // 0 leaves everything as it is

    void OnConstraint() override;

protected:
    virtual void Apply(const Vector3& p_point) = 0;
};

// Points the forward axis at the sources.
class AimConstraint final : public Constraint {
    EXPOSE(AimConstraint, Constraint, rotationOffset)
public:
    Vector3 rotationOffset;  // Euler angles in degrees, in its own axes

protected:
    void Apply(const Vector3& p_point) override;
};

// Turns a head or an eye, which clips place anew each frame, towards the sources as far as it can, and takes its time.
class LookAtConstraint final : public Constraint {
    EXPOSE(LookAtConstraint, Constraint, widest, quickness)
public:
    float widest = 60;    // degrees from where it looks by itself; what is beyond twice that is let go
    float quickness = 6;  // how much of the way it turns in a second

protected:
    void Apply(const Vector3& p_point) override;

private:
    Quaternion turn;  // that it adds
};

// Stays with the sources.
class FollowConstraint final : public Constraint {
    EXPOSE(FollowConstraint, Constraint, offset, turns)
public:
    Vector3 offset;      // as seen from the first source
    bool turns = false;  // with the first source

protected:
    void Apply(const Vector3& p_point) override;
};

}  // namespace engine
