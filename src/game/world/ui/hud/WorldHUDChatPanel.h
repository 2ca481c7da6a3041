#pragma once

#include "engine/ui/TextField.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The line that the player writes for all who are in the realm. RETURN gives it the keyboard, sends, and gives the keyboard back.
class WorldHUDChatPanel : public WorldBasePanel {
    EXPOSE(WorldHUDChatPanel, WorldBasePanel, inputChat, btnEmoticon, refusal, OnSubmitChatMessage, OnSelectEmoticon, OnUIClickChatHistory)
public:
    Ref<TextField> inputChat;
    Ref<TouchArea> btnEmoticon;  // says one of the large faces
    Ref<SceneObject> refusal;    // seen for a moment when a line has not been sent for its words

    void LockControl(bool p_lock) override;
    void OnSubmitChatMessage();
    void OnSelectEmoticon();
    void OnUIClickChatHistory();

private:
    void SendChat(const std::string& p_text);
    void HideRefusal() { refusal->SetActive(false); }
};

}  // namespace game
