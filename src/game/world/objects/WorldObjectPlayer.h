#pragma once

#include "game/world/objects/WorldObject.h"

namespace game {

// The world object of an avatar or a ship; its id is the login name. A tap on somebody else shows their card, one on oneself eats the food in hand.
class WorldObjectPlayer : public WorldObject {
    EXPOSE(WorldObjectPlayer, WorldObject)
public:
    void EventOnPress() override;
    void EventOnSelect(int p_selectAgain) override;
};

}  // namespace game
