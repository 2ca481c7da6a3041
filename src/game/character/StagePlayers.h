#pragma once

#include "game/character/PlayerBaseController.h"

namespace game {

// Players on a stage. They neither walk nor send their position, and other players never see their login name.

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
