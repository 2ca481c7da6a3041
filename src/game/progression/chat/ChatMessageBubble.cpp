#include "game/progression/chat/ChatMessageBubble.h"

#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/data/ItemManager.h"
#include "game/progression/chat/ChatManager.h"

namespace game {

REGISTER(ChatMessageBubble)

void ChatMessageBubble::ShowMessage(const std::string& p_message) {
    SetText(p_message);
    AutoResizeBubble();
    Show(true);
    AutoClose(SECONDS_SHOWN);
}

void ChatMessageBubble::ShowMessage(const Shared<ChatVO>& p_chat) {
    if (!p_chat) return;
    if (p_chat->isEmoji) {
        ShowEmoticon(p_chat->message);
        return;
    }
    if (lastEmo) lastEmo->Destroy();
    ShowMessage(ChatManager::ParseEmoticonMessage(p_chat->message));
}

// Shows an emoticon in place of the bubble, until the next message.
Ref<SceneObject> ChatMessageBubble::ShowEmoticon(const std::string& p_id) {
    if (lastEmo) lastEmo->Destroy();
    Hide();
    const Shared<EmoticonVO> emoticon = ItemManager::GetEmoticon(p_id);
    if (!emoticon || !emoticon->bubbleTemplate) return nullptr;
    SceneObject& shown = emoticon->bubbleTemplate->Instantiate(*object().parent());
    shown.SetLocalPlace(object().localPosition(), {}, Vector3::ONE * emojiScale);
    shown.SetLayer(object().layer, SceneObject::Below::ALL);
    shown.SetActive(true);
    if (const Ref<Sprite> icon = shown.GetInChildren<Sprite>()) icon->spriteName = emoticon->icon;
    lastEmo = &shown;
    return lastEmo;
}

// Adapts the width of the bubble to the text.
void ChatMessageBubble::AutoResizeBubble() {
    txtContent->size = {};
    if (txtContent->Measure().x <= maxWidth) return;
    txtContent->SetWidth(maxWidth);
    txtContent->SetWidth(txtContent->paragraph().size.x);
}

void ChatMessageBubble::AutoClose(float p_delay) {
    const auto hide = Call<&ChatMessageBubble::Hide>(this);
    CancelCall(hide);
    CallLater(p_delay, hide);
}

}  // namespace game
