#pragma once

#include "engine/object/SceneObject.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace game {

// A part of a machine that needs power.
class WorldComponentPowerConsumer : public WorldObjectComponent {
    EXPOSE(WorldComponentPowerConsumer, WorldObjectComponent, maxPowerConsume)
public:
    float maxPowerConsume = 0;  // the power that the part asks for
    float powerRelease = 1;     // the part of its force that the machine's power allows
};

}  // namespace game
