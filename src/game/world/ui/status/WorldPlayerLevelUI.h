#pragma once

#include "engine/ui/Controls.h"
#include "game/core/EventManager.h"

namespace game {

// A level on its badge, with the progress towards the next one (template "UI/HUD/LevelBadge"). Its widgets are optional.
class WorldPlayerLevelUI : public Component {
    EXPOSE(WorldPlayerLevelUI, Component, iconLevelBackground, lblLevel, levelProgress)
public:
    Ref<Sprite> iconLevelBackground;
    Ref<Label> lblLevel;
    Ref<ProgressBar> levelProgress;

    void SetLevel(int p_level);
    void SetLevelProgress(double p_progress);  // from 0 to 1
    void LoadMainPlayer();

    // Follows the local player from now on, until RemoveEvents.
    void AddLevelEvent();
    void AddExpEvent();
    void RemoveEvents();

    void OnDestroy() override { RemoveEvents(); }

private:
    void SetExp(int p_level, double p_exp);
    void EventUpdateExp(double p_exp, int p_level) { SetExp(p_level, p_exp); }

    EventListeners listeners;
    bool isAddedEvent = false, isAddedExpEvent = false;
};

}  // namespace game
