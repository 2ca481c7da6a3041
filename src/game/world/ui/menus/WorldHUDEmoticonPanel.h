#pragma once

#include "game/world/ui/WorldBaseMenuPanel.h"
#include "game/world/ui/menus/WorldEmoticonListUI.h"

namespace game {

// A menu of emoticons. The one that is chosen appears over the player's head, for all who are in the realm.
class WorldHUDEmoticonPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDEmoticonPanel, WorldBaseMenuPanel, emoticonListUI)
public:
    Ref<WorldEmoticonListUI> emoticonListUI;

    void Init() override;
    void ShowMenu(bool p_show) override;

private:
    void OnSelectEmoticon(WorldEmoticonItemUI& p_item, bool p_selected);
};

}  // namespace game
