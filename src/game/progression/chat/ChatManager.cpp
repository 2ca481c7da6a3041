/*
 * Turns typed texts, room messages and buddy messages into ChatVO records. All of them end in the
 * last AddChat overload, which drops blocked senders, cleans and checks the text, stores the line
 * and dispatches NEW_MESSAGE. SendChat builds on it and then dispatches PLAYER_SEND_MESSAGE. The
 * history is static and thus shared by all callers; Initialise must run before buddy messages can
 * arrive in it.
 */
#include "game/progression/chat/ChatManager.h"

#include <algorithm>
#include <utility>

#include "engine/text/Markup.h"
#include "game/core/BadWordFilter.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"

namespace game {

void ChatManager::Initialise() {
    // The exchange sets the flag and yields its old value, so a second call adds no second
    // listener.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE ChatManager =====");
    EventManager::AddListener(SFSEventId::RECEIVE_BUDDY_MESSAGE, Call<&ChatManager::EventReceiveBuddyMessage>());
}

// ---- Sending

ChatManager::Chat ChatManager::SendChat(const std::string& p_text, bool p_isPublic, const std::string& p_recipientName) {
    if (p_text.empty()) return nullptr;
    // A text with a slash never becomes a chat line, even if the player is no moderator and the
    // command is ignored.
    if (p_text.starts_with('/')) {
        ProcessChatCommand(p_text);
        return nullptr;
    }
    const Chat chat = AddChat(*PlayerManager::playerData(), p_text, p_isPublic, true, p_recipientName);
    // A line with profanity is still stored and returned, and NEW_MESSAGE has already gone out for
    // it; callers must check isProfanity.
    if (chat && !chat->isProfanity) EventManager::DispatchEvent(PLAYER_SEND_MESSAGE, chat);
    return chat;
}

ChatManager::Chat ChatManager::SendEmoji(const std::string& p_emoticonId) {
    // The header begins with a backslash, so SendChat does not take it for a command.
    return p_emoticonId.empty() ? nullptr : SendChat(Text(HEADER_EMOJI, p_emoticonId));
}

void ChatManager::ProcessChatCommand(const std::string& p_text) {
    if (PlayerManager::isModerator()) EventManager::DispatchEvent(MOD_MESSAGE_COMMAND, p_text);
}

// ---- Receiving

ChatManager::Chat ChatManager::AddChat(const UserData& p_user, const std::string& p_text, bool p_isPublic, bool p_isMe,
                                       const std::string& p_recipientName) {
    return AddChat(p_user.username, p_user.name, p_text, p_isPublic, p_isMe, p_recipientName);
}

ChatManager::Chat ChatManager::AddChat(const ServerUser& p_user, const std::string& p_text) {
    const std::string name = SFSExtensions::GetDisplayName(p_user);
    return AddChat(p_user.name, name.empty() ? "..." : name, p_text, true, false);
}

ChatManager::Chat ChatManager::AddChat(const ServerBuddy& p_buddy, const std::string& p_text) {
    return AddChat(p_buddy.name, p_buddy.nickname.empty() ? p_buddy.name : p_buddy.nickname, p_text, false, false, PlayerManager::name());
}

void ChatManager::EventReceiveBuddyMessage(const ServerEvent& p_event) {
    AddChat(*SFSExtensions::GetBuddy(p_event), SFSExtensions::GetMessage(p_event));
}

// ---- Chat lines

// Removes line breaks and other control characters, so that a message cannot imitate a line of another player.
static std::string OneLine(std::string p_text) {
    // The letter must be unsigned: as a signed char, the bytes of UTF-8 letters beyond ASCII would
    // be negative and be replaced by spaces too.
    std::ranges::replace_if(
        p_text, [](unsigned char p_letter) { return p_letter < ' '; }, ' ');
    return p_text;
}

ChatManager::Chat ChatManager::AddChat(const std::string& p_senderId, const std::string& p_senderName, const std::string& p_text, bool p_isPublic,
                                       bool p_isMe, const std::string& p_recipientName) {
    if (BuddyManager::IsBlocked(p_senderId)) return nullptr;
    const auto chat = std::make_shared<ChatVO>();
    chat->senderId = p_senderId;
    chat->senderName = OneLine(p_senderName);
    chat->sender = PlayerManager::GetUser(p_senderId);
    chat->recipientName = p_recipientName;
    chat->type = p_isPublic ? ChatType::PUBLIC : ChatType::PRIVATE;
    chat->isMe = p_isMe;
    chat->timestamp = Clock::realTime();
    chat->isEmoji = p_text.starts_with(HEADER_EMOJI);
    // With the header of 7 characters cut off, "\emoji:smile" is stored as "smile"; GetFullMessage
    // puts it back.
    chat->message = OneLine(chat->isEmoji ? p_text.substr(HEADER_EMOJI.size()) : p_text);
    chat->isProfanity = BadWordFilter::HasBadWord(chat->message);
    lines.push_back(chat);
    // Each call adds one line, so dropping one is enough: the 51st pushes out the oldest.
    if (lines.size() > LIMIT_HISTORY) lines.pop_front();
    if (chat->isMe && !chat->isEmoji) GameSessionManager::UpdateChatData();
    // Comes after the line is stored, because listeners such as ChatMessageHistory read the
    // history again.
    EventManager::DispatchEvent(NEW_MESSAGE, chat);
    return chat;
}

std::string ChatManager::GetFullMessage(const ChatVO& p_chat) { return p_chat.isEmoji ? Text(HEADER_EMOJI, p_chat.message) : p_chat.message; }

// ---- Formatting

std::string ChatManager::LargeFace(int p_face) { return Text("<size=300%><sprite=", p_face, "></size>"); }

std::string ChatManager::ParseEmoticonMessage(std::string_view p_text) {
    // Only a message that is exactly one large face keeps its markup. With anything before or
    // after it, the whole text is escaped below.
    for (int face = 0; face < FACES; ++face)
        if (p_text == LargeFace(face)) return LargeFace(face);
    // Escaping comes before the emoticons are inserted, or their sprite tags would be escaped as
    // well. "hi :) :D" becomes "hi <sprite=0> <sprite=2>".
    std::string text = WithoutMarks(p_text);
    for (const auto& [written, face] : {std::pair(":)", 0), std::pair(":p", 1), std::pair(":d", 2), std::pair(":D", 2)})
        text = Join(Split(text, written), Text("<sprite=", face, ">"));
    return text;
}

}  // namespace game
