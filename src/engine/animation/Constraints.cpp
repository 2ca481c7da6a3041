#include "engine/animation/Constraints.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(ConstraintSource)
REGISTER(Constraint)
REGISTER(AimConstraint)
REGISTER(LookAtConstraint)
REGISTER(FollowConstraint)

void Constraint::OnConstraint() {
    Vector3 sum;
    float all = 0;
    for (const auto& [target, share] : sources) {
        if (!target) continue;
        sum += target->position() * share;
        all += share;
    }
    if (all > 0 && weight > 0) Apply(sum / all);
}

void AimConstraint::Apply(const Vector3& p_point) {
    const Quaternion aimed = Quaternion::Looking(p_point - object().position()) * Quaternion::FromEuler(rotationOffset);
    object().SetRotation(Slerp(object().rotation(), aimed, weight));
}

void LookAtConstraint::Apply(const Vector3& p_point) {
    const Quaternion own = object().rotation();
    const Vector3 offset = own.inverse() * (p_point - object().position());
    const float angle = Angle(Vector3::FORWARD, offset);
    const Quaternion wanted =
        angle > maxAngle * 2 ? Quaternion() : RotateTowards({}, Quaternion::Between(Vector3::FORWARD, offset), std::min(angle, maxAngle) * weight);
    turn = Slerp(turn, wanted, 1 - std::exp(-damping * Clock::delta()));
    object().SetRotation(own * turn);
}

void FollowConstraint::Apply(const Vector3& p_point) {
    const Ref<SceneObject> first = sources[0].target;
    const Quaternion rotation = first ? first->rotation() : object().rotation();
    object().SetPlace(Lerp(object().position(), p_point + rotation * offset, weight),
                      turns ? Slerp(object().rotation(), rotation, weight) : object().rotation());
}

}  // namespace engine
