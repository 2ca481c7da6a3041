/*
 * Gathers a scene's input once a frame and answers the polls of other components. OnFrame suspends
 * the keys if a panel covers the controls, steps the controls, sorts the touches and then casts
 * the ray; OnLateFrame clears what may last for one frame only. Axis and button queries ask
 * keyboard and gamepad first and fall back to the on-screen control with the matching id. Event
 * listeners are static, so they do not depend on the controller of one scene.
 */
#include "game/character/input/InputController.h"

#include "engine/data/Names.h"
#include "engine/input/Input.h"
#include "engine/input/PlayKeys.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/ui/Reach.h"
#include "game/character/input/InputComponentGroup.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputComponentVirtualButton.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(InputController)

void InputController::OnCreate() {
    if (instance) {
        DbLog::LogError("Error: found another WorldInputControl instance!");
        return Destroy();
    }
    instance = this;
    for (const TouchPoint& touch : Input::touches()) OnInputUIPress(touch.finger);  // those of the last scene mean nothing to this one's world
}

// Returns whether a panel covers the on-screen controls. Keys stand for these controls, so they are suspended as well.
static bool AreCovered(const std::vector<Ref<InputComponent>>& p_controls) {
    constexpr Vector2 CORNER{1, 1};  // only elements that span the whole screen cover this point
    if (p_controls.empty()) return bool(Touches::Find(CORNER));
    bool isAnyCovered = false;
    // Hidden controls do not count. One visible control that is not covered is enough to keep the
    // keys working, and if all are hidden, nothing counts as covered.
    for (const InputComponent& control : LiveList(p_controls)) {
        if (!control.object().isActive()) continue;
        if (!IsCovered(control.object())) return false;
        isAnyCovered = true;
    }
    return isAnyCovered;
}

void InputController::OnFrame() {
    if (AreCovered(components)) PlayKeys::Suspend();
    // The controls come before UpdateAllInput, so that a finger claimed during their step is
    // already left out of the world touches of this frame.
    for (InputComponent& component : LiveList(components)) component.FrameStep();
    UpdateAllInput();
    if (isAutoRaycast) CheckAndDoRaycast();
}

void InputController::OnLateFrame() {
    for (InputComponent& component : LiveList(components)) component.EndFrameStep();
    // Begin and release of the main touch are gone after this, so they have to be read earlier in
    // the frame.
    CleanUpInput();
}

// TakePress calls this virtual method too, so taking a press also cleans up the controls on the
// screen.
void InputController::CleanUpInput() {
    InputScheme::CleanUpInput();
    for (InputComponent& component : LiveList(components)) component.CleanUpInput();
}

void InputController::OnOverlay() {
    if (DEBUG_INFO) DrawDebugInfo();
}

void InputController::SetAllowInput(bool p_allow) {
    isAllowInput = p_allow;
    for (InputComponent& component : LiveList(components)) component.SetAllowInput(p_allow);
}

void InputController::CallDestroy() {
    const std::vector<Ref<InputComponent>> all = components;  // a copy, since each component removes itself from the list
    for (InputComponent& component : LiveList(all)) component.CallDestroy();
    object().Destroy();
}

// ---- Raycast

bool InputController::CheckAndDoRaycast() {
    const bool isPointing = CheckAllowRaycast();
    if (isPointing) DoRaycast();
    else raycastHitCollider = nullptr;
    return isPointing;
}

Hit InputController::DoRaycast() {
    // The result goes into the shared raycast fields. Without a main touch, position holds the
    // place of the mouse, so there is still a point to aim at.
    PointAt(position);
    return raycastHit;
}

Vector3 InputController::FindDirection(const SceneObject& p_camera, float p_x, float p_y) {
    const Vector3 right = p_camera.right();
    // Forward is derived from the camera's right vector and UP, so the pitch of the camera has no
    // influence. With right at (1, 0, 0), the input (0, 1) gives (0, 0, 1). Normalizing drops the
    // strength of the push: half a push gives the same direction as a full one.
    return (right * p_x + Cross(right, Vector3::UP) * p_y).flat().normalized();
}

// Finds the point to walk to: the first obstacle in that direction, or the far end of the ray. Other players are no obstacles: where they are solid,
// the body stops at them.
Vector3 InputController::FindTarget(const Vector3& p_place, const Vector3& p_direction) const {
    // The ray starts 1.5 above the place, so in a level direction it passes over lower things.
    const Hit hit = DoRaycast({p_place + Vector3{0, 1.5f, 0}, p_direction});
    // No hit is treated like a hit on another player: both lead to the far end of the ray.
    const int layer = hit ? hit.collider->object().layer : LayerHelper::LAYER_PLAYER;
    const bool isInTheWay = layer != LayerHelper::LAYER_PLAYER && Physics::MayTouch(layer, LayerHelper::LAYER_MAIN_PLAYER);
    return isInTheWay ? hit.point : p_place + p_direction * raycastDistance;
}

