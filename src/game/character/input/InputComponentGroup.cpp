#include "game/character/input/InputComponentGroup.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(InputComponentGroup)

std::vector<Ref<InputComponent>> InputComponentGroup::ListAll() const {
    std::vector<Ref<InputComponent>> all;
    for (InputComponent& component : LiveList(components)) {
        all.push_back(&component);
        const auto* group = dynamic_cast<const InputComponentGroup*>(&component);
        if (!group) continue;
        const std::vector<Ref<InputComponent>> below = group->ListAll();
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

Ref<InputComponent> InputComponentGroup::GetInputComponent(std::string_view p_id) const {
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
    for (const Ref<InputComponent>& component : ListAll()) component->SetAllowInput(p_allow);
}

void InputComponentGroup::CallDestroy() {
    for (const Ref<InputComponent>& component : ListAll()) component->CallDestroy();
    InputComponent::CallDestroy();
}

}  // namespace game
