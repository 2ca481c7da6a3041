/*
 * Registers the companion drone components, which inherit their behaviour from their base classes.
 */
#include "game/combat/agents/robots/AIDroneController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AIDroneController)
REGISTER(AIAttackDrone)

}  // namespace game
