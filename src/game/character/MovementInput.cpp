/*
 * Decides in each frame whether keys or touch steer, and passes the new target on. CheckMoving has
 * to run before UpdateMovingTarget, which acts on the flags it sets.
 */
#include "game/character/MovementInput.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(MovementInput)

void MovementInput::FindCamera() {
    // Fills only what is unset, so it can run again in OnStart without replacing a chosen mainCam.
    if (!camera) camera = Camera::Main();
    if (!mainCam && camera) mainCam = &camera->object();
}

bool MovementInput::isAllowControl() const {
    return std::ranges::none_of(controlLocks, [](const Ref<const Object>& p_holder) { return bool(p_holder); });
}

void MovementInput::LockControl(const Object& p_holder, bool p_isLocked) {
    // Dropping the holder's old entry first means that one unlock is enough after several locks.
    std::erase_if(controlLocks, [&](const Ref<const Object>& p_other) { return !p_other || p_other.Get() == &p_holder; });
    if (p_isLocked) controlLocks.emplace_back(&p_holder);
}

bool MovementInput::CheckMoving() {
    isMouseTouchMoving = false;
    isKeyMoving = CheckKeyMoving();
    // Keys win: touch is not even checked while they move the avatar.
    if (!isKeyMoving) isMouseTouchMoving = isAllowMouseTouchControl && CheckMouseTouchMoving();
    return isKeyMoving || isMouseTouchMoving;
}

void MovementInput::UpdateMovingTarget() {
    if (isKeyMoving) UpdateKeyMovingTarget();
    else if (isMouseTouchMoving) UpdateMouseTouchMovingTarget();
    ReportTarget();
}

}  // namespace game
