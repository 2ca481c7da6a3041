#pragma once

#include "game/progression/chat/ChatVO.h"
#include "game/ui/TextHandler.h"

namespace engine {
class Widget;
}

namespace game {

// The speech bubble above a character's head. It shows a message for some seconds, or an emoticon.
class ChatMessageBubble : public TextHandler {
    EXPOSE(ChatMessageBubble, TextHandler, chatBubble, emojiScale, maxWidth)
public:
    static constexpr float SECONDS_SHOWN = 3;

    Ref<Widget> chatBubble;  // the background
    float emojiScale = 1;
    float maxWidth = 440;  // longer lines wrap
    Ref<SceneObject> lastEmo;

    void Hide() { Show(false); }
    void ShowMessage(const std::string& p_message);
    void ShowMessage(const Shared<ChatVO>& p_chat);
    Ref<SceneObject> ShowEmoticon(const std::string& p_id);
    void AutoResizeBubble();
    void AutoClose(float p_delay);

    void OnCreate() override { Hide(); }
};

}  // namespace game
