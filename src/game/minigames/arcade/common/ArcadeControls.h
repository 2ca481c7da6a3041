#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "game/character/input/InputComponentJoystick.h"

namespace game::arcade {

// The picture of a cabinet's stick, which leans in one of eight directions. It follows a stick on the screen, or whoever steers sets it.
class ArcadeGameJoystick : public Component {
    EXPOSE(ArcadeGameJoystick, Component, joystickSprite, joystickComponent, allowedJoystickMovement)
public:
    enum class JOYSTICK_DIRECTION { LEFT, DOWN_LEFT, DOWN, DOWN_RIGHT, RIGHT, UP_RIGHT, UP, UP_LEFT, NEUTRAL };

    Ref<Sprite> joystickSprite;
    Ref<InputComponentJoystick> joystickComponent;            // optional
    std::vector<JOYSTICK_DIRECTION> allowedJoystickMovement;  // the directions that it shows
    bool disableMovement = false;                             // it stays as it is

    void SetJoystickDirection(JOYSTICK_DIRECTION p_direction);
    static JOYSTICK_DIRECTION GetDirectionOnAngle(float p_degrees);  // from the left, against the clock

    void OnFrame() override;
};

// The picture of one of its buttons, which lights up while a key is held.
class ArcadeGameButton : public Component {
    EXPOSE(ArcadeGameButton, Component, buttonUI)
public:
    Ref<Button> buttonUI;

    void ShowPressed(bool p_isPressed) { buttonUI->ShowPressed(p_isPressed, p_isPressed); }
};

}  // namespace game::arcade
