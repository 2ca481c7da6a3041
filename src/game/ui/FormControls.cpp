/*
 * Helps forms to show answers, to be locked and to be used with the keyboard. Allow(false) hides
 * the buttons, disables the fields and remembers the focused one; Allow(true) undoes this and can
 * give the focus back. FormResponse listens to the fields of its form, and lets Tab enter the form
 * when no field has the focus.
 */
#include "game/ui/FormControls.h"

#include <algorithm>
#include <utility>

#include "engine/data/Style.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/ui/Reach.h"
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

// When a form is refused, the field from which it was sent gets the focus back, except on touch screens: their keyboard would hide the reason.
void Allow(bool p_allow, const std::vector<Ref<SceneObject>>& p_buttons, const std::vector<Ref<TextField>>& p_fields) {
    // One variable serves all forms, so the search below checks that the field belongs to the form
    // that is being unlocked.
    static Ref<TextField> interrupted;
    // Read before the fields are disabled, since that may take the focus away.
    if (!p_allow) interrupted = TextField::focused();
    for (SceneObject& button : LiveList(p_buttons)) button.SetActive(p_allow);
    for (TextField& field : LiveList(p_fields)) field.enabled = p_allow;
    if (!p_allow || !interrupted || TextField::focused() || !Input::isMouseHovering()) return;
    // Emptied on use, so that a later unlocking does not move the focus again.
    if (std::ranges::find(p_fields, interrupted) != p_fields.end()) std::exchange(interrupted, nullptr)->FocusAll();
}

bool FormResponse::isAnyShown() {
    return std::ranges::any_of(SceneObject::FindAll<FormResponse>(), [](const Ref<FormResponse>& p_response) { return p_response->isOn(); });
}

void FormResponse::OnStart() {
    // An edit clears the answer, which belonged to the earlier input.
    for (const Ref<TextField>& field : fields()) field->EventChange.Add(Call<&FormResponse::Clear>(this));
}

void FormResponse::OnFrame() {
    // With a focused field, Tab is left to that field, and a covered form must not take the focus.
    if (!Input::IsDown(KeyCode::TAB) || TextField::focused() || IsCovered(*object().parent())) return;
    const std::vector<Ref<TextField>> all = fields();
    // Tab goes to the first gap: with a name filled in and the password empty, to the password. If
    // nothing is empty, it goes to the first field.
    const auto empty = std::ranges::find_if(all, [](const Ref<TextField>& p_field) { return p_field->text().empty(); });
    if (!all.empty()) (empty == all.end() ? all.front() : *empty)->FocusAll();
}

}  // namespace game
