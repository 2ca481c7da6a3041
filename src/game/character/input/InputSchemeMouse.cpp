/*
 * Turns the left and right mouse buttons into the touch state of the base class, so that code
 * written for fingers can read it. UpdateAllInput fills the state each frame, and CleanUpInput
 * must follow once the frame has been read, since it frees the main touch.
 */
#include "game/character/input/InputSchemeMouse.h"

#include "engine/data/Contains.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"

namespace game {

bool InputSchemeMouse::CheckCameraRotateBegin() const { return isAllowInput && !isOverUI && Input::IsMouseDown(RIGHT); }
bool InputSchemeMouse::CheckCameraRotateEnd() const { return Input::IsMouseUp(RIGHT); }

void InputSchemeMouse::UpdateAllInput() {
    isOverUI = isUICameraOverUI();
    // Both buttons together still count as one touch, so isTwoTouches is never true here.
    touchCount = Input::IsMouseHeld(LEFT) || Input::IsMouseHeld(RIGHT) ? 1 : 0;
    // The left button goes first, so it wins if both go down in one frame.
    UpdateButton(LEFT, position1, pressInitPosition1);
    UpdateButton(RIGHT, position2, pressInitPosition2);
    position = Input::mousePosition();
    // While the right button is the main touch, a left press is not adopted, even after the right
    // one lifts: UpdateButton needs a new press.
    if (mainTouchIndex != LEFT) return;
    isMainTouchBegin = Input::IsMouseDown(LEFT);
    isMainTouchPress = Input::IsMouseHeld(LEFT);
    isMainTouchRelease = Input::IsMouseUp(LEFT);
    if (moveDirection() != InputMoveDirection::NONE) mainTouchAngle = AngleOf(position - pressInitPosition);
}

// The first button to be pressed becomes the main touch, unless it holds a control on the screen.
void InputSchemeMouse::UpdateButton(int p_button, Vector2& p_position, Vector2& p_pressInitPosition) {
    p_position = Input::mousePosition();
    if (!Input::IsMouseDown(p_button)) return;
    p_pressInitPosition = p_position;
    if (Contains(interfaceTouches, p_button) || mainTouchIndex != Touches::NOBODY) return;
    mainTouchIndex = p_button;
    pressInitPosition = p_position;
    timerPress = Clock::realTime();
}

void InputSchemeMouse::CleanUpInput() {
    isMainTouchBegin = isMainTouchRelease = false;
    for (const int button : {LEFT, RIGHT}) {
        if (!Input::IsMouseUp(button)) continue;
        std::erase(interfaceTouches, button);
        if (mainTouchIndex != button) continue;
        isMainTouchPress = false;
        mainTouchIndex = Touches::NOBODY;
    }
}

}  // namespace game
