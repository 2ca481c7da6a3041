#pragma once

#include "game/character/input/InputComponentJoystick.h"

namespace game {

// A cross on the screen that goes in one of four directions at a time. A thumb may slide from one to another.
class InputComponentVirtualDPad : public InputComponentJoystick {
    EXPOSE(InputComponentVirtualDPad, InputComponentJoystick)

protected:
    void Follow(const Vector2& p_pixels) override;
};

}  // namespace game
