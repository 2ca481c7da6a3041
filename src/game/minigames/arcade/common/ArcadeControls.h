#pragma once

#include <vector>

#include "engine/input/Input.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Touches.h"
#include "game/character/input/InputComponentJoystick.h"

namespace game::arcade {

// The picture of a cabinet's stick, which leans in one of eight directions. It follows a stick on the screen, the keys or the mouse, or is set by
// SetJoystickDirection.
class ArcadeGameJoystick : public Component {
    EXPOSE(ArcadeGameJoystick, Component, joystickSprite, joystickComponent, allowedJoystickMovement, controlledBy, up_key, left_key, down_key,
           right_key, targetPosition, onPressed)
public:
    enum class JOYSTICK_DIRECTION { LEFT, DOWN_LEFT, DOWN, DOWN_RIGHT, RIGHT, UP_RIGHT, UP, UP_LEFT, NEUTRAL };
    enum class CONTROLS { KEYBOARD, MOUSE, NONE };

    Ref<Sprite> joystickSprite;
    Ref<InputComponentJoystick> joystickComponent;                        // optional
    std::vector<JOYSTICK_DIRECTION> allowedJoystickMovement;              // the directions that it shows
    bool disableMovement = false;                                         // keeps the picture as it is
    JOYSTICK_DIRECTION joystick_direction = JOYSTICK_DIRECTION::NEUTRAL;  // the latest direction, even if the picture does not show it

    CONTROLS controlledBy = CONTROLS::NONE;
    KeyCode up_key = KeyCode::W, left_key = KeyCode::A, down_key = KeyCode::S, right_key = KeyCode::D;
    Ref<SceneObject> targetPosition;  // the point from which it leans towards the mouse
    bool onPressed = false;           // only while the left button is held

    void SetJoystickDirection(JOYSTICK_DIRECTION p_direction);
    static JOYSTICK_DIRECTION GetDirectionOnAngle(float p_degrees);  // counted from the left, anticlockwise
    void KeyboardControl();
    void MouseControls();

    void OnFrame() override;

private:
    void Lean(const Vector2& p_push);
};

// The picture of a cabinet's button, which lights up while its key or its touch area is pressed, or when the game sets it.
class ArcadeGameButton : public Component {
    EXPOSE(ArcadeGameButton, Component, buttonUI, buttonComponent, button_key)
public:
    Ref<Button> buttonUI;
    Ref<TouchArea> buttonComponent;  // optional
    KeyCode button_key = KeyCode::NONE;

    void ShowPressed(bool p_isPressed) { buttonUI->ShowPressed(p_isPressed, p_isPressed); }

    void OnCreate() override;
    void OnFrame() override;
};

}  // namespace game::arcade
