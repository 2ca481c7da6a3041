#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "game/character/input/InputComponent.h"
#include "game/character/input/InputComponentRaycast.h"
#include "game/character/input/InputScheme.h"

namespace engine {
enum class KeyCode;
}

namespace game {

class InputComponentJoystick;

enum class InputEventState { PRESS, KEEP_PRESS, TAP, CHANGE };

// A scene's polled input: touches on the world and their ray cast (from its bases), and the axes and buttons of keyboard, gamepad and on-screen
// controls.
class InputController : public Component, public InputScheme, public InputComponentRaycast {
    EXPOSE(InputController, Component, isAllowInput, raycastDistance, raycastLayerMask)
public:
    static constexpr int ORDER = -10;  // runs before other components, so that they read the input of this frame

    static inline Ref<InputController> instance;  // the controller of the current scene
    static InputScheme& inputScheme() { return *instance; }
    static InputSchemeType inputType() { return type; }

    void SetAllowInput(bool p_allow);  // initially off; also applies to the controls, but does not release one that is held
    void CleanUpInput() override;      // also cleans up its controls
    void CallDestroy();                // also destroys its controls

    // The ray from the camera through the main touch, or straight ahead. With isAutoRaycast it is cast in every frame.
    InputComponentRaycast& raycast() { return *this; }
    bool isAutoRaycast = false;
    void SetAutoRaycast(bool p_auto) { isAutoRaycast = p_auto; }
    bool CheckAndDoRaycast();  // returns whether there is a main touch to cast it through
    Hit DoRaycast();           // casts it even without a main touch
    using InputComponentRaycast::DoRaycast;

    // FindDirection converts stick input into a world direction relative to a camera. FindTarget returns the farthest point in that direction before
    // an obstacle.
    static Vector3 FindDirection(const SceneObject& p_camera, float p_x, float p_y);
    Vector3 FindTarget(const Vector3& p_place, const Vector3& p_direction) const;

    // The on-screen controls. Of several with the same id the visible one counts.
    void AddInputComponent(InputComponent& p_component);
    bool RemoveInputComponent(InputComponent& p_component);  // returns false if it was not registered
    bool RemoveInputComponent(std::string_view p_id);
    Ref<InputComponent> GetInputComponent(std::string_view p_id) const;
    template <class T> Ref<T> GetInputComponent(std::string_view p_id) const { return GetInputComponent(p_id).template As<T>(); }
    Ref<InputComponentJoystick> GetJoystickComponent(std::string_view p_id) const;
    void ShowInputComponent(std::string_view p_id, bool p_show);
    void ShowAllInputComponents(bool p_show);
    Ref<InputComponent> GetInputUIUsingTouch(int p_touch) const;  // the control that this finger holds
    bool IsInputUIUsingTouch(int p_touch) const { return bool(GetInputUIUsingTouch(p_touch)); }

    // Static listeners for a control in any scene, as an alternative to polling it in each frame.
    using InputEventProcess = Callback<void(InputComponent&)>;
    using InputEventHandler = Signal<InputComponent&>;
    static void AddListener(std::string_view p_id, InputEventState p_state, const InputEventProcess& p_process);
    static void RemoveListener(std::string_view p_id, InputEventState p_state, const InputEventProcess& p_process);
    static void DispatchEvent(std::string_view p_id, InputEventState p_state, InputComponent& p_component);
    static InputEventHandler* GetEventHandler(std::string_view p_id, InputEventState p_state);  // null if there has never been a listener

    // Axes from -1 to 1, of keys and gamepad, or of the on-screen stick while these are at rest.
    float GetInputHorizontal() const;
    float GetInputVertical() const;
    float GetInputRightHorizontal() const;
    float GetInputRightVertical() const;
    void ReleaseLeftStick() const;  // acts as if the player had let go of it, or of the keys that stand for it, until they do

    // Buttons of keyboard, gamepad and screen. The main action (jump or shoot) is button A with one more key; the modifying action (crouch) is button
    // B with one more key.
    InputPressState GetInputMainAction() const;
    bool GetInputMainActionJustPress() const { return IsInputJustPressed(GetInputMainAction()); }
    bool GetInputMainActionPress() const { return IsInputPressed(GetInputMainAction()); }
    InputPressState GetInputModifyKeyAction() const;
    bool GetInputModifyKeyActionJustPress() const { return IsInputJustPressed(GetInputModifyKeyAction()); }
    bool GetInputModifyKeyActionPress() const { return IsInputPressed(GetInputModifyKeyAction()); }
    InputPressState GetInputButtonA() const;
    bool GetInputButtonAJustPress() const { return IsInputJustPressed(GetInputButtonA()); }
    bool GetInputButtonAPress() const { return IsInputPressed(GetInputButtonA()); }
    InputPressState GetInputButtonB() const;
    bool GetInputButtonBJustPress() const { return IsInputJustPressed(GetInputButtonB()); }
    bool GetInputButtonBPress() const { return IsInputPressed(GetInputButtonB()); }
    InputPressState GetInputButtonX() const;
    bool GetInputButtonXJustPress() const { return IsInputJustPressed(GetInputButtonX()); }
    bool GetInputButtonXPress() const { return IsInputPressed(GetInputButtonX()); }
    InputPressState GetInputButtonY() const;
    bool GetInputButtonYJustPress() const { return IsInputJustPressed(GetInputButtonY()); }
    bool GetInputButtonYPress() const { return IsInputPressed(GetInputButtonY()); }
    InputPressState GetInputButtonS() const;
    bool GetInputButtonSJustPress() const { return IsInputJustPressed(GetInputButtonS()); }
    bool GetInputButtonSPress() const { return IsInputPressed(GetInputButtonS()); }
    InputPressState GetInputButtonO() const;
    bool GetInputButtonOJustPress() const { return IsInputJustPressed(GetInputButtonO()); }
    bool GetInputButtonOPress() const { return IsInputPressed(GetInputButtonO()); }
    static InputPressState GetInputKey(KeyCode p_key);

    // Whether the player touches the on-screen sticks.
    InputPressState GetInputLeftJoystickState() const;
    bool GetInputLeftJoystickJustPress() const { return IsInputJustPressed(GetInputLeftJoystickState()); }
    bool GetInputLeftJoystickPress() const { return IsInputPressed(GetInputLeftJoystickState()); }
    InputPressState GetInputRightJoystickState() const;
    bool GetInputRightJoystickJustPress() const { return IsInputJustPressed(GetInputRightJoystickState()); }
    bool GetInputRightJoystickPress() const { return IsInputPressed(GetInputRightJoystickState()); }

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnOverlay() override;

private:
    InputPressState GetButton(std::string_view p_key, std::string_view p_id) const;

    static inline std::map<std::string, InputEventHandler> eventHandlers;
    static inline int eventCounter = 0;  // the number of listeners, for the log
    std::vector<Ref<InputComponent>> components;
};

}  // namespace game
