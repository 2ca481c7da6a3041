#include "game/character/input/InputComponentJoystick.h"

#include <utility>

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
    if (isPress() && !object().isActive()) Release();  // its touch area does not know of a finger that was handed on
    const bool wasShown = std::exchange(isShown, object().isActive());
    if (isShown && !wasShown && !isPress()) TakeRestingThumb();
    const TouchPoint* early = Input::FindTouch(earlyTouch);
    if (!early || !early->isDown()) earlyTouch = Touches::NOBODY;
    else if (isAllowInput && object().isActive()) Press(earlyTouch);
    if (!isPress()) return;
    if (const TouchPoint* finger = Input::FindTouch(touchIndex)) Follow(finger->position);
    else Pull(Vector2{Input::RawAxis("RightHorizontal"), Input::RawAxis("RightVertical")} * reach());
}

// A thumb may already lie where the stick appears: it waits for a game to begin, or has held the stick all the way from the last scene. Other sticks
// aim, and act when they are let go.
void InputComponentJoystick::TakeRestingThumb() {
    if (id != InputComponentId::JOYSTICK_LEFT) return;
    const Ref<TouchArea> area = object().Get<TouchArea>();
    InputController& input = *InputController::instance;
    for (const TouchPoint& touch : Input::touches()) {
        const bool isTurningView = input.isAllowInput && touch.finger == input.mainTouchIndex && input.isBigMovement();
        if (!area || isTurningView || !area->place().Contains(Touches::ToPlane(object(), touch.start))) continue;
        input.OnInputUIPress(touch.finger);
        earlyTouch = touch.finger;
    }
}

void InputComponentJoystick::Follow(const Vector2& p_pixels) { Pull(Touches::ToPlane(background->object(), p_pixels)); }

void InputComponentJoystick::Pull(const Vector2& p_direction) {
    direction = p_direction;
    rawX = direction.x / reach();
    rawY = direction.y / reach();
    angle = InputScheme::AngleOf(direction);
}

// A finger that still rests on a hidden stick goes on with the one that another panel shows in its place, or with this one when it is shown again.
void InputComponentJoystick::Release() {
    const TouchPoint* finger = object().isActive() ? nullptr : Input::FindTouch(touchIndex);
    const Ref<InputComponentJoystick> next = InputController::instance->GetJoystickComponent(id);
    const bool isReplaced = next && next->object().isActive();
    if (finger && finger->isDown()) (isReplaced ? *next : *this).earlyTouch = touchIndex;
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
