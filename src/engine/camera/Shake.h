#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {

// Shakes its object around its current position, even while others move it, and leaves no offset behind. Shakes add up.
class Shake final : public Component {
    EXPOSE(Shake, Component)
public:
    static constexpr int ORDER = 20;  // after the cameras

    static void Start(SceneObject& p_object, const Vector3& p_amount, float p_seconds);  // the amount is the initial amplitude along each axis

    void OnConstraint() override;

private:
    struct Push {
        Vector3 amount;
        float duration = 0, passed = 0;
    };
    std::vector<Push> pushes;
    Vector3 rest, shaken;  // where the object belongs, and where it was put
};

}  // namespace engine
