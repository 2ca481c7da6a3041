/*
 * Waits for the loss of the server connection and tells the player about it in a single shared
 * panel, which is created when first needed and then reused. The event handler either opens that
 * panel or passes the new reason to the existing one, which decides whether to replace its text.
 */
#include "game/app/login/ConnectionMessagePanel.h"

#include "engine/Application.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/core/DbLog.h"
#include "game/core/LocalizationManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(ConnectionMessagePanel)

void ConnectionMessagePanel::Initialise() {
    EventManager::AddListener(SFSEventId::CONNECTION_LOST, Call<&ConnectionMessagePanel::OnSFSConnectionLost>());
}

void ConnectionMessagePanel::OnSFSConnectionLost(const ServerEvent& p_event) {
    // A connection that ends outside a session, with no login under way or completed, is no news
    // to the player.
    if (!SFSManager::isLoggingIn() && !SFSManager::isLoggedIn()) return;
    const std::string reason = SFSExtensions::GetParam<std::string>(p_event, "reason");
    if (instance) instance->UpdateNewMessage(reason);
    else Disconnection(reason);
}

void ConnectionMessagePanel::Disconnection(const std::string& p_reason) { GeneratePanel().ShowDisconnection(p_reason); }

// Creates the panel outside the current scene, since the connection may end while another scene is being loaded.
ConnectionMessagePanel& ConnectionMessagePanel::GeneratePanel() {
    if (instance) return *instance;
    instance = Templates::Instantiate<ConnectionMessagePanel>("UI/Quit/ConnectionMessagePanel");
    instance->Init();
    instance->object().isKept = true;
    return *instance;
}

void ConnectionMessagePanel::ShowDisconnection(const std::string& p_reason) {
    Show();
    SetHeader("CONNECTION LOST");
    SetMessage(p_reason);
    SetButtonOk("QUIT");
    // Kept as received, before any translation, because UpdateNewMessage has to know whether a
    // reason is already shown.
    rawReason = p_reason;
    // The Yes and No buttons are hidden now, so callbacks from an earlier use are dropped.
    EventSelectYes = EventSelectNo = nullptr;
    EventSelectOk = Call<&ConnectionMessagePanel::CallBackQuitGame>(this);
}

void ConnectionMessagePanel::UpdateNewMessage(const std::string& p_reason) {
    // After "idle", the reason "unknown error" changes nothing, while "kick" replaces it. As a
    // first reason, "unknown error" is shown too.
    if (rawReason.empty() || p_reason.find("unknown") == std::string::npos) ShowDisconnection(p_reason);
}

// This layout and that of SetButtonOk exclude each other: each shows its own buttons and hides the
// rest, so the last call wins.
void ConnectionMessagePanel::SetButtonYesNo(const std::string& p_yes, const std::string& p_no) {
    SetBtnYesText(p_yes);
    SetBtnNoText(p_no);
    btnYes->SetActive(true);
    btnNo->SetActive(true);
    btnOk->SetActive(false);
}

void ConnectionMessagePanel::SetButtonOk(const std::string& p_ok) {
    SetBtnOkText(p_ok);
    btnYes->SetActive(false);
    btnNo->SetActive(false);
    btnOk->SetActive(true);
}

void ConnectionMessagePanel::SetMessage(const std::string& p_code) { LocalizationManager::SetMessageText(*lblMessage, p_code); }

void ConnectionMessagePanel::CallBackQuitGame() {
    DbLog::Log("Disconnect call quit!");
    Application::Quit();
}

}  // namespace game
