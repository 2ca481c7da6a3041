#pragma once

#include "game/world/objects/WorldObject.h"

namespace game {

// Stands for a player among the objects of a realm: its id is his login name.
class WorldObjectPlayer : public WorldObject {
    EXPOSE(WorldObjectPlayer, WorldObject)
};

}  // namespace game
