/*
 * Turns a touch into a direction of length 1 and a release into zero. Both go through
 * SetDirection, which keeps InputDirection, the pushed input and the knob in step.
 */
#include "game/minigames/arcade/spacehunter/VirtualJoystick.h"

#include "engine/object/Register.h"

namespace game::arcade::spacehunter {

REGISTER(VirtualJoystick)

void VirtualJoystick::Follow(const Vector2& p_pixels) {
    // The base must run first, because its direction is read next.
    InputComponentJoystick::Follow(p_pixels);
    SetDirection(direction.normalized());
}

void VirtualJoystick::Release() {
    InputComponentJoystick::Release();
    SetDirection({});
}

void VirtualJoystick::SetDirection(const Vector2& p_direction) {
    InputDirection = p_direction;
    Push(p_direction);
    // The knob moves by a third of the background's size: on a pad of 300 by 300, the direction
    // (0.6, 0.8) puts it at (60, 80).
    joystickImg->SetLocalPosition({p_direction.x * background->size.x / 3, p_direction.y * background->size.y / 3, 0});
}

}  // namespace game::arcade::spacehunter
