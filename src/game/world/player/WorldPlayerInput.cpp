/*
 * Reads the shooter flag of the avatar that is steered; any other kind of player counts as
 * unarmed.
 */
#include "game/world/player/WorldPlayerInput.h"

#include "engine/object/Register.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(WorldPlayerInput)

bool WorldPlayerInput::isArmed() const {
    const auto player = playerController.As<WorldPlayerController>();
    return player && player->isShooterMode;
}

}  // namespace game
