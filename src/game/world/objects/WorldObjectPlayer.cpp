#include "game/world/objects/WorldObjectPlayer.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldObjectPlayer)

}  // namespace game
