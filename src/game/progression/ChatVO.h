#pragma once

#include <string>

#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

enum class ChatType { PUBLIC, PRIVATE };

// One line of the chat.
class ChatVO : public Record {
public:
    std::string senderId;    // the login name
    std::string senderName;  // the one that is shown
    std::string recipientName;
    bool isEmoji = false;  // the message is the id of an emoticon
    std::string message;
    ChatType type = ChatType::PUBLIC;
    bool isMe = false;
};

}  // namespace game
