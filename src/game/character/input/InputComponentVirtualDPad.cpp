#include "game/character/input/InputComponentVirtualDPad.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(InputComponentVirtualDPad)

void InputComponentVirtualDPad::OnStart() {
    InputComponentJoystick::OnStart();
    CheckIfUseMiddleButton();
}

void InputComponentVirtualDPad::CheckIfUseMiddleButton() {
    if (middleButton) middleButton->SetActive(isUseMiddleButton);
}

void InputComponentVirtualDPad::OnUIPress_Middle() {
    InputController::instance->OnInputUIPress(Touches::current());
    if (isAllowInput) EventMiddleButtonPress();
}

void InputComponentVirtualDPad::Hold(float& p_axis, float p_value) {
    if (!Input::FindTouch(Touches::current())) return;  // a mouse that merely passes
    InputController::instance->OnInputUIPress(Touches::current());
    if (isAllowInput) p_axis = p_value;
}

void InputComponentVirtualDPad::LetGo(float& p_axis, float p_value) {
    if (p_axis == p_value) p_axis = 0;
}

}  // namespace game
