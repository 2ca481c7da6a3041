#pragma once

#include "game/core/WorldUIEventId.h"
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"

namespace game {

class ReportPlayerPanel;

// The card of another player in a game, where they can be blocked and reported. It opens on the same events as in realms.
class MinigamePlayerCard : public WorldPlayerPreviewPanel {
    EXPOSE(MinigamePlayerCard, WorldPlayerPreviewPanel, reportPanel)
public:
    Ref<ReportPlayerPanel> reportPanel;

    void Init() override;
    void AddEvents() override;

private:
    void EventShowPlayer(PanelState, const Shared<UserData>& p_user);
    void EventShowReport(PanelState p_state, const std::string& p_userName);
};

}  // namespace game
