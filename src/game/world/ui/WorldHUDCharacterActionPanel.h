#pragma once

#include "game/avatar/ModelCharacterController.h"
#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// Gestures and dances, which all who are in the realm see.
class WorldHUDCharacterActionPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDCharacterActionPanel, WorldBaseMenuPanel, OnUIClickAction)
public:
    void OnUIClickAction(Expression p_expression);
};

}  // namespace game