// ---- Controls on the screen

void InputController::AddInputComponent(InputComponent& p_component) {
    // Empty references are swept out here, whenever a control is added, so the list does not fill
    // up with them over time.
    std::erase_if(components, [](const Ref<InputComponent>& p_old) { return !p_old; });
    if (Contains(components, Ref<InputComponent>(&p_component))) return;
    components.push_back(&p_component);
    // This only switches input on. A control that is added while input is off keeps its own
    // setting.
    if (isAllowInput) p_component.SetAllowInput(true);
}

bool InputController::RemoveInputComponent(InputComponent& p_component) { return std::erase(components, Ref<InputComponent>(&p_component)) > 0; }

bool InputController::RemoveInputComponent(std::string_view p_id) {
    const Ref<InputComponent> component = GetInputComponent(p_id);
    return component && RemoveInputComponent(*component);
}

// Of several with the same id, such as the sticks of two panels that take turns, the visible one counts.
Ref<InputComponent> InputController::GetInputComponent(std::string_view p_id) const {
    // An empty id finds nothing, even if there are controls without an id.
    if (p_id.empty()) return nullptr;
    Ref<InputComponent> hidden;
    for (InputComponent& component : LiveList(components)) {
        if (component.id != p_id) continue;
        if (component.object().isActive()) return &component;
        // The first hidden match is kept as a fallback; without it, ShowInputComponent could not
        // bring a hidden control back.
        if (!hidden) hidden = &component;
    }
    return hidden;
}

Ref<InputComponentJoystick> InputController::GetJoystickComponent(std::string_view p_id) const {
    return GetInputComponent<InputComponentJoystick>(p_id);
}

void InputController::ShowInputComponent(std::string_view p_id, bool p_show) {
    if (const Ref<InputComponent> component = GetInputComponent(p_id)) component->Show(p_show);
}

void InputController::ShowAllInputComponents(bool p_show) {
    for (InputComponent& component : LiveList(components))
        if (!dynamic_cast<const InputComponentGroup*>(&component)) component.Show(p_show);
}

Ref<InputComponent> InputController::GetInputUIUsingTouch(int p_touch) const {
    if (p_touch == Touches::NOBODY) return nullptr;  // not a control that keys or other controls hold
    for (InputComponent& component : LiveList(components))
        if (component.isPress() && component.touchIndex == p_touch) return &component;
    return nullptr;
}

// Id and state together form the key, so listeners for a tap and for a press of the same control
// are kept apart.
static std::string EventIdOf(std::string_view p_id, InputEventState p_state) { return Text(p_id, "_", NameOf(p_state)); }

void InputController::AddListener(std::string_view p_id, InputEventState p_state, const InputEventProcess& p_process) {
    const std::string eventId = EventIdOf(p_id, p_state);
    DbLog::LogWarning(Text("<color=yellow>Add input event (", ++eventCounter, "): ", eventId, "</color>"));
    // The first listener for a key creates its handler.
    eventHandlers[eventId].Add(p_process);
}

void InputController::RemoveListener(std::string_view p_id, InputEventState p_state, const InputEventProcess& p_process) {
    InputEventHandler* handler = GetEventHandler(p_id, p_state);
    if (!handler) return;
    DbLog::LogWarning(Text("<color=green>Remove input event (", --eventCounter, "): ", EventIdOf(p_id, p_state), "</color>"));
    // The handler stays in the map after its last listener has gone, so GetEventHandler may return
    // one that has nobody to call.
    handler->Remove(p_process);
}

void InputController::DispatchEvent(std::string_view p_id, InputEventState p_state, InputComponent& p_component) {
    if (const InputEventHandler* handler = GetEventHandler(p_id, p_state)) (*handler)(p_component);
}

// The pointer stays valid while listeners for other events are added, since a std::map does not
// move its elements.
InputController::InputEventHandler* InputController::GetEventHandler(std::string_view p_id, InputEventState p_state) {
    const auto handler = eventHandlers.find(EventIdOf(p_id, p_state));
    return handler == eventHandlers.end() ? nullptr : &handler->second;
}

// ---- Sticks and buttons

