#pragma once

#include "engine/ui/TextField.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The chat input, whose lines are sent to everybody in the realm. RETURN focuses it, and then sends the line and removes the focus.
class WorldHUDChatPanel : public WorldBasePanel {
    EXPOSE(WorldHUDChatPanel, WorldBasePanel, inputChat, btnEmoticon, refusal, OnSubmitChatMessage, OnSelectEmoticon, OnUIClickChatHistory)
public:
    Ref<TextField> inputChat;
    Ref<TouchArea> btnEmoticon;  // sends a random large face
    Ref<SceneObject> refusal;    // shown briefly when a line was not sent because of its words

    void LockControl(bool p_lock) override;
    void OnSubmitChatMessage();
    void OnSelectEmoticon();
    void OnUIClickChatHistory();

private:
    bool SendChat(const std::string& p_text);  // returns false for a line that is refused because of its words
    void HideRefusal() { refusal->SetActive(false); }
};

}  // namespace game
