#include "game/world/objects/machines/WorldVehicleController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldVehicleController)

}  // namespace game
