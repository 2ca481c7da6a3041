/*
 * Registers the two stage controllers, whose behaviour is in the header.
 */
#include "game/character/StagePlayers.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(BandGamePlayerBaseController)
REGISTER(DJGamePlayerBaseController)

}  // namespace game
