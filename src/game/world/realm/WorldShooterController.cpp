/*
 * Registers the keeper of the chosen weapons; its methods are inline.
 */
#include "game/world/realm/WorldShooterController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldShooterController)

}  // namespace game
