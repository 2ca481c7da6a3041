/*
 * Adds the visible part and the dead zone to the base joystick. Follow brings a floating stick to
 * a new finger, Pull turns the raw values into axes and moves the knob, and Release puts the knob
 * back in the middle.
 */
#include "game/character/input/InputComponentVirtualJoystick.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/world/WorldHelper.h"

namespace game {

REGISTER(InputComponentVirtualJoystick)

void InputComponentVirtualJoystick::Follow(const Vector2& p_pixels) {
    // Uses the point where the finger went down, not where it has slid to since.
    if (joystickType == JoystickTypes::FLOATING && state == InputPressState::JUST_DOWN) Place(Input::FindTouch(touchIndex)->start);
    InputComponentJoystick::Follow(p_pixels);
}

void InputComponentVirtualJoystick::Pull(const Vector2& p_direction) {
    InputComponentJoystick::Pull(p_direction);
    Push(Shape({rawX, rawY}));
    const Vector2 knob = direction.length() < reach() ? direction : direction.normalized() * reach();
    joystick->object().SetLocalPosition({knob.x, knob.y, 0});
}

void InputComponentVirtualJoystick::Place(const Vector2& p_pixels) {
    SceneObject& base = background->object();
    const Vector2 place = Touches::ToPlane(*base.parent(), p_pixels);
    base.SetLocalPosition({place.x, place.y, 0});
    ShowFloating(true);
}

// Maps the range between the dead zone and the full radius to 0..1.
Vector2 InputComponentVirtualJoystick::Shape(const Vector2& p_raw) const {
    const float length = p_raw.length();
    if (length < minValue) return {};
    // With a minValue of 0.2, a raw length of 0.6 gives (0.6 - 0.2) / 0.8 = 0.5, so the axes rise
    // from 0 at the edge of the dead zone instead of jumping to 0.2.
    const Vector2 push = p_raw / length * std::min((length - minValue) / (1 - minValue), 1.f);
    return {WorldHelper::SnapNumber(push.x, snapValue), WorldHelper::SnapNumber(push.y, snapValue)};
}

void InputComponentVirtualJoystick::Release() {
    InputComponentJoystick::Release();
    joystick->object().SetLocalPosition({});
    if (joystickType == JoystickTypes::FLOATING) ShowFloating(false);
}

void InputComponentVirtualJoystick::ShowFloating(bool p_isHeld) {
    background->object().SetActive(p_isHeld);
    if (rest) rest->SetActive(!p_isHeld);
}

}  // namespace game
