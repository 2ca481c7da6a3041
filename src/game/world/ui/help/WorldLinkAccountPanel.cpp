/*
 * Links an account by email and shows the code that comes back. Submitting checks the address,
 * locks the form and sends the request; EventLinkAccount then either reports the error and unlocks
 * the form, or stores the code in the player data. Because the code is kept there, it outlasts the
 * panel being closed.
 */
#include "game/world/ui/help/WorldLinkAccountPanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/Style.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/net/AccountRules.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/ui/FormControls.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(WorldLinkAccountPanel)

WorldLinkAccountPanel& WorldLinkAccountPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<WorldLinkAccountPanel>(p_path); }

void WorldLinkAccountPanel::AddEvents() { Listen(AnswerTo(SFSCommand::PLAYER_LINK_ACCOUNT), Call<&WorldLinkAccountPanel::EventLinkAccount>(this)); }

// One text field serves both steps: it takes the address while p_isSubmit is true, and otherwise
// displays p_text in gold and locked. The parents of the two labels are switched, so whatever else
// lies under them changes too.
void WorldLinkAccountPanel::ShowStep(bool p_isSubmit, const std::string& p_text) {
    Show();
    lblResponse->text = "";
    AllowSubmit(p_isSubmit);
    inputEmail->SetText(p_text);
    inputEmail->label->color = FindColor(p_isSubmit ? "text" : "goldText");
    lblContentSubmit->object().parent()->SetActive(p_isSubmit);
    lblContentCode->object().parent()->SetActive(!p_isSubmit);
}

void WorldLinkAccountPanel::AllowSubmit(bool p_allow) {
    Allow(p_allow, {btnSubmit}, {inputEmail});
    inputEmail->object().Get<TouchArea>()->enabled = p_allow;
}

void WorldLinkAccountPanel::OnUIClickSubmit() {
    Audio::Play("ui_positive");
    // Trimmed first, so that spaces alone count as empty and spaces around an address do no harm.
    const std::string email = Trim(inputEmail->text());
    if (email.empty()) return ShowError(*lblResponse, "Please type the email");
    if (!AccountRules::IsValidEmail(email)) return ShowError(*lblResponse, SFSErrorCode::EMAIL_INVALID);
    ShowMessage(*lblResponse, "loading_data");
    // The inactive button also marks a pending request: EventLinkAccount drops an error if it
    // finds the button active.
    AllowSubmit(false);
    SFSManager::handlerExtension().SendLinkAccount(email);
}

// For this request, two of the server's error codes have a meaning of their own.
static std::string_view LinkErrorOf(std::string_view p_code) {
    // The address has passed the local check before it was sent, so from the server this code is
    // shown as a parent account that was not found.
    if (p_code == SFSErrorCode::EMAIL_INVALID) return SFSErrorCode::PARENT_ACCOUNT_NO_FOUND;
    return p_code == "i001" ? SFSErrorCode::HAS_LINK_ACCOUNT : p_code;
}

void WorldLinkAccountPanel::EventLinkAccount(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty()) {
        if (btnSubmit->isActive()) return;  // the player has reopened the panel since, and types another address
        ShowError(*lblResponse, LinkErrorOf(p_error));
        return AllowSubmit(true);
    }
    PlayerData& player = *PlayerManager::playerData();
    // The player data is updated whether or not the panel is shown, as the help menu reads it too.
    player.isParentLinked = true;
    player.linkCode = p_reply.Get<std::string>(Key::CODE);
    if (isShow()) ShowCode(player.linkCode);  // a panel that the player has left shows the code the next time
}

}  // namespace game
