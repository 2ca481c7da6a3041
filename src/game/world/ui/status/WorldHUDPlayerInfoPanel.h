#pragma once

#include "game/world/ui/WorldBasePanel.h"
#include "game/world/ui/status/WorldPlayerHealthUI.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"

namespace game {

// The local player's level, name and health. A click opens their own player card.
class WorldHUDPlayerInfoPanel : public WorldBasePanel {
    EXPOSE(WorldHUDPlayerInfoPanel, WorldBasePanel, playerLevel, playerHealth, lblName, OnUIClickPlayerInfo)
public:
    Ref<WorldPlayerLevelUI> playerLevel;
    Ref<WorldPlayerHealthUI> playerHealth;
    Ref<Label> lblName;
    bool isDisableCheckInfo = false;  // during a sky dive

    void Init() override;
    void AddEvents() override;
    void RemoveEvents() override;
    void OnUIClickPlayerInfo();

private:
    void ReloadName();
    void EventSkyDive(bool p_dives) { isDisableCheckInfo = p_dives; }
};

}  // namespace game
