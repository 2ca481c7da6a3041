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

// Points its object's forward axis at the sources, after animation and the late-frame steps. Without sources it does nothing.
class AimConstraint final : public Component {
    EXPOSE(AimConstraint, Component, sources, weight, rotationOffset)
public:
    std::vector<ConstraintSource> sources;  // it aims at their weighted average
    float weight = 1;                       // 0 leaves everything as it is
    Vector3 rotationOffset;                 // Euler angles in degrees, in the object's own axes

    void OnConstraint() override;
};

}  // namespace engine
