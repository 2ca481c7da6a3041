#pragma once

#include "game/character/PlayerBaseController.h"

namespace game {

// Somebody who is no player, and hostile.
class AIEnemyController : public PlayerBaseController {
    EXPOSE(AIEnemyController, PlayerBaseController)
};

}  // namespace game
