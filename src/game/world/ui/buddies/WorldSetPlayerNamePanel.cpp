/*
 * Lets the player type or draw a name, checks it locally and asks the server to accept it. A
 * confirmed name goes from OnUIClickConfirmName through RequestName to the server, and the answer
 * comes back as an event that ends in OnAnswer. The confirm button doubles as the record of a
 * pending request: DisableUI switches it off, EnableUI switches it on again, and OnAnswer reads it
 * to tell whether the player is still waiting.
 */
#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/AccountChecks.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/ui/FormControls.h"
#include "game/ui/StatusBanner.h"

namespace game {

REGISTER(NameGenerator)
REGISTER(WorldSetPlayerNamePanel)

std::string NameGenerator::GetRandomName() const { return names.empty() ? "" : Random::Of(names); }

void WorldSetPlayerNamePanel::Show(const Callback<void(const std::string&)>& p_onSuccess) {
    OnSuccess = p_onSuccess;
    Show();
}

void WorldSetPlayerNamePanel::RemoveEvents() {
    // The base class drops the listeners, so the flag has to fall with them. Otherwise the next
    // RequestName would send a name without listening for the answer.
    BasePanel::RemoveEvents();
    isAddedEvent = false;
}

void WorldSetPlayerNamePanel::CallDestroy() {
    OnSuccess = nullptr;
    BasePanel::CallDestroy();
}

void WorldSetPlayerNamePanel::SetErrorResponse(std::string_view p_error) { ShowError(*lblResponse, p_error); }
void WorldSetPlayerNamePanel::EnableUI() { Allow(true, {btn_Confirm, btn_Random}, {inputName}); }
void WorldSetPlayerNamePanel::DisableUI() { Allow(false, {btn_Confirm, btn_Random}, {inputName}); }
void WorldSetPlayerNamePanel::ShowButtons() { Allow(true, {btn_Confirm, btn_Random}, {}); }
void WorldSetPlayerNamePanel::HideButtons() { Allow(false, {btn_Confirm, btn_Random}, {}); }

void WorldSetPlayerNamePanel::OnUIClickConfirmName() {
    NewName = inputName->text();
    // An empty result means that the name passes. A name that fails is reported before anything is
    // disabled or sent, so the player can correct it at once.
    if (const std::string_view error = CheckDisplayName(NewName); !error.empty()) return SetErrorResponse(error);
    DisableUI();
    ShowMessage(*lblResponse, "loading_data");
    RequestName(NewName);
}

void WorldSetPlayerNamePanel::RequestName(const std::string& p_name) {
    // std::exchange returns the old flag and sets it, so repeated requests share one listener.
    // With a second listener, each answer would run OnAnswer twice.
    if (!std::exchange(isAddedEvent, true))
        Listen(PlayerManager::EVENT_CHANGE_AVATAR_NAME, Call<&WorldSetPlayerNamePanel::EventChangeAvatarName>(this));
    SFSManager::handlerUser().SendExtPlayerChangeAvatarName(p_name);
}

void WorldSetPlayerNamePanel::EventChangeAvatarName(const PlayerData& p_player, const std::string& p_error) { OnAnswer(p_player.name, p_error); }

void WorldSetPlayerNamePanel::OnAnswer(const std::string& p_name, const std::string& p_error) {
    const bool isWaiting = !btn_Confirm->isActiveSelf();  // otherwise the player has closed the panel since, and may be typing the next name
    if (isWaiting) {
        EnableUI();
        ClearResponse();
    }
    // Once the panel is closed its label can't be seen, so a late error goes to the status banner.
    if (!p_error.empty()) return isWaiting ? SetErrorResponse(p_error) : StatusBanner::ShowNews(LocalizationManager::GetError(p_error));
    // A late success still reaches the callback, even though the panel has been closed.
    OnSuccess(p_name);
    if (isWaiting) Hide();
}

void WorldSetPlayerNamePanel::OnUIClickRandomName() {
    ClearResponse();
    NewName = nameGenerator->GetRandomName();
    inputName->SetText(NewName, true);
    Audio::Play("petsystem_ui_select");
}

void WorldSetPlayerNamePanel::OnUIClickClosePanel() {
    ClearInputField();
    ClearResponse();
    // This also ends the waiting state, so that an answer that arrives later leaves the field and
    // the label alone.
    EnableUI();
    Hide();
}

}  // namespace game
