#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Keeps its object on the surface while the terrain below it is dug away or raised. It is for what
// players must never lose, such as the portal of their own realm.
class VoxelTerrainGroundFollower : public Component {
    EXPOSE(VoxelTerrainGroundFollower, Component, lowest)
public:
    float lowest = 0;  // metres; it sinks no further

    void OnFrame() override;
};

}  // namespace game
