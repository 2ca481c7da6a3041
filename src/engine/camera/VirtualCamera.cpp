/*
 * Picks the virtual camera that counts and moves it. Enabled cameras enter a shared list, in which
 * FindActive looks for the highest priority on the given layers. Step runs one camera for a frame:
 * Begin if it has just been enabled, then Move, Turn and the camera collision around them, and it
 * writes the result to the object. The derived cameras replace some of these steps and leave their
 * order to Step.
 */
#include "engine/camera/VirtualCamera.h"

#include "engine/camera/CameraProtection.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(Aim)
REGISTER(VirtualCamera)
REGISTER(FollowCamera)
REGISTER(FramingCamera)

static std::vector<VirtualCamera*> active;  // in the order in which they were enabled

// The part of the remaining way to cover in this time, so that 1% is left after p_damping seconds
// at any frame rate. With a damping of 2, one second covers 1 - 0.1 = 0.9, and two cover 0.99.
float DampingPart(float p_damping, float p_seconds) { return p_damping > 0 ? 1 - std::pow(0.01f, p_seconds / p_damping) : 1; }

void VirtualCamera::OnEnable() {
    active.push_back(this);
    isNew = true;
}

void VirtualCamera::OnDisable() { std::erase(active, this); }

Ref<VirtualCamera> VirtualCamera::FindActive(LayerMask p_layers) {
    VirtualCamera* found = nullptr;
    // Among equal priorities, the camera that was enabled last wins. Without a match, the result
    // is empty.
    for (VirtualCamera* camera : active)
        if (p_layers.Has(camera->object().layer) && (!found || camera->priority >= found->priority)) found = camera;
    return found;
}

// Has to come after OnEnable, which sets isNew again; the next Step would then call Begin and jump
// without damping.
void VirtualCamera::ForcePlace(const Vector3& p_position, const Quaternion& p_rotation) {
    object().SetPlace(p_position, p_rotation);
    isNew = false;
}

View VirtualCamera::Step(float p_seconds) {
    constexpr float NO_DAMPING = 1e6f;  // seconds; any damping is over by then
    if (std::exchange(isNew, false)) {
        Begin();
        p_seconds = NO_DAMPING;
    }
    Vector3 position = Move(p_seconds);
    const Ref<CameraProtection> guard = protection();
    const Ref<SceneObject>& shown = lookAt ? lookAt : follow;
    if (guard) position = guard->Lift(*shown, FindMotif(), position, p_seconds);
    const Quaternion rotation = Turn(position, p_seconds);
    // Lift comes before Turn, so that the camera looks from the raised place; Protect comes after
    // it, so that being pulled in does not change the rotation. Without any target there is no
    // guard, so shown is not empty here.
    if (guard) position = guard->Protect(*shown, FindMotif(), position, p_seconds);
    object().SetPlace(position, rotation);
    return {position, rotation, fieldOfView};
}

Ref<CameraProtection> VirtualCamera::protection() const {
    const Ref<CameraProtection> found = object().Get<CameraProtection>();
    return found && found->isOn() && (lookAt || follow) ? found : nullptr;
}

Vector3 VirtualCamera::FindMotif() const { return lookAt ? lookAt->position() : follow->position(); }

Quaternion VirtualCamera::Turn(const Vector3& p_position, float p_seconds) {
    return lookAt ? TurnTo(lookAt->position(), p_position, {}, p_seconds) : object().rotation();
}

Quaternion VirtualCamera::TurnTo(const Vector3& p_point, const Vector3& p_position, const Aim& p_aim, float p_seconds) const {
    if (p_point == p_position) return object().rotation();
    const Vector3 now = object().rotation().euler(), wanted = Quaternion::Looking(p_point - p_position).euler();
    return Quaternion::FromEuler({now.x + AngleBetween(now.x, wanted.x) * DampingPart(p_aim.verticalDamping, p_seconds),
                                  now.y + AngleBetween(now.y, wanted.y) * DampingPart(p_aim.horizontalDamping, p_seconds), 0});
}

Vector3 FollowCamera::Move(float p_seconds) {
    if (!follow) return object().position();
    const Quaternion frame = isLevel ? Quaternion::About(Vector3::UP, follow->rotation().euler().y) : follow->rotation();
    const Vector3 wanted = follow->position() + frame * offset;
    // Eases from where the object is, including any pull by a CameraProtection in the last frame.
    return object().position() + (wanted - object().position()) * DampingPart(damping, p_seconds);
}

Quaternion FollowCamera::Turn(const Vector3& p_position, float p_seconds) {
    return lookAt ? TurnTo(FindMotif(), p_position, aim, p_seconds) : object().rotation();
}

Vector3 FollowCamera::FindMotif() const { return lookAt ? lookAt->ToWorld(aim.offset) : follow->position(); }

void FramingCamera::Begin() {
    if (follow) middle = follow->ToWorld(offset);
}

Vector3 FramingCamera::Move(float p_seconds) {
    if (!follow) return object().position();
    middle += (follow->ToWorld(offset) - middle) * DampingPart(damping, p_seconds);
    // Move runs before Turn, so this is still the rotation of the last frame.
    return middle - object().forward() * distance;
}

void FramingCamera::ForcePlace(const Vector3& p_position, const Quaternion& p_rotation) {
    VirtualCamera::ForcePlace(p_position, p_rotation);
    // Reverses the last line of Move, with the rotation that has just been set, so that easing
    // continues from the given position.
    middle = p_position + object().forward() * distance;
}

}  // namespace engine
