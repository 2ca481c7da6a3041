#pragma once

#include <string>

#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

enum class ChatType { PUBLIC, PRIVATE };

// One line of the chat.
class ChatVO : public Record {
public:
    std::string senderId;       // the login name
    std::string senderName;     // the one that is shown
    std::string recipientName;  // of a private line
    ChatType type = ChatType::PUBLIC;
    bool isEmoji = false;  // the message is the id of an emoticon
    std::string message;
    bool isProfanity = false;  // it has a word that has no place here: it is neither sent nor shown
    float timestamp = 0;       // seconds of real time, when it entered the history
    bool isMe = false;
};

}  // namespace game
