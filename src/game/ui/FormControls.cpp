#include "game/ui/FormControls.h"

#include "engine/data/Style.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/LocalizationManager.h"

namespace game {

REGISTER(FormResponse)

void ShowMessage(Label& p_label, std::string_view p_message) {
    p_label.color = FindColor("text");
    LocalizationManager::SetMessageText(p_label, p_message);
}

void ShowError(Label& p_label, std::string_view p_error) {
    p_label.color = FindColor("bad");
    LocalizationManager::SetErrorText(p_label, p_error);
}

void Allow(bool p_allow, const std::vector<Ref<SceneObject>>& p_buttons, const std::vector<Ref<TextField>>& p_fields) {
    for (SceneObject& button : LiveList(p_buttons)) button.SetActive(p_allow);
    for (TextField& field : LiveList(p_fields)) field.enabled = p_allow;
}

void FormResponse::OnStart() {
    for (const Ref<TextField>& field : object().parent()->GetAllInChildren<TextField>()) field->EventChange.Add(Call<&FormResponse::Clear>(this));
}

}  // namespace game
