/*
 * Registers the realm's input controller; its behaviour is inherited from InputController.
 */
#include "game/world/realm/WorldInputControl.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldInputControl)

}  // namespace game
