/*
 * Takes a report from the chosen reason to the server call and the text that confirms it. Show
 * clears what was left from the last user, the option toggles set reportReason, and submitting
 * either sends the report or asks for a choice. Both texts are timed routines, which HideMessages
 * stops before a new attempt.
 */
#include "game/world/ui/buddies/ReportPlayerPanel.h"

#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(ReportPlayerPanel)

static constexpr float REPORT_MESSAGE_SECONDS = 2;

ReportPlayerPanel& ReportPlayerPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<ReportPlayerPanel>(p_path); }

void ReportPlayerPanel::Show(const std::string& p_username) {
    Show();
    reporting = false;
    reportReason = ReportReason::NONE;
    reportedUserName = p_username;
    HideMessages();
    if (currentToggle) currentToggle->Set(false, false);
}

bool ReportPlayerPanel::UpdateToggle(Toggle& p_toggle) {
    // Only one option stays on: picking another toggle switches the previous one off. A toggle
    // that is now off makes this return false, and Choose falls back to NONE.
    if (currentToggle && currentToggle != &p_toggle) currentToggle->Set(false, false);
    currentToggle = &p_toggle;
    return p_toggle.isSet;
}

void ReportPlayerPanel::OnClickSubmitReport() {
    if (reporting) return;
    HideMessages();
    // Without a reason the flag stays false, so the player can choose and submit again. Once true,
    // it blocks further taps until the next Show with a user name, and so nothing interrupts
    // ShowMessage before it closes the panel.
    reporting = reportReason != ReportReason::NONE;
    if (reporting) SFSManager::handlerBuddy().ReportUser(reportedUserName, static_cast<int>(reportReason));
    StartRoutine(reporting ? ShowMessage() : ShowError());
}

Routine ReportPlayerPanel::ShowError() {
    errorMessage->text = "Please select one option.";
    errorMessage->object().SetActive(true);
    co_await Seconds(REPORT_MESSAGE_SECONDS);
    errorMessage->object().SetActive(false);
}

Routine ReportPlayerPanel::ShowMessage() {
    reportMessage->text = "Player reported.";
    reportMessage->object().SetActive(true);
    co_await Seconds(REPORT_MESSAGE_SECONDS);
    EventManager::DispatchEvent(WorldUIEventId::SHOW_REPORT_PLAYER_PANEL, PanelState::HIDE, "");
}

void ReportPlayerPanel::HideMessages() {
    // Stopped first, or an old ShowError would cut a new one short: shown at 0 s and again at 1.5
    // s, the text would vanish at 2 s.
    StopRoutines();
    errorMessage->object().SetActive(false);
    reportMessage->object().SetActive(false);
}

}  // namespace game
