#pragma once

#include <vector>

#include "game/character/input/InputComponent.h"

namespace game {

// On-screen controls that are allowed, shown and destroyed together, and may be groups themselves. The scene's InputController knows each of them,
// too.
class InputComponentGroup : public InputComponent {
    EXPOSE(InputComponentGroup, InputComponent, components)
public:
    std::vector<Ref<InputComponent>> components;

    void AddInputComponent(InputComponent& p_component);
    bool RemoveInputComponent(InputComponent& p_component) { return std::erase(components, Ref<InputComponent>(&p_component)) > 0; }
    Ref<InputComponent> GetInputComponent(std::string_view p_id) const;  // the first one, also within groups
    void ShowAllInputComponents(bool p_show);                            // the groups themselves stay active
    void SetAllowInput(bool p_allow) override;
    void CallDestroy() override;
    void OnStart() override;

private:
    std::vector<Ref<InputComponent>> ListAll() const;  // each group is followed by its controls
};

}  // namespace game
