#pragma once

#include <string>

#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

class UserData;

enum class ChatType { PUBLIC, PRIVATE };

// A chat message.
class ChatVO : public Record {
public:
    std::string senderId;       // the login name
    std::string senderName;     // the display name
    Shared<UserData> sender;    // their record when they sent it; null if they had not been met
    std::string recipientName;  // for private messages
    ChatType type = ChatType::PUBLIC;
    bool isEmoji = false;  // the message is the id of an emoticon
    std::string message;
    bool isProfanity = false;  // such a message is neither sent nor shown
    double timestamp = 0;      // real time in seconds at which it was added to the history
    bool isMe = false;
};

}  // namespace game
