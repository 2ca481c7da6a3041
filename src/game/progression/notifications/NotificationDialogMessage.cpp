/*
 * Fills a dialog from one message at a time, and turns button presses and elapsed time into the
 * message's callbacks. A producer prepares the message with chained setters, ShowItem() passes it
 * to SetContent(), and currentMessage holds it until Close(). OnFrame() drives the count-down,
 * which ends by offering the yes button or pressing it. Both buttons go through Answer(), which
 * closes the dialog unless the callback refuses. When a dialog is destroyed, entries still waiting
 * go back to NotificationDialogManager, except for the kinds of message that OnDestroy() filters
 * out.
 */
#include "game/progression/notifications/NotificationDialogMessage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "engine/ui/Scrolling.h"
#include "game/core/LocalizationManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/ui/BackKey.h"
#include "game/ui/TimeLeft.h"

namespace game {

REGISTER(NotificationDialogMessage)
REGISTER(NotificationDialogServerMessage)

NotificationDialogMessageDAO& NotificationDialogMessageDAO::SetContent(const std::string& p_header, const std::string& p_content,
                                                                       const std::string& p_btnYes, const std::string& p_btnNo) {
    // The button texts decide the layout: without a text for no there is one button, and without
    // both texts there is none. The flags are overwritten here, so SetNoClose() has to come after
    // this setter to have an effect.
    header = p_header;
    content = p_content;
    btnYesName = p_btnYes;
    btnNoName = p_btnNo;
    isUse2Buttons = !p_btnNo.empty();
    isNoClose = p_btnYes.empty() && p_btnNo.empty();
    return *this;
}

NotificationDialogMessageDAO& NotificationDialogMessageDAO::SetCountDown(double p_targetTime, bool p_isAutoDone, const CountDownText& p_text) {
    isCountDown = true;
    targetCountDownTime = p_targetTime;
    // The duration is measured when the message is built, not when the dialog shows it.
    // InitCountDown() picks the format from it, while the remaining time is derived from the
    // target.
    initCountDownTime = p_targetTime - Clock::realTime();
    isAutoDoneCountDown = p_isAutoDone;
    EventOnCountDown = p_text;
    return *this;
}

// ---- Texts and buttons

void NotificationDialogMessage::SetContent(const Shared<NotificationDialogMessageDAO>& p_message) {
    currentMessage = p_message;
    SetHeader(p_message->header);
    SetContent(p_message->content);
    SetButtonYesName(p_message->btnYesName);
    SetButtonNoName(p_message->btnNoName);
    // A count-down starts without buttons. CompleteCountDown() brings in the yes button later.
    const bool hasButtons = !p_message->isCountDown && !p_message->isNoClose;
    if (hasButtons) ShowButtonYes();
    else HideButtonYes();
    if (hasButtons && p_message->isUse2Buttons) ShowButtonNo();
    else HideButtonNo();
    // With two buttons, the back key component of the yes button is switched off, so that it does
    // not answer a question with yes.
    lblYes->object().parent()->GetOrAdd<BackKey>().enabled = !p_message->isUse2Buttons;
    if (lockScreen) lockScreen->SetActive(p_message->isLockScreen);
    ShowCountDown(p_message->isCountDown);
    // This comes last, because a target that has already passed completes the count-down within
    // this call: that replaces the content, shows the yes button and may even close the dialog.
    if (p_message->isCountDown) InitCountDown();
}

void NotificationDialogMessage::SetHeader(const std::string& p_key) {
    NotificationDialogBase::SetHeader(p_key);
    if (header) header->object().SetActive(!p_key.empty());
}

void NotificationDialogMessage::Close() {
    // Cleared before the base call, so that a message which that call may put on display is not
    // wiped afterwards.
    currentMessage = nullptr;
    NotificationDialogList::Close();
}

// News that has not been shown yet waits for the next realm. Questions and count-downs belong to the scene.
void NotificationDialogMessage::OnDestroy() {
    NotificationDialogList::OnDestroy();
    // The list is emptied before the loop, so handing a message back cannot change the vector that
    // is being iterated.
    for (const Shared<NotificationDialogMessageDAO>& message : std::exchange(entries, {}))
        if (!message->isUse2Buttons && !message->isCountDown && !message->isNoClose) NotificationDialogManager::ShowMessage(message, false);
}

void NotificationDialogServerMessage::OnDestroy() {
    NotificationDialogList::OnDestroy();
    for (const std::string& text : std::exchange(entries, {})) NotificationDialogManager::AddServerMessage(text, false);
}

void NotificationDialogMessage::SetButtonYesName(const std::string& p_key) { LocalizationManager::SetText(*lblYes, p_key); }
void NotificationDialogMessage::SetButtonNoName(const std::string& p_key) { LocalizationManager::SetText(*lblNo, p_key); }
void NotificationDialogMessage::ShowButtonYes() { lblYes->object().parent()->SetActive(true); }
void NotificationDialogMessage::HideButtonYes() { lblYes->object().parent()->SetActive(false); }
void NotificationDialogMessage::ShowButtonNo() { lblNo->object().parent()->SetActive(true); }
void NotificationDialogMessage::HideButtonNo() { lblNo->object().parent()->SetActive(false); }

void NotificationDialogMessage::SetPanelDepth(int p_depth) {
    if (const Ref<ClipPanel> panel = object().Get<ClipPanel>()) panel->depth = p_depth;
}

void NotificationDialogMessage::SetPanelLocalPosition_Z(float p_z) {
    object().SetLocalPosition({object().localPosition().x, object().localPosition().y, p_z});
}

// Calls the callback of a button. The callback may close the dialog or refill it, so a copy of the pointer keeps the message alive.
void NotificationDialogMessage::Answer(NotificationDialogMessageDAO::Answer NotificationDialogMessageDAO::*p_answer) {
    const Shared<NotificationDialogMessageDAO> message = currentMessage;
    if (!message) return;
    // The callback is copied as well, so it may replace the callbacks of its own message while it
    // runs.
    const auto answer = (*message).*p_answer;
    // A missing callback closes the dialog, just like one that returns true. If currentMessage is
    // null by now, the callback has closed the dialog itself.
    if ((!answer || answer(*message)) && currentMessage) Close();
}

// ---- The count-down

void NotificationDialogMessage::InitCountDown() {
    const float seconds = currentMessage->initCountDownTime;
    // The format is chosen once and stays until the end, so the text keeps its layout. 3700
    // seconds give "hour", exactly 3600 give "minute", and exactly 60 give "second".
    countDownFormatType = seconds > 3600 ? "hour" : seconds > 60 ? "minute" : "second";
    UpdateCountDown();
}

void NotificationDialogMessage::UpdateCountDown() {
    if (!currentMessage || !currentMessage->isCountDown) return;
    // Clamped at zero, so a late frame shows no negative time and the comparison below detects the
    // end.
    const float remaining = std::max(0.0, currentMessage->targetCountDownTime - Clock::realTime());
    const std::string text = currentMessage->EventOnCountDown ? currentMessage->EventOnCountDown(remaining, countDownFormatType) : "";
    SetCountDown(text.empty() ? FormatCountDown(remaining) : text);
    if (remaining == 0) CompleteCountDown();
}

// Formats the remaining time. The seconds are rounded up before the division, so that no minute has 60 seconds.
std::string NotificationDialogMessage::FormatCountDown(float p_seconds) const {
    // Plain seconds are rounded to the nearest: 7.6 gives "8" and 0.4 gives "0". The other formats
    // round up, so 59.2 in "mm:ss" counts as 60 and gives "01:00".
    if (countDownFormatType == "second") return ToText(static_cast<int>(std::round(p_seconds)));
    return FormatDuration(static_cast<int>(std::ceil(p_seconds)), countDownFormatType == "minute" ? "mm:ss" : "h:mm:ss");
}

void NotificationDialogMessage::SetCountDown(const std::string& p_text) { lblCountDown->text = p_text; }
void NotificationDialogMessage::ShowCountDown(bool p_show) { lblCountDown->object().SetActive(p_show); }

void NotificationDialogMessage::CompleteCountDown() {
    // Clearing the flag stops UpdateCountDown(), which would otherwise complete the message again
    // on the next frame.
    currentMessage->isCountDown = false;
    SetContent(currentMessage->contentComplete);
    ShowCountDown(false);
    ShowButtonYes();
    // Pressed last, since Answer() may close the dialog and clear currentMessage.
    if (currentMessage->isAutoDoneCountDown) OnUIClickYes();
}

}  // namespace game
