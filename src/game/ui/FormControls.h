#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "game/Engine.h"

namespace game {

// What all forms have in common: a line that says how it goes, and controls that wait meanwhile.
void ShowMessage(Label& p_label, std::string_view p_message);
void ShowError(Label& p_label, std::string_view p_error);
void Allow(bool p_allow, const std::vector<Ref<SceneObject>>& p_buttons, const std::vector<Ref<TextField>>& p_fields);

// Clears that line, on whose object it is, once the player changes one of the fields beside it. While none of them has the keyboard, Tab gives it
// to the first one that is empty.
class FormResponse : public Component {
    EXPOSE(FormResponse, Component)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<Ref<TextField>> fields() const { return object().parent()->GetAllInChildren<TextField>(); }
    void Clear() { object().Get<Label>()->text.clear(); }
};

}  // namespace game
