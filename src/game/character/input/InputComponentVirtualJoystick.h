#pragma once

#include "game/character/input/InputComponentJoystick.h"

namespace game {

enum class JoystickTypes { FIXED, FLOATING };  // a floating stick moves to where the finger goes down

// A stick on the screen, with a knob under the thumb.
class InputComponentVirtualJoystick : public InputComponentJoystick {
    EXPOSE(InputComponentVirtualJoystick, InputComponentJoystick, joystickType, joystick, rest, snapValue)
public:
    JoystickTypes joystickType = JoystickTypes::FIXED;
    Ref<Sprite> joystick;   // the knob on the background
    Ref<SceneObject> rest;  // optional: shows the place of a floating stick while nobody holds it
    float snapValue = 0;    // x and y snap to multiples of this; 0: no snapping

protected:
    void Follow(const Vector2& p_pixels) override;
    void Pull(const Vector2& p_direction) override;
    void Release() override;

private:
    void Place(const Vector2& p_pixels);
    Vector2 Shape(const Vector2& p_raw) const;
    void ShowFloating(bool p_isHeld);
};

}  // namespace game