static float ReadAxis(const InputController& p_control, std::string_view p_axis, std::string_view p_id, float InputComponentJoystick::*p_value) {
    // Any value other than 0 from keys or gamepad wins, however small; the stick is not added to
    // it. p_value selects the x or y of the stick.
    if (const float value = Input::Axis(p_axis); value != 0) return value;
    if (PlayKeys::areSuspended()) return 0;  // a thumb that still rests on a covered stick would steer unseen
    const Ref<InputComponentJoystick> joystick = p_control.GetJoystickComponent(p_id);
    return joystick ? (*joystick).*p_value : 0;
}

float InputController::GetInputHorizontal() const {
    return ReadAxis(*this, "Horizontal", InputComponentId::JOYSTICK_LEFT, &InputComponentJoystick::x);
}
float InputController::GetInputVertical() const { return ReadAxis(*this, "Vertical", InputComponentId::JOYSTICK_LEFT, &InputComponentJoystick::y); }
float InputController::GetInputRightHorizontal() const {
    return ReadAxis(*this, "RightHorizontal", InputComponentId::JOYSTICK_RIGHT, &InputComponentJoystick::x);
}
float InputController::GetInputRightVertical() const {
    return ReadAxis(*this, "RightVertical", InputComponentId::JOYSTICK_RIGHT, &InputComponentJoystick::y);
}

void InputController::ReleaseLeftStick() const {
    // Both sources have to be let go. If only the keys were reset, ReadAxis would fall through to
    // the stick, and the other way round the keys would still win.
    for (const char* axis : {"Horizontal", "Vertical"}) Input::ResetAxis(axis);
    if (const Ref<InputComponentJoystick> stick = GetJoystickComponent(InputComponentId::JOYSTICK_LEFT)) stick->Release();
}

// p_key is a key code, or a name in assets/Input.json.
static InputPressState ReadKey(auto p_key) {
    // The two changes are tested before the held state, so the frame in which a key goes down
    // reports JUST_DOWN and not PRESS.
    if (Input::IsDown(p_key)) return InputPressState::JUST_DOWN;
    if (Input::IsUp(p_key)) return InputPressState::JUST_UP;
    return Input::IsHeld(p_key) ? InputPressState::PRESS : InputPressState::NONE;
}

static InputPressState StateOf(const Ref<InputComponent>& p_control) { return p_control ? p_control->state : InputPressState::NONE; }

InputPressState InputController::GetInputKey(KeyCode p_key) { return ReadKey(p_key); }

InputPressState InputController::GetButton(std::string_view p_key, std::string_view p_id) const {
    const InputPressState key = ReadKey(p_key);
    if (key != InputPressState::NONE) return key;
    const InputPressState button = StateOf(GetInputComponent<InputComponentVirtualButton>(p_id));
    // While the keys are suspended only PRESS is hidden. JUST_DOWN and JUST_UP still get through,
    // so the release of a covered button is not lost.
    return button == InputPressState::PRESS && PlayKeys::areSuspended() ? InputPressState::NONE : button;  // see ReadAxis
}

// Unlike the axes, the states of the sticks do not ask keys or gamepad first, and they are not
// hidden while the keys are suspended.
InputPressState InputController::GetInputLeftJoystickState() const { return StateOf(GetJoystickComponent(InputComponentId::JOYSTICK_LEFT)); }
InputPressState InputController::GetInputRightJoystickState() const { return StateOf(GetJoystickComponent(InputComponentId::JOYSTICK_RIGHT)); }

InputPressState InputController::GetInputMainAction() const {
    const InputPressState state = ReadKey("MainAction");
    // Button A counts only while the extra key is completely at rest. If the extra key is let go
    // while A is held, this returns JUST_UP for one frame and PRESS from the next.
    return state == InputPressState::NONE ? GetInputButtonA() : state;
}
InputPressState InputController::GetInputModifyKeyAction() const {
    const InputPressState state = ReadKey("ModifyKeyAction");
    return state == InputPressState::NONE ? GetInputButtonB() : state;
}
InputPressState InputController::GetInputButtonA() const { return GetButton("ButtonA", InputComponentId::BUTTON_A); }
InputPressState InputController::GetInputButtonB() const { return GetButton("ButtonB", InputComponentId::BUTTON_B); }
InputPressState InputController::GetInputButtonX() const { return GetButton("ButtonX", InputComponentId::BUTTON_X); }
InputPressState InputController::GetInputButtonY() const { return GetButton("ButtonY", InputComponentId::BUTTON_Y); }
InputPressState InputController::GetInputButtonS() const { return GetButton("ButtonS", InputComponentId::BUTTON_S); }
InputPressState InputController::GetInputButtonO() const { return GetButton("ButtonO", InputComponentId::BUTTON_O); }

}  // namespace game
