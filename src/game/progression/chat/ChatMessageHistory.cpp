/*
 * Shows the end of ChatManager's history in a single label and finds the sender of a touched line.
 * Every new message makes Fill rebuild both shownLines and the text, so that line n of the label
 * is entry n of shownLines, on which OnUIClickLine relies. Show and Close may interrupt each
 * other: Close stops the events and slides the panel out, and End destroys it after the slide
 * unless Show has cancelled that call.
 */
#include "game/progression/chat/ChatMessageHistory.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touches.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/progression/chat/ChatManager.h"
#include "game/ui/InstantiatePanel.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(ChatMessageHistory)

ChatMessageHistory& ChatMessageHistory::GeneratePanel(const std::string& p_path) { return InstantiatePanel<ChatMessageHistory>(p_path); }

void ChatMessageHistory::Init() {
    Parent::Init();
    const Vector3& place = history->localPosition();
    // Starts at the closed position, so that the first Show has a way to slide.
    history->SetLocalPosition({xClose, place.y, place.z});
}

// Slides the panel in, even if it is just sliding out.
void ChatMessageHistory::Show() {
    Parent::Show();
    isClosing = false;
    // Cancels the End that Close may have scheduled, which would destroy the panel just after it
    // was opened again.
    CancelCalls();
    RemoveEvents();
    Listen(ChatManager::NEW_MESSAGE, Call<&ChatMessageHistory::Fill>(this));
    Fill();
    Slide(xOpen);
}

void ChatMessageHistory::Slide(float p_x) {
    const Vector3& place = history->localPosition();
    LTweenPosition::Play(
        history, {.from = place, .to = {p_x, place.y, place.z}, .time = SLIDE_TIME, .ease = LTweenEase::EaseOut, .replaceCurrentTween = true});
}

// Lists the latest messages. Emoticons are left out, since they are only shown above the players' heads.
void ChatMessageHistory::Fill() {
    shownLines.clear();
    for (const Shared<ChatVO>& chat : ChatManager::history())
        if (!chat->isProfanity && !chat->isEmoji && !BuddyManager::IsBlocked(chat->senderId)) shownLines.push_back(chat);
    // With maxLine at 11 this gives 10 lines, and at least 1 even if maxLine is 0 or negative.
    const auto most = static_cast<std::size_t>(std::max(1, maxLine - 1));
    // Drops from the front, where the oldest are: of 14 lines and a limit of 10, the first 4 go.
    if (shownLines.size() > most) shownLines.erase(shownLines.begin(), shownLines.end() - static_cast<std::ptrdiff_t>(most));
    std::vector<std::string> lines;
    for (const Shared<ChatVO>& chat : shownLines) {
        const std::string& name = chat->senderName.empty() ? chat->senderId : chat->senderName;
        const char* color = chat->isMe ? "[00FF00]" : "[FFFF00]";
        lines.push_back(Text(color, EscapeMarks("["), WithoutMarks(name), "] [-]: ", ChatManager::ParseEmoticonMessage(chat->message)));
    }
    const ScrollBar& bar = *scrollView->verticalBar;
    // Must be read before the text changes. Someone who has scrolled up to 0.5 is left there,
    // while 0.995 counts as the end and follows the new line. The first fill, with the label still
    // empty, goes to the end.
    const bool isReadingBack = !historyLabel->text.empty() && bar.part < 1 && bar.value < 0.99f;
    historyLabel->text = Join(lines, "\n");
    emptyState->SetActive(lines.empty());
    constexpr float SCROLL_DELAY = 0.05f;  // seconds after which the scroll view has measured the new line
    if (!isReadingBack) CallLater(SCROLL_DELAY, Call<&ChatMessageHistory::ShowLastLine>(this));
}

void ChatMessageHistory::ShowLastLine() { scrollView->verticalBar->SetValue(1, true); }

// Returns the sender of a line. One who has left is only known from the line itself.
static Shared<UserData> FindSender(const ChatVO& p_chat) {
    // The current record is preferred, then the one kept with the message. Failing both, a minimal
    // record with the id -1 is made from the names, so the result is never null.
    if (const Shared<UserData> known = PlayerManager::GetUser(p_chat.senderId)) return known;
    if (p_chat.sender) return p_chat.sender;
    const auto user = std::make_shared<UserData>();
    user->id = -1;
    user->username = p_chat.senderId;
    user->name = p_chat.senderName;
    user->SetBuddyStatus(UserBuddyStatus::NEUTRAL);
    return user;
}

void ChatMessageHistory::OnUIClickLine() {
    const TouchPoint* touch = Input::FindTouch(Touches::current());
    const Paragraph& laid = historyLabel->paragraph();
    if (!touch || laid.letters.empty()) return;
    // The text block is centred in the label, so its top lies half its height above the centre.
    // The touch is measured from there, like the pens of the letters.
    const float top = historyLabel->place().center().y + laid.size.y / 2;
    const float height = Touches::ToPlane(historyLabel->object(), touch->position).y - top;
    const auto distance = [&](const Paragraph::Letter& p_letter) { return std::abs(p_letter.pen.y + p_letter.size / 3 - height); };  // to its middle
    // Picks the letter nearest in height, so a touch between two lines or beyond the last one
    // still finds a line.
    const int touched = std::ranges::min_element(laid.letters, {}, distance)->character;
    // Counts line breaks rather than laid out rows, since a long message may wrap. Two breaks
    // before the letter mean index 2, the third message.
    const auto line = static_cast<std::size_t>(std::count(laid.characters.begin(), laid.characters.begin() + touched, U'\n'));
    if (line < shownLines.size()) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, FindSender(*shownLines[line]));
}

void ChatMessageHistory::OnUIClickClose() {
    Audio::Play("ui_exit");
    Close(true);
}

void ChatMessageHistory::Close(bool /*p_destroy*/) {
    // A second call during the slide does nothing, so End is scheduled once.
    if (std::exchange(isClosing, true)) return;
    RemoveEvents();
    Slide(xClose);
    CallLater(SLIDE_TIME, Call<&ChatMessageHistory::End>(this));
}

void ChatMessageHistory::End() {
    // Listeners are told before the panel is destroyed.
    EventManager::DispatchEvent(WorldUIEventId::SHOW_CHAT_MESSAGE_HISTORY, PanelState::HIDE);
    CallDestroy();
}

}  // namespace game
