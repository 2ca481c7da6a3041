#pragma once

#include "game/world/shooter/ShooterInput.h"

namespace game {

// The input of the local player's avatar in a realm. Its weapon controls work only in shooter mode.
class WorldPlayerInput : public ShooterInput {
    EXPOSE(WorldPlayerInput, ShooterInput)
protected:
    bool isArmed() const override;
};

}  // namespace game
