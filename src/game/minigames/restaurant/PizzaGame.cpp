/*
 * Registers the pizza restaurant's classes; the little that they add to their bases is defined in
 * the header.
 */
#include "game/minigames/restaurant/PizzaGame.h"

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(PizzaGamePlayerController)
REGISTER(PizzaGamePlayerHandler)
REGISTER(PizzaGameViewControl)
REGISTER(PizzaGameCameraControl)
REGISTER(PizzaGameSyncGameAction)
REGISTER(PizzaGameSyncGameItem)
REGISTER(PizzaGameHandler)
REGISTER(PizzaGameController)

}  // namespace game::restaurant
