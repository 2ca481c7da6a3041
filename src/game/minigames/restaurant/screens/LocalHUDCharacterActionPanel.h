#pragma once

#include "game/world/ui/menus/WorldHUDCharacterActionPanel.h"

namespace game::restaurant {

// The gestures in a restaurant. Whoever sits waves for a waiter, and has no room for the others.
class LocalHUDCharacterActionPanel : public WorldHUDCharacterActionPanel {
    EXPOSE(LocalHUDCharacterActionPanel, WorldHUDCharacterActionPanel)
protected:
    void PlayExpression(Expression p_expression, const char* p_sound) override;
};

}  // namespace game::restaurant
