#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "game/Engine.h"

namespace game {

// Functions that all forms need: they show a status line, and disable the controls while a request is running.
void ShowMessage(Label& p_label, std::string_view p_message);
void ShowError(Label& p_label, std::string_view p_error);
void Allow(bool p_allow, const std::vector<Ref<SceneObject>>& p_buttons, const std::vector<Ref<TextField>>& p_fields);

// Clears the status line on its object when the player changes one of the fields beside it. If none of the fields has the focus, Tab moves it to the
// first empty one.
class FormResponse : public Component {
    EXPOSE(FormResponse, Component)
public:
    static bool isAnyShown();

    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<Ref<TextField>> fields() const { return object().parent()->GetAllInChildren<TextField>(); }
    void Clear() { object().Get<Label>()->text.clear(); }
};

}  // namespace game
