#include "game/character/input/InputComponentJoystick.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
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
    if (!isPress()) return;
    if (const TouchPoint* finger = Input::FindTouch(touchIndex)) Follow(finger->position);
    else Pull(Vector2{Input::RawAxis("RightHorizontal"), Input::RawAxis("RightVertical")} * reach());
}

void InputComponentJoystick::Follow(const Vector2& p_pixels) { Pull(Touches::ToPlane(background->object(), p_pixels)); }

void InputComponentJoystick::Pull(const Vector2& p_direction) {
    direction = p_direction;
    rawX = direction.x / reach();
    rawY = direction.y / reach();
    angle = InputScheme::AngleOf(direction);
}

// A finger that still rests on a hidden stick goes on with the one that another panel shows in its place.
void InputComponentJoystick::Release() {
    const TouchPoint* finger = object().isActive() ? nullptr : Input::FindTouch(touchIndex);
    const Ref<InputComponentJoystick> next = InputController::instance->GetJoystickComponent(id);
    if (finger && finger->isDown() && next && next->object().isActive()) next->earlyTouch = touchIndex;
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
    joystickDirection->SetLocalRotation(Quaternion::FromEuler({0, 0, angle - 90}));
}

}  // namespace game
