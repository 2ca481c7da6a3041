/*
 * Registers the hostile character, which adds nothing to its base class.
 */
#include "game/combat/AIEnemyController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AIEnemyController)

}  // namespace game
