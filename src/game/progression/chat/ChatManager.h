#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/gameserver/ServerRecords.h"
#include "game/core/EventId.h"
#include "game/progression/chat/ChatVO.h"

namespace game {

class UserData;

// The chat. Messages go to everybody in the room; buddies can also write from other rooms. Each message raises an event and is kept in the history.
// Messages with profanity are not sent, and those of blocked users are not shown.
class ChatManager {
public:
    static constexpr EventId<Shared<ChatVO>> NEW_MESSAGE{"CHAT.NEW_MESSAGE"};                  // any message
    static constexpr EventId<Shared<ChatVO>> PLAYER_SEND_MESSAGE{"CHAT.PLAYER_SEND_MESSAGE"};  // a message of the local player that is being sent
    static constexpr EventId<std::string> MOD_MESSAGE_COMMAND{"CHAT.MOD_MESSAGE_COMMAND"};     // a moderator's command, including its "/"
    static constexpr std::size_t LIMIT_HISTORY = 50;
    static constexpr std::string_view HEADER_EMOJI = "\\emoji:";  // precedes the id of an emoticon in the wire format

    using Chat = Shared<ChatVO>;

    static void Initialise();
    static const std::deque<Chat>& history() { return lines; }  // oldest first
    static void ClearAllChat() { lines.clear(); }

    // Sends a message to everybody in the room. A message to one recipient is stored as a private one. Returns null for empty messages and for
    // commands.
    static Chat SendChat(const std::string& p_text, bool p_isPublic = true, const std::string& p_recipientName = "");
    static Chat SendEmoji(const std::string& p_emoticonId);

    // Adds a received message. Returns null if the player has blocked its sender.
    static Chat AddChat(const ServerUser& p_user, const std::string& p_text);
    static Chat AddChat(const ServerBuddy& p_buddy, const std::string& p_text);
    static Chat AddChat(const UserData& p_user, const std::string& p_text, bool p_isPublic, bool p_isMe, const std::string& p_recipientName = "");
    static Chat AddChat(const std::string& p_senderId, const std::string& p_senderName, const std::string& p_text, bool p_isPublic, bool p_isMe,
                        const std::string& p_recipientName = "");

    static std::string GetFullMessage(const ChatVO& p_chat);  // in wire format

    // Formats a message for a label: its markup is escaped, and ":)", ":p" and ":D" become emoticons.
    static std::string ParseEmoticonMessage(std::string_view p_text);

    // Returns one of the large emoticons, which is sent as a text with markup. It is the only markup that messages may contain.
    static constexpr int FACES = 5;
    static std::string LargeFace(int p_face);

private:
    static void ProcessChatCommand(const std::string& p_text);
    static void EventReceiveBuddyMessage(const ServerEvent& p_event);

    static inline std::deque<Chat> lines;
    static inline bool isInited = false;
};

}  // namespace game
