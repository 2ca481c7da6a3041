/*
 * Applies one call to a whole tree of on-screen controls. Permission and destruction pass down
 * through virtual calls, so a nested group hands them on itself, while searching and showing work
 * on the flat list from ListAll. Controls are also registered with the InputController, either on
 * start or when they are added.
 */
#include "game/character/input/InputComponentGroup.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(InputComponentGroup)

void InputComponentGroup::OnStart() {
    Parent::OnStart();
    for (InputComponent& component : LiveList(components)) InputController::instance->AddInputComponent(component);
}

void InputComponentGroup::AddInputComponent(InputComponent& p_component) {
    components.push_back(&p_component);
    // Without a controller the control is only stored, and OnStart registers it later.
    if (InputController::instance) InputController::instance->AddInputComponent(p_component);
}

std::vector<Ref<InputComponent>> InputComponentGroup::ListAll() const {
    std::vector<Ref<InputComponent>> all;
    for (InputComponent& component : LiveList(components)) {
        all.push_back(&component);
        const auto* group = dynamic_cast<const InputComponentGroup*>(&component);
        if (!group) continue;
        // Controls A, G and D, where G is a group of B and C, give A, G, B, C, D. A group must not
        // contain itself, or this would never end.
        const std::vector<Ref<InputComponent>> below = group->ListAll();
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

Ref<InputComponent> InputComponentGroup::GetInputComponent(std::string_view p_id) const {
    // Otherwise an empty id would match the first control that has none.
    if (p_id.empty()) return nullptr;
    for (const Ref<InputComponent>& component : ListAll())
        if (component->id == p_id) return component;
    return nullptr;
}

void InputComponentGroup::ShowAllInputComponents(bool p_show) {
    for (const Ref<InputComponent>& component : ListAll())
        if (!component.As<InputComponentGroup>()) component->Show(p_show);
}

void InputComponentGroup::SetAllowInput(bool p_allow) {
    InputComponent::SetAllowInput(p_allow);
    for (InputComponent& component : LiveList(components)) component.SetAllowInput(p_allow);
}

void InputComponentGroup::CallDestroy() {
    for (InputComponent& component : LiveList(components)) component.CallDestroy();
    InputComponent::CallDestroy();
}

}  // namespace game
