/*
 * Registers the enemy controller, whose few methods are defined in its header.
 */
#include "game/combat/agents/enemies/AIEnemyController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AIEnemyController)

}  // namespace game
