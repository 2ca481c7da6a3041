#pragma once

#include "game/character/input/InputComponentJoystick.h"

namespace game {

// Four direction buttons on the screen, and optionally one in the middle. The axes are independent, so two directions can be held at once. A finger
// may slide from one button to the next.
class InputComponentVirtualDPad : public InputComponentJoystick {
    EXPOSE(InputComponentVirtualDPad, InputComponentJoystick, isUseMiddleButton, middleButton, OnUIPress_Middle, OnUIRelease_Middle,
           OnUIPress_LeftDir, OnUIRelease_LeftDir, OnUIPress_RightDir, OnUIRelease_RightDir, OnUIPress_UpDir, OnUIRelease_UpDir, OnUIPress_DownDir,
           OnUIRelease_DownDir)
public:
    bool isUseMiddleButton = false;
    Ref<SceneObject> middleButton;
    Callback<void()> EventMiddleButtonPress, EventMiddleButtonRelease;

    void CheckIfUseMiddleButton();
    void OnUIPress_Middle();
    void OnUIRelease_Middle() { EventMiddleButtonRelease(); }
    void OnUIPress_LeftDir() { Hold(x, -1); }
    void OnUIRelease_LeftDir() { x = 0; }
    void OnUIPress_RightDir() { Hold(x, 1); }
    void OnUIRelease_RightDir() { x = 0; }
    void OnUIPress_UpDir() { Hold(y, 1); }
    void OnUIRelease_UpDir() { y = 0; }
    void OnUIPress_DownDir() { Hold(y, -1); }
    void OnUIRelease_DownDir() { y = 0; }

    void OnStart() override;

protected:
    void Follow(const Vector2&) override {}  // only its buttons set the axes

private:
    void Hold(float& p_axis, float p_value);
};

// A joystick made of four separate button controls. Left takes precedence over right, and up over down.
class InputComponentGPadArrows : public InputComponentJoystick {
    EXPOSE(InputComponentGPadArrows, InputComponentJoystick, btnLeft, btnRight, btnUp, btnDown)
public:
    using Button = Ref<InputComponent>;
    Button btnLeft, btnRight, btnUp, btnDown;

    void SetButtons(const Button& p_left, const Button& p_right, const Button& p_up, const Button& p_down);
    void FrameStep() override;
};

}  // namespace game
