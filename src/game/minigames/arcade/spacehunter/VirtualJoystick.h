#pragma once

#include "game/character/input/InputComponentJoystick.h"

namespace game::arcade::spacehunter {

// A pad that only tells the direction of a push, however far the finger is from its middle.
class VirtualJoystick : public InputComponentJoystick {
    EXPOSE(VirtualJoystick, InputComponentJoystick, joystickImg)
public:
    Ref<SceneObject> joystickImg;  // the knob, below the background
    Vector2 InputDirection;        // its length is 1, or 0 while nobody touches the pad

protected:
    void Follow(const Vector2& p_pixels) override;
    void Release() override;

private:
    void SetDirection(const Vector2& p_direction);
};

}  // namespace game::arcade::spacehunter
