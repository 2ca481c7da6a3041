#pragma once

#include "engine/ui/Controls.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The oxygen gauge. Its container is shown while the player is in the water and short of air.
class WorldHUDOxygenPanel : public WorldBasePanel {
    EXPOSE(WorldHUDOxygenPanel, WorldBasePanel, progress, progressSprite, defaultColor, dangerColor)
public:
    Ref<ProgressBar> progress;
    Ref<Sprite> progressSprite;
    Color defaultColor, dangerColor;
    bool isInWater = false;

    void AddEvents() override;
    void Show() override;
    void SetOxygenProgress(float p_oxygen);

    void OnLateFrame() override;

private:
    void EventSwim(bool p_inWater);
};

}  // namespace game
