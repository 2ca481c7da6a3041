/*
 * Declares a bar that owns its listeners and drops them when it is destroyed, so no event reaches
 * a dead component.
 */
#pragma once

#include "engine/ui/Controls.h"
#include "game/core/EventManager.h"

namespace game {

// The local player's health bar.
class WorldPlayerHealthUI : public Component {
    EXPOSE(WorldPlayerHealthUI, Component, healthProgress)
public:
    Ref<ProgressBar> healthProgress;
    // Divides each health value; a health event does not refresh it.
    float maxHealthValue = 100;

    void LoadMainPlayer();  // a full bar
    void SetHealthProgress(float p_health);
    void AddHealthEvent();
    void RemoveEvents() { listeners.Clear(); }

    void OnDestroy() override { RemoveEvents(); }

private:
    EventListeners listeners;
};

}  // namespace game
