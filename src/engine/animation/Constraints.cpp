/*
 * Turns an object towards the weighted average position of its sources.
 */
#include "engine/animation/Constraints.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(ConstraintSource)
REGISTER(AimConstraint)

void AimConstraint::OnConstraint() {
    Vector3 sum;
    float all = 0;
    for (const auto& [target, share] : sources) {
        if (!target) continue;
        sum += target->position() * share;
        all += share;
    }
    // Empty targets add no share, so if none is left the division below is not reached.
    if (all <= 0) return;
    const Quaternion aimed = Quaternion::Looking(sum / all - object().position()) * Quaternion::FromEuler(rotationOffset);
    object().SetRotation(Slerp(object().rotation(), aimed, weight));
}

}  // namespace engine
