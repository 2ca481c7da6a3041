/*
 * Tracks whether one on-screen control is pressed, by a finger or by its named button. The state
 * goes from NONE through JUST_DOWN, PRESS and JUST_UP back to NONE. FrameStep has to run before
 * EndFrameStep in a frame, since the latter ends the two short states.
 */
#include "game/character/input/InputComponent.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(InputComponent)

void InputComponent::OnStart() {
    if (isAutoAddToController) InputController::instance->AddInputComponent(*this);
}

void InputComponent::CallDestroy() {
    if (InputController::instance) InputController::instance->RemoveInputComponent(*this);
    object().Destroy();
}

void InputComponent::OnPressUI() {
    InputController::instance->OnInputUIPress(Touches::current());
    Press(Touches::current());
}

void InputComponent::Press(int p_touch) {
    // The first holder keeps the control; a second finger is ignored until it is released.
    if (!isAllowInput || isPress()) return;
    state = InputPressState::JUST_DOWN;
    touchIndex = p_touch;
    InputController::DispatchEvent(id, InputEventState::PRESS, *this);
}

void InputComponent::OnReleaseUI() {
    if (isPress() && touchIndex == Touches::current()) Release();
}

void InputComponent::Release() {
    state = InputPressState::JUST_UP;
    touchIndex = Touches::NOBODY;
}

void InputComponent::FrameStep() {
    if (!button.empty() && Input::IsDown(button) && object().isActive()) Press(Touches::NOBODY);
    // Also ends a press whose finger vanished without a call of OnReleaseUI.
    if (isPress() && !isHeld()) Release();
}

bool InputComponent::isHeld() const {
    if (touchIndex != Touches::NOBODY) return Input::FindTouch(touchIndex);
    return !button.empty() && Input::IsHeld(button);
}

void InputComponent::EndFrameStep() {
    if (state == InputPressState::JUST_DOWN) state = InputPressState::PRESS;
    if (state == InputPressState::JUST_UP) state = InputPressState::NONE;
}

}  // namespace game
