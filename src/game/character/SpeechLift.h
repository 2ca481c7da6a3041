#pragma once

#include "game/progression/chat/ChatMessageBubble.h"

namespace game {

// A sign above a player's head, which lifts what they say, and their emoticon, out of its way.
class SpeechLift : public Component {
    EXPOSE(SpeechLift, Component)
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Move(float p_height) const;

    Ref<ChatMessageBubble> bubble;
};

}  // namespace game
