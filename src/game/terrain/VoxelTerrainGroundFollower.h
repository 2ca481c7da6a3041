#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Keeps its object on the surface while players terraform the ground below it. It is for objects that must remain accessible, such as the portal of a
// player's own realm.
class VoxelTerrainGroundFollower : public Component {
    EXPOSE(VoxelTerrainGroundFollower, Component, lowest)
public:
    float lowest = 0;  // the lowest height, in metres

    void OnFrame() override;
};

}  // namespace game
