/*
 * Registers the two asset types that describe weapons.
 */
#include "game/combat/weapons/WeaponVO.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WeaponSlotVO)
REGISTER(WeaponVO)

}  // namespace game
