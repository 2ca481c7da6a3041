/*
 * Fills the emoticon menu and sends the chosen emoticon to the chat. Init builds the list once, so
 * opening the menu does not rebuild it. The classes of the list are registered here together with
 * the panel.
 */
#include "game/world/ui/menus/WorldHUDEmoticonPanel.h"

#include "engine/object/Register.h"
#include "game/net/GameSessionManager.h"
#include "game/progression/chat/ChatManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"

namespace game {

REGISTER(WorldEmoticonItemUI)
REGISTER(EmoticonConfigListUI)
REGISTER(WorldEmoticonListUI)
REGISTER(WorldHUDEmoticonPanel)

void WorldHUDEmoticonPanel::ShowMenu(bool p_show) {
    Parent::ShowMenu(p_show);
    if (p_show) NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_MAINHUD);
}

void WorldEmoticonItemUI::SetItemData(const Shared<EmoticonVO>& p_emoticon) {
    Parent::SetItemData(p_emoticon);
    SetIcon(p_emoticon->icon);
}

void WorldHUDEmoticonPanel::Init() {
    Parent::Init();
    emoticonListUI->Init();
    emoticonListUI->RebuildList();
    emoticonListUI->EventSelectItem = Call<&WorldHUDEmoticonPanel::OnSelectEmoticon>(this);
}

void WorldHUDEmoticonPanel::OnSelectEmoticon(WorldEmoticonItemUI& p_item, bool p_selected) {
    // The callback also carries false, for an emoticon that is not selected; without this check
    // that one would be recorded and sent too.
    if (!p_selected) return;
    GameSessionManager::UpdateEmoticonsData(p_item.itemData->id);
    ChatManager::SendEmoji(p_item.itemData->id);
}

}  // namespace game
