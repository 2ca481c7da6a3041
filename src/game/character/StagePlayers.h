#pragma once

#include "game/character/PlayerBaseController.h"

namespace game {

// Players on a stage: they neither walk nor send where they are, and nobody sees the login name of another one.

// A member of a band.
class BandGamePlayerBaseController : public PlayerBaseController {
    EXPOSE(BandGamePlayerBaseController, PlayerBaseController)
public:
    void ReloadName() override { PlayerDataController::ReloadName(); }
    void SetName(const std::string& p_name) override { PlayerDataController::SetName(p_name); }
};

// A DJ, without an avatar.
class DJGamePlayerBaseController : public PlayerDataController {
    EXPOSE(DJGamePlayerBaseController, PlayerDataController)
};

}  // namespace game
