#pragma once

#include "game/progression/chat/ChatVO.h"
#include "game/ui/TextHandler.h"

namespace engine {
class Camera;
class Widget;
struct Rectangle;
}  // namespace engine

namespace game {

// The speech bubble above a character's head. It shows a message for some seconds, or an emoticon. A bubble that would cover others rises above them.
class ChatMessageBubble : public TextHandler {
    EXPOSE(ChatMessageBubble, TextHandler, chatBubble, emojiScale, maxWidth)
public:
    static constexpr int ORDER = 12;  // after the display that it belongs to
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
    void OnEnable() override { BecomeNewest(); }
    void OnDisable() override;
    void OnConstraint() override;

private:
    void BecomeNewest();
    Rectangle FindOnScreen(const Camera& p_camera) const;
    void FindFreePlace(const Camera& p_camera);
    void SetRise(float p_rise);

    float rise = 0, finalRise = 0, riseSpeed = 0;  // in units of the display
};

}  // namespace game
