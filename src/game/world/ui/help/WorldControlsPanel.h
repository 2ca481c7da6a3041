#pragma once

#include <vector>

#include "engine/ui/Sprite.h"
#include "game/ui/BasePanel.h"

namespace game {

// The pages that explain the controls: for keyboard and mouse, for touch, and for a gamepad.
class WorldControlsPanel : public BasePanel {
    EXPOSE(WorldControlsPanel, BasePanel, pages, pagesInSpace, bullets, activeBulletSprite, inactiveBulletSprite, OnClickNextPage,
           OnClickPreviousPage)
public:
    std::vector<Ref<SceneObject>> pages, pagesInSpace;
    std::vector<Ref<Sprite>> bullets;  // one for each page
    std::string activeBulletSprite = "Scroll Meter_On", inactiveBulletSprite = "Scroll Meter_Normal";
    int currentPage = 0;

    void Init() override;  // turns to the page for the mouse or for fingers
    void SetPage(int p_index);
    void OnClickNextPage() { TurnPage(1); }
    void OnClickPreviousPage() { TurnPage(-1); }

private:
    void TurnPage(int p_step);
};

}  // namespace game
