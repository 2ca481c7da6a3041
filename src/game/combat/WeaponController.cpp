/*
 * Registers the base component from which kinds of weapon derive.
 */
#include "game/combat/WeaponController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WeaponController)

}  // namespace game
