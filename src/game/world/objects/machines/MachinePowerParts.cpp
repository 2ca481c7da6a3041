#include "game/world/objects/machines/MachinePowerParts.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentCockpit)
REGISTER(WorldComponentCockpitGlass)
REGISTER(WorldComponentController)
REGISTER(WorldComponentEngine)
REGISTER(WorldComponentPowerSource)
REGISTER(WorldComponentPowerCharge)

}  // namespace game
