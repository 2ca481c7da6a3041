#pragma once

#include "game/world/objects/actions/WorldObjectAction.h"

namespace game {

// A ladder. A tap takes the player who stands beside it to its upper end, and from there down again. Ladders on top of each other count as one.
class WorldActionLadder : public WorldObjectAction {
    EXPOSE(WorldActionLadder, WorldObjectAction)
public:
    void EventOnSelect(int p_selectAgain) override;

private:
    const WorldActionLadder& FindEnd(const Vector3& p_way) const;  // the last ladder on the way up or down
    float HeightOf(const Vector3& p_end) const;                    // of its upper or lower end
    Vector3 FindPlaceAt(float p_height, const Vector3& p_firstSide) const;
};

}  // namespace game
