#include "game/character/input/InputComponentVirtualDPad.h"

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

void InputComponentVirtualDPad::Follow(const Vector2& p_pixels) {
    InputComponentJoystick::Follow(p_pixels);
    if (Vector2(rawX, rawY).length() < minValue) Push({});
    else if (std::abs(rawX) > std::abs(rawY)) Push({std::copysign(1.f, rawX), 0});
    else Push({0, std::copysign(1.f, rawY)});
}

}  // namespace game
