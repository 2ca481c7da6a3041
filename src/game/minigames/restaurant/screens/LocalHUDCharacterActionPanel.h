#pragma once

#include "game/world/ui/menus/WorldHUDCharacterActionPanel.h"

namespace game::restaurant {

// The gestures in a restaurant. A seated player can only wave for a waiter.
class LocalHUDCharacterActionPanel : public WorldHUDCharacterActionPanel {
    EXPOSE(LocalHUDCharacterActionPanel, WorldHUDCharacterActionPanel)
protected:
    void PlayExpression(Expression p_expression) override;
};

}  // namespace game::restaurant
