#pragma once

#include "game/character/input/InputComponentJoystick.h"

namespace game {

// A cross on the screen that goes in one of four directions at a time. A thumb may slide from one to another. It may have a button in the
// middle.
class InputComponentVirtualDPad : public InputComponentJoystick {
    EXPOSE(InputComponentVirtualDPad, InputComponentJoystick, isUseMiddleButton, middleButton, OnUIPress_Middle, OnUIRelease_Middle)
public:
    bool isUseMiddleButton = false;
    Ref<SceneObject> middleButton;
    Callback<void()> EventMiddleButtonPress, EventMiddleButtonRelease;

    void CheckIfUseMiddleButton();
    void OnUIPress_Middle();
    void OnUIRelease_Middle() { EventMiddleButtonRelease(); }

    void OnStart() override;

protected:
    void Follow(const Vector2& p_pixels) override;
};

}  // namespace game
