#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/gameserver/ServerRecords.h"
#include "game/progression/chat/ChatVO.h"

namespace game {

class EventObject;
class UserData;

// What players say to each other: who is in the same room hears it, and buddies may write from elsewhere. Each line is raised on the event
// bus and kept for a while. Words that have no place here never leave the device, and blocked users are not heard.
class ChatManager {
public:
    static constexpr const char* NEW_MESSAGE = "CHAT.NEW_MESSAGE";                  // any line
    static constexpr const char* PLAYER_SEND_MESSAGE = "CHAT.PLAYER_SEND_MESSAGE";  // one of the player's, on its way to the others
    static constexpr const char* MOD_MESSAGE_COMMAND = "CHAT.MOD_MESSAGE_COMMAND";  // what a moderator has written after a "/"
    static constexpr std::size_t LIMIT_HISTORY = 50;
    static constexpr std::string_view HEADER_EMOJI = "\\emoji:";  // on the way, before the id of an emoticon

    using Chat = Shared<ChatVO>;

    static void Initialise();
    static const std::deque<Chat>& history() { return lines; }  // the oldest first
    static void ClearAllChat() { lines.clear(); }

    // What the player says, which everybody in the room hears; a line to one of them is kept as a private one. None when there is nothing to say, or
    // when it was a command.
    static Chat SendChat(const std::string& p_text, bool p_isPublic = true, const std::string& p_recipientName = "");
    static Chat SendEmoji(const std::string& p_emoticonId);

    // Enters a line. None when the player has blocked its sender.
    static Chat AddChat(const ServerUser& p_user, const std::string& p_text);
    static Chat AddChat(const ServerBuddy& p_buddy, const std::string& p_text);
    static Chat AddChat(const UserData& p_user, const std::string& p_text, bool p_isPublic, bool p_isMe, const std::string& p_recipientName = "");
    static Chat AddChat(const std::string& p_senderId, const std::string& p_senderName, const std::string& p_text, bool p_isPublic, bool p_isMe,
                        const std::string& p_recipientName = "");

    static std::string GetFullMessage(const ChatVO& p_chat);  // as it travels

    // A line for a label: what somebody wrote never counts as a mark, and ":)", ":p" and ":D" become little faces.
    static std::string ParseEmoticonMessage(std::string_view p_text);

    // A large face, one of FACES, that goes as a text of marks. It is the only such text that keeps them.
    static constexpr int FACES = 5;
    static std::string LargeFace(int p_face);

private:
    static void ProcessChatCommand(const std::string& p_text);
    static void EventReceiveBuddyMessage(const EventObject& p_event);

    static inline std::deque<Chat> lines;
    static inline bool isInited = false;
};

}  // namespace game
