#pragma once

#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "engine/ui/Touches.h"
#include "game/Engine.h"

namespace game {

enum class InputPressState { JUST_UP = -1, NONE, JUST_DOWN, PRESS };  // JUST_UP and JUST_DOWN last for one frame

constexpr bool IsInputJustPressed(InputPressState p_state) { return p_state == InputPressState::JUST_DOWN; }
constexpr bool IsInputPressed(InputPressState p_state) { return p_state > InputPressState::NONE; }

// The ids of the on-screen controls in templates. Minigames may add their own.
struct InputComponentId {
    static constexpr std::string_view JOYSTICK_LEFT = "_joyLeft", JOYSTICK_RIGHT = "_joyRight", JOYSTICK_ARROWS = "_joyArrows";
    static constexpr std::string_view BUTTON_UP = "_btnUp", BUTTON_DOWN = "_btnDown", BUTTON_LEFT = "_btnLeft", BUTTON_RIGHT = "_btnRight";
    static constexpr std::string_view BUTTON_A = "_btnA", BUTTON_B = "_btnB", BUTTON_X = "_btnX", BUTTON_Y = "_btnY", BUTTON_S = "_btnS",
                                      BUTTON_O = "_btnO";
    static constexpr std::string_view BUTTON_L1 = "_btnL1", BUTTON_L2 = "_btnL2", BUTTON_R1 = "_btnR1", BUTTON_R2 = "_btnR2";
    static constexpr std::string_view BUTTON_CONTROL1 = "_btnC1", BUTTON_CONTROL2 = "_btnC2";
};

// The base of the on-screen controls. From their first frame on, the scene's InputController knows them by their ids. In their templates a TouchArea
// calls OnPressUI and OnReleaseUI.
class InputComponent : public Component {
    EXPOSE(InputComponent, Component, id, button, isAutoAddToController, isAllowInput, OnPressUI, OnReleaseUI)
public:
    std::string id;
    std::string button;                 // in assets/Input.json, optional: it holds the control as a finger does
    bool isAutoAddToController = true;  // otherwise its group or its owner adds it
    bool isAllowInput = false;          // follows the controller's flag, unless a minigame needs only this control
    InputPressState state = InputPressState::NONE;
    int touchIndex = Touches::NOBODY;  // the finger that holds the control

    bool isPress() const { return IsInputPressed(state); }
    void Show(bool p_show) { object().SetActive(p_show); }
    virtual void SetAllowInput(bool p_allow) { isAllowInput = p_allow; }
    virtual void CallDestroy();

    void OnPressUI();
    void OnReleaseUI();

    // Called by the controller, also while the control is hidden, so that nothing stays pressed.
    virtual void FrameStep();
    void EndFrameStep();
    virtual void CleanUpInput() {}  // resets the states that last for one frame

    void OnStart() override;

protected:
    virtual void Press(int p_touch);
    virtual void Release();

private:
    bool isHeld() const;
};

}  // namespace game
