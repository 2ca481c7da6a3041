/*
 * Declares the report form and holds its state between the taps. Each option handler goes through
 * Choose, which keeps reportReason in step with the one toggle that is on, and OnClickSubmitReport
 * reads the result.
 */
#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/ui/BasePanel.h"

namespace game {

// NONE is -1 so that the real reasons count from 0: BULLYING is 0 and ASKING_DETAILS is 3. These
// numbers are what ReportUser receives, so reordering the entries changes the reason that is
// reported.
enum class ReportReason { NONE = -1, BULLYING, BAD_LANGUAGE, HACKING, ASKING_DETAILS };

// Reports a user to the server for one of four reasons, once each time it is shown.
class ReportPlayerPanel : public BasePanel {
    EXPOSE(ReportPlayerPanel, BasePanel, errorMessage, reportMessage, OnClickBtnOption1, OnClickBtnOption2, OnClickBtnOption3, OnClickBtnOption4,
           OnClickSubmitReport, OnClickExit)
public:
    static ReportPlayerPanel& GeneratePanel(const std::string& p_path = "UI/Report/ReportPlayerPanel");

    Ref<Label> errorMessage, reportMessage;
    ReportReason reportReason = ReportReason::NONE;
    std::string reportedUserName;

    using BasePanel::Show;
    void Show(const std::string& p_username);

    void OnClickBtnOption1(Ref<Toggle> p_toggle) { Choose(*p_toggle, ReportReason::BULLYING); }
    void OnClickBtnOption2(Ref<Toggle> p_toggle) { Choose(*p_toggle, ReportReason::BAD_LANGUAGE); }
    void OnClickBtnOption3(Ref<Toggle> p_toggle) { Choose(*p_toggle, ReportReason::HACKING); }
    void OnClickBtnOption4(Ref<Toggle> p_toggle) { Choose(*p_toggle, ReportReason::ASKING_DETAILS); }
    void OnClickSubmitReport();
    void OnClickExit() { Close(false); }

private:
    void Choose(Toggle& p_toggle, ReportReason p_reason) { reportReason = UpdateToggle(p_toggle) ? p_reason : ReportReason::NONE; }
    bool UpdateToggle(Toggle& p_toggle);  // whether it is on
    Routine ShowError();
    Routine ShowMessage();
    void HideMessages();

    // Kept after the panel closes, so that the next Show can switch off the option chosen for the
    // last user.
    Ref<Toggle> currentToggle;
    bool reporting = false;  // the report has been sent
};

}  // namespace game
