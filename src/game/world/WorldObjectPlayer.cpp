/*
 * Registers the WorldObjectPlayer type with the engine and defines nothing else.
 */
#include "game/world/WorldObjectPlayer.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldObjectPlayer)

}  // namespace game
