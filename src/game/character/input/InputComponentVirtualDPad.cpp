/*
 * Turns button presses into joystick axes in two ways. The on-screen pad is driven by events: a
 * press handler sets one axis through Hold, and the matching release handler puts it back to 0.
 * The four-button stick polls its controls once a frame instead and derives both axes and the
 * press state from them.
 */
#include "game/character/input/InputComponentVirtualDPad.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(InputComponentVirtualDPad)
REGISTER(InputComponentGPadArrows)

void InputComponentVirtualDPad::OnStart() {
    InputComponentJoystick::OnStart();
    CheckIfUseMiddleButton();
}

void InputComponentVirtualDPad::CheckIfUseMiddleButton() {
    if (middleButton) middleButton->SetActive(isUseMiddleButton);
}

void InputComponentVirtualDPad::OnUIPress_Middle() {
    // The finger is claimed for the interface even while input is not allowed, so that it does not
    // act on the world.
    InputController::instance->OnInputUIPress(Touches::current());
    if (isAllowInput) EventMiddleButtonPress();
}

void InputComponentVirtualDPad::Hold(float& p_axis, float p_value) {
    if (!Input::FindTouch(Touches::current())) return;  // the mouse moves over the button without being pressed
    InputController::instance->OnInputUIPress(Touches::current());
    if (isAllowInput) p_axis = p_value;
}

// ---- InputComponentGPadArrows

void InputComponentGPadArrows::SetButtons(const Button& p_left, const Button& p_right, const Button& p_up, const Button& p_down) {
    btnLeft = p_left;
    btnRight = p_right;
    btnUp = p_up;
    btnDown = p_down;
}

void InputComponentGPadArrows::FrameStep() {
    const auto isHeld = [](const Button& p_button) { return p_button && p_button->isPress(); };
    x = isHeld(btnLeft) ? -1 : isHeld(btnRight) ? 1 : 0;
    y = isHeld(btnUp) ? 1 : isHeld(btnDown) ? -1 : 0;
    const bool isPushed = x != 0 || y != 0;
    // Only a change between resting and pushed sets a new state, so going straight from left to
    // right does not count as another press.
    if (isPushed != isPress()) state = isPushed ? InputPressState::JUST_DOWN : InputPressState::JUST_UP;
}

}  // namespace game
