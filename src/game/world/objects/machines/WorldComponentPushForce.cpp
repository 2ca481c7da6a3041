/*
 * Turns an activation into a force on the machine's body. SetForceActivated leaves a flag that the
 * next OnPhysicsStep consumes before it pushes, either at the body's center or at a given
 * position. A push at a position is bent according to forceDirectionFromCenter, so
 * CalculateForceDirectionFromCenterObject has to run before it; until then the direction is used
 * as it is.
 */
#include "game/world/objects/machines/WorldComponentPushForce.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentPushForce)

void WorldComponentPushForce::ActivateComponent(bool p_activate) {
    ReloadForceSize();
    // A body once found is kept, while the size is reloaded on each call, even when the part is
    // deactivated.
    if (!p_activate || rigid || !mainObject) return;
    rigid = mainObject->rigid;
    const auto block = mainObject.As<WorldBlockObject>();
    if (!rigid && block && block->groupParent) rigid = block->groupParent->rigid;
}

void WorldComponentPushForce::ReloadForceSize() {
    forceSize = 1;
    const Ref<WorldObjectBoundInfo> bound = mainObject ? mainObject->boundInfo : nullptr;
    if (!bound) return;
    const float usual = Scale(bound->boundSize(), bound->defaultScale).volume();
    forceSize = bound->boundScaledSize.volume();
    // Limits what scaling can gain: with a usual volume of 2, a part scaled to 10 counts as 4, and
    // as 40 in FORCE mode.
    if (usual > 0) forceSize = std::clamp(forceSize, 0.3f * usual, 2 * usual);
    if (forceMode == ForceMode::FORCE) forceSize *= 10;
}

void WorldComponentPushForce::SetForceActivated(bool p_activate) {
    isForceActivated = isRenewed = p_activate;
    isUseForcePosition = false;
}

void WorldComponentPushForce::SetForceActivated(bool p_activate, bool p_useForcePosition, const Vector3& p_position) {
    isForceActivated = isRenewed = p_activate;
    isUseForcePosition = p_useForcePosition;
    forcePosition = p_position;
}

void WorldComponentPushForce::OnPhysicsStep() {
    // The step after an activation finds the flag set and clears it. If nobody renews it, the
    // following step drops both force and sound.
    if (!std::exchange(isRenewed, false)) isForceActivated = isSoundActivated = false;
    if (!CheckActiveForceComponent()) Reset();
    else if (isUseForcePosition) ActiveForce(forcePosition);
    else ActiveForce();
}

void WorldComponentPushForce::ActiveForce() {
    isForceActivated = true;
    if (rigid) rigid->AddForce(worldForceDirection() * force(), forceMode);
    ActiveForceEffect();
}

void WorldComponentPushForce::ActiveForce(const Vector3& p_position) {
    isForceActivated = true;
    if (rigid) rigid->AddForceAt(ShapedDirection() * force(), p_position, forceMode);
    ActiveForceEffect();
}

float WorldComponentPushForce::GetMaxForce() const {
    // An acceleration acts regardless of mass, so it is multiplied by the mass to compare with a
    // force: 5 on a body of 200 gives 1000.
    return maxForce * forceSize * powerRelease * (forceMode == ForceMode::ACCELERATION && rigid ? rigid->mass : 1);
}

Vector3 WorldComponentPushForce::ShapedDirection() const {
    Vector3 direction = worldForceDirection();
    switch (forceDirectionFromCenter) {
        case WorldObjectForceDirection::FORWARD:
            // A slope of 0.2 is flattened entirely, while (0, 0.6, 0.8) becomes (0, 0.3, 1.6) and,
            // normalized, about (0, 0.18, 0.98).
            if (std::abs(direction.y) < 0.25f) direction.y = 0;
            else direction = {direction.x * 2, direction.y / 2, direction.z * 2};
            return direction.normalized();
        case WorldObjectForceDirection::UPWARD:
        case WorldObjectForceDirection::UPWARD_FORWARD:
            if (direction.y < 0) direction.y = 0;
            else if (direction.y > 0.8f) direction = Vector3::UP;
            else direction = {direction.x / 2, direction.y * 2, direction.z / 2};
            return direction.normalized();
        default: return direction;
    }
}

WorldObjectForceDirection WorldComponentPushForce::CalculateForceDirectionFromCenterObject(const SceneObject& p_center) {
    using enum WorldObjectForceDirection;
    const Vector3 direction = worldForceDirection();
    const float fromForward = Angle(p_center.forward(), direction), fromUp = Angle(p_center.up(), direction);
    const auto classify = [&] {
        // The diagonal is tested first, because a direction 45 degrees from both axes would
        // otherwise count as FORWARD.
        if (fromForward <= 60 && fromUp <= 60) return UPWARD_FORWARD;
        if (fromForward <= 45) return FORWARD;
        if (fromForward >= 135) return BACKWARD;
        if (fromUp <= 45) return UPWARD;
        if (fromUp >= 135) return DOWNWARD;
        return Angle(p_center.right(), direction) < 90 ? RIGHT : LEFT;
    };
    return forceDirectionFromCenter = classify();
}

}  // namespace game
