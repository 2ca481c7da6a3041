/*
 * Registers the two component bases, whose methods are inline in the header.
 */
#include "game/world/objects/WorldObjectMetaInfo.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldObjectMetaInfo)
REGISTER(WorldObjectComponent)

}  // namespace game
