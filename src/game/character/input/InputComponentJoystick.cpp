#include "game/character/input/InputComponentJoystick.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputScheme.h"

namespace game {

REGISTER(InputComponentJoystick)

void InputComponentJoystick::Press(int p_touch) {
    earlyTouch = isAllowInput ? Touches::NOBODY : p_touch;
    InputComponent::Press(p_touch);
}

void InputComponentJoystick::FrameStep() {
    InputComponent::FrameStep();
    if (!Input::FindTouch(earlyTouch)) earlyTouch = Touches::NOBODY;
    else if (isAllowInput) Press(earlyTouch);
    if (isPress()) Follow(Input::FindTouch(touchIndex)->position);
}

void InputComponentJoystick::Follow(const Vector2& p_pixels) {
    direction = Touches::ToPlane(background->object(), p_pixels);
    rawX = direction.x / reach();
    rawY = direction.y / reach();
    angle = InputScheme::AngleOf(direction);
}

void InputComponentJoystick::Release() {
    InputComponent::Release();
    direction = {};
    rawX = rawY = angle = 0;
    Push({});
}

void InputComponentJoystick::Push(const Vector2& p_push) {
    x = p_push.x;
    y = p_push.y;
    if (!joystickDirection) return;
    joystickDirection->SetActive(x != 0 || y != 0);
    joystickDirection->SetLocalRotation(Quaternion::FromEuler({0, 0, InputScheme::AngleOf(p_push) - 90}));
}

}  // namespace game
