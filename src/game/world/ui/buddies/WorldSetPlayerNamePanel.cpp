#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/net/AccountChecks.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/ui/FormControls.h"

namespace game {

REGISTER(NameGenerator)
REGISTER(WorldSetPlayerNamePanel)

std::string NameGenerator::GetRandomName() const { return names.empty() ? "" : Random::Of(names); }

void WorldSetPlayerNamePanel::Show(const Callback<void(const std::string&)>& p_onSuccess) {
    OnSuccess = p_onSuccess;
    Show();
}

void WorldSetPlayerNamePanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    isAddedEvent = false;
}

void WorldSetPlayerNamePanel::CallDestroy() {
    OnSuccess = nullptr;
    BasePanel::CallDestroy();
}

void WorldSetPlayerNamePanel::AllowInput(bool p_allow) { Allow(p_allow, {btn_Confirm, btn_Random}, {inputName}); }

void WorldSetPlayerNamePanel::OnUIClickConfirmName() {
    NewName = inputName->text();
    if (const std::string_view error = CheckDisplayName(NewName); !error.empty()) return ShowError(*lblResponse, error);
    lblResponse->text.clear();
    AllowInput(false);
    RequestName(NewName);
}

void WorldSetPlayerNamePanel::RequestName(const std::string& p_name) {
    if (!std::exchange(isAddedEvent, true))
        Listen(PlayerManager::EVENT_CHANGE_AVATAR_NAME, Call<&WorldSetPlayerNamePanel::EventChangeAvatarName>(this));
    SFSManager::handlerUser().SendExtPlayerChangeAvatarName(p_name);
}

void WorldSetPlayerNamePanel::EventChangeAvatarName(const EventObject& p_event) {
    if (p_event.data2) OnAnswer("", p_event.data2.As<std::string>());
    else OnAnswer(p_event.data.As<PlayerData>().name, "");
}

void WorldSetPlayerNamePanel::OnAnswer(const std::string& p_name, const std::string& p_error) {
    AllowInput(true);
    if (!p_error.empty()) return ShowError(*lblResponse, p_error);
    OnSuccess(p_name);
    Hide();
}

void WorldSetPlayerNamePanel::OnUIClickRandomName() {
    lblResponse->text.clear();
    NewName = nameGenerator->GetRandomName();
    inputName->SetText(NewName, true);
    Audio::Play("petsystem_ui_select");
}

void WorldSetPlayerNamePanel::OnUIClickClosePanel() {
    RemoveEvents();  // a late answer would close the panel while the player types the next name
    ClearInputField();
    lblResponse->text.clear();
    AllowInput(true);
    Hide();
}

}  // namespace game
