/*
 * Registers the classes declared in SushiGame.h, one line for each; a subclass added there needs
 * its line here.
 */
#include "game/minigames/restaurant/SushiGame.h"

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(SushiGamePlayerController)
REGISTER(SushiGamePlayerHandler)
REGISTER(SushiGameViewControl)
REGISTER(SushiGameCameraControl)
REGISTER(SushiGameSyncGameAction)
REGISTER(SushiGameSyncGameItem)
REGISTER(SushiGameHandler)
REGISTER(SushiGameController)

}  // namespace game::restaurant
