/*
 * Sends a gesture the inherited way while the player stands; when seated, a wave calls OnOrderHand
 * and closes the menu, and other gestures are dropped without closing it.
 */
#include "game/minigames/restaurant/screens/LocalHUDCharacterActionPanel.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"

namespace game::restaurant {

REGISTER(LocalHUDCharacterActionPanel)

void LocalHUDCharacterActionPanel::PlayExpression(Expression p_expression) {
    RestaurantGameController& game = *object().GetInParents<LocalMainbHUD>()->gameController;
    if (!game.CheckIfSitting()) return Parent::PlayExpression(p_expression);
    if (p_expression != Expression::WAVE) return;
    game.OnOrderHand();
    ShowMenu(false);
}

}  // namespace game::restaurant
