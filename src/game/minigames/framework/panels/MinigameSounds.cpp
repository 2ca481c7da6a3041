/*
 * Registers the set of menu sounds with the engine's object system.
 */
#include "game/minigames/framework/panels/MinigameSounds.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(MinigameSounds)

}  // namespace game
