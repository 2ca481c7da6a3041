#pragma once

#include "game/minigames/framework/panels/MinigameCompletePanel.h"
#include "game/minigames/framework/panels/MinigameMenus.h"

namespace game {

// The menus of a game, and the two screens of its match: the one to play on, and the results, from which players can leave.
class MatchViewControl : public MinigameMenus {
    EXPOSE(MatchViewControl, MinigameMenus, playPanel, completePanel)
public:
    Ref<BasePanel> playPanel;
    Ref<MinigameCompletePanel> completePanel;  // egg hunts have none, since they end in the realm

    void Init(MinigameController& p_controller) override;
    void HideAllPanels() override;
    virtual void ShowPlayPanel();
    void ShowCompletePanel(float p_musicDelay = 0);  // the match fills it in
};

}  // namespace game
