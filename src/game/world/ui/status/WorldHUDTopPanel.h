#pragma once

#include <vector>

#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The strip along the top of the HUD, which groups the panels that show the local player's state.
class WorldHUDTopPanel : public WorldBasePanel {
    EXPOSE(WorldHUDTopPanel, WorldBasePanel, playerInfoPanel, balanceInfoPanel, xpGainPanel, miniMapPanel, oxygenPanel)
public:
    Ref<WorldBasePanel> playerInfoPanel, balanceInfoPanel, xpGainPanel, miniMapPanel, oxygenPanel;

    void Init() override;
    void LockControl(bool p_lock) override;
    void CallDestroy() override;

private:
    std::vector<Ref<WorldBasePanel>> Panels() const;
};

}  // namespace game
