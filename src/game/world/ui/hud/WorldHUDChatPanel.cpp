/*
 * Sends typed lines and random faces through the same SendChat, which shows a notice for a while
 * when the words are refused.
 */
#include "game/world/ui/hud/WorldHUDChatPanel.h"

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/progression/chat/ChatManager.h"

namespace game {

REGISTER(WorldHUDChatPanel)

void WorldHUDChatPanel::OnSubmitChatMessage() {
    const std::string text = Trim(inputChat->text());
    inputChat->SetText("");
    TextField::Unfocus();
    // The field has been emptied already, so a refused line is put back, without the spaces around
    // it.
    if (!text.empty() && !SendChat(text)) inputChat->SetText(text);  // to be put right
}

void WorldHUDChatPanel::OnSelectEmoticon() { SendChat(ChatManager::LargeFace(Random::Int(0, ChatManager::FACES))); }

bool WorldHUDChatPanel::SendChat(const std::string& p_text) {
    Audio::Play("dari_avatardialogue");
    const Shared<ChatVO> chat = ChatManager::SendChat(p_text);
    constexpr float SECONDS_SHOWN = 3;
    // Drops the timer of an earlier line. With refusals at 0 and 2 seconds, the first timer would
    // otherwise hide the second notice at 3 seconds instead of 5.
    CancelCalls();
    const bool isRefused = chat && chat->isProfanity;
    refusal->SetActive(isRefused);
    CallLater(SECONDS_SHOWN, Call<&WorldHUDChatPanel::HideRefusal>(this));
    return !isRefused;
}

void WorldHUDChatPanel::OnUIClickChatHistory() {
    Audio::Play("dari_menu_select");
    EventManager::DispatchEvent(WorldUIEventId::SHOW_CHAT_MESSAGE_HISTORY, PanelState::SHOW);
}

void WorldHUDChatPanel::LockControl(bool p_lock) {
    inputChat->enabled = !p_lock;
    inputChat->object().Get<TouchArea>()->enabled = !p_lock;
    btnEmoticon->enabled = !p_lock;
}

}  // namespace game
