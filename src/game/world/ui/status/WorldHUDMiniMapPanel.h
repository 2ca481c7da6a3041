#pragma once

#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The minimap, which opens the big map when it is tapped.
class WorldHUDMiniMapPanel : public WorldBasePanel {
    EXPOSE(WorldHUDMiniMapPanel, WorldBasePanel, OnUIClickMap)
public:
    bool isDisableMapClick = false;  // during a sky dive

    void AddEvents() override;
    void OnUIClickMap();

private:
    void EventSkyDive(bool p_dives) { isDisableMapClick = p_dives; }
};

}  // namespace game
