/*
 * Registers the motor and input classes of the realm dive.
 */
#include "game/character/dive/WorldDiveMotor.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldDiveCharacterLocomotion)
REGISTER(WorldDiveCharacterInput)

}  // namespace game
