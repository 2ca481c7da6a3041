/*
 * Registers the WorldPlayerController type with the engine and defines nothing else.
 */
#include "game/world/WorldPlayerController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldPlayerController)

}  // namespace game
