#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputScheme.h"

namespace game {

enum class InputRaycastMode { POINT, CENTER };  // through the main touch, or the middle of what the camera sees
enum class InputEventState { PRESS, KEEP_PRESS, TAP, CHANGE };

// Tells what the player does in a scene, to whoever asks in a frame: fingers and mouse on the world (as InputScheme has it), what they
// point at, and the sticks and buttons of keyboard, gamepad and screen. There is one in each scene in which something is steered.
class InputController : public Component, public InputScheme {
    EXPOSE(InputController, Component, isAllowInput, raycastDistance, raycastLayerMask)
public:
    static constexpr int ORDER = -10;  // all others find what belongs to their frame

    static inline Ref<InputController> instance;  // that of the scene

    void SetAllowInput(bool p_allow) { isAllowInput = p_allow; }  // off at first; a control that is held already stays so
    void CallDestroy();                                           // with its controls

    // From the camera through the main touch, or straight on, in every frame while it is automatic. What is hit is none while nobody
    // points; the rest remains as it was.
    Ref<Camera> camera;  // the main one, unless another is set
    InputRaycastMode raycastMode = InputRaycastMode::POINT;
    bool isAutoRaycast = false;
    float raycastDistance = 0;
    LayerMask raycastLayerMask;
    bool isRaycastOnTrigger = false;
    Ray currentRay;
    Hit raycastHit;  // its point is the far end of the ray when there is nothing
    Ref<Collider> raycastHitCollider;
    void SetCamera(const Ref<Camera>& p_camera) { camera = p_camera; }
    void SetRaycastMode(InputRaycastMode p_mode) { raycastMode = p_mode; }
    void SetAutoRaycast(bool p_auto) { isAutoRaycast = p_auto; }
    void SetRaycastDistance(float p_distance) { raycastDistance = p_distance; }
    void SetRaycastLayerMask(LayerMask p_layers) { raycastLayerMask = p_layers; }
    void SetRaycastOnTrigger(bool p_hit) { isRaycastOnTrigger = p_hit; }
    bool CheckAndDoRaycast();               // whether somebody points
    Hit DoRaycast();                        // in any case
    Hit DoRaycast(const Ray& p_ray) const;  // with the same distance and layers, for others

    // What a stick means to somebody who moves: the direction on the map, as a camera sees it, and where he gets to in a direction before
    // something is in the way.
    static Vector3 FindDirection(const SceneObject& p_camera, float p_x, float p_y);
    Vector3 FindTarget(const Vector3& p_place, const Vector3& p_direction) const;

    // The controls on the screen. Of several with the same id the first counts.
    void AddInputComponent(InputComponent& p_component);
    Ref<InputComponent> GetInputComponent(std::string_view p_id) const;
    template <class T> Ref<T> GetInputComponent(std::string_view p_id) const { return GetInputComponent(p_id).template As<T>(); }
    Ref<InputComponentJoystick> GetJoystickComponent(std::string_view p_id) const { return GetInputComponent<InputComponentJoystick>(p_id); }
    void ShowInputComponent(std::string_view p_id, bool p_show);
    void ShowAllInputComponents(bool p_show);

    // Whoever wants to be told of a control instead of asking in each frame, in whatever scene it is.
    using InputEventProcess = Callback<void(InputComponent&)>;
    static void AddListener(std::string_view p_id, InputEventState p_state, const InputEventProcess& p_process);
    static void RemoveListener(std::string_view p_id, InputEventState p_state, const InputEventProcess& p_process);
    static void DispatchEvent(std::string_view p_id, InputEventState p_state, InputComponent& p_component);

    // From -1 to 1: keys and gamepad, and while they rest, the stick on the screen.
    float GetInputHorizontal() const;
    float GetInputVertical() const;
    float GetInputRightHorizontal() const;
    float GetInputRightVertical() const;

    // Likewise. The main action, a jump or a shot, is button A with one more key, and the modifying one, to crouch, button B.
    InputPressState GetInputMainAction() const;
    bool GetInputMainActionJustPress() const { return IsInputJustPressed(GetInputMainAction()); }
    bool GetInputMainActionPress() const { return IsInputPressed(GetInputMainAction()); }
    InputPressState GetInputModifyKeyAction() const;
    bool GetInputModifyKeyActionJustPress() const { return IsInputJustPressed(GetInputModifyKeyAction()); }
    bool GetInputModifyKeyActionPress() const { return IsInputPressed(GetInputModifyKeyAction()); }
    InputPressState GetInputLeftJoystickState() const;  // of those on the screen
    InputPressState GetInputRightJoystickState() const;
    InputPressState GetInputButtonA() const;
    InputPressState GetInputButtonB() const;
    InputPressState GetInputButtonX() const;
    InputPressState GetInputButtonY() const;
    InputPressState GetInputButtonS() const;
    InputPressState GetInputButtonO() const;

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnOverlay() override;

private:
    InputPressState GetButton(std::string_view p_key, std::string_view p_id) const;
    InputPressState GetState(std::string_view p_id) const;

    static inline std::map<std::pair<std::string, InputEventState>, Signal<InputComponent&>> eventHandlers;
    std::vector<Ref<InputComponent>> components;
};

}  // namespace game
