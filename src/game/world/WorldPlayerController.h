#pragma once

#include "game/character/PlayerBaseController.h"

namespace game {

// A player in a realm.
class WorldPlayerController : public PlayerBaseController {
    EXPOSE(WorldPlayerController, PlayerBaseController)
public:
    bool isShooterMode = false;
};

}  // namespace game
