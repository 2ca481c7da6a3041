/*
 * Registers the shooting weapon, whose behaviour is defined in its header.
 */
#include "game/combat/RangeWeaponController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(RangeWeaponController)

}  // namespace game
