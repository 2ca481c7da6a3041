/*
 * Registers the WorldVehicleController type with the engine and defines nothing else.
 */
#include "game/world/WorldVehicleController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldVehicleController)

}  // namespace game
