/*
 * Registers the forwarding object, whose methods are inline in its header.
 */
#include "game/world/objects/WorldObjectLinker.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldObjectLinker)

}  // namespace game
