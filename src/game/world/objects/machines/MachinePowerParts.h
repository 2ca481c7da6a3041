#pragma once

#include <algorithm>

#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace game {

// The parts of a machine that do not move it.

class WorldComponentCockpit : public WorldObjectComponent {
    EXPOSE(WorldComponentCockpit, WorldObjectComponent)
};

class WorldComponentCockpitGlass : public WorldObjectComponent {
    EXPOSE(WorldComponentCockpitGlass, WorldObjectComponent)
};

class WorldComponentController : public WorldObjectComponent {
    EXPOSE(WorldComponentController, WorldObjectComponent)
};

class WorldComponentEngine : public WorldObjectComponent {
    EXPOSE(WorldComponentEngine, WorldObjectComponent, maxPowerInOut)
public:
    float maxPowerInOut = 3;
};

class WorldComponentPowerSource : public WorldObjectComponent {
    EXPOSE(WorldComponentPowerSource, WorldObjectComponent, power, maxPower, maxPowerInput, maxPowerOutput)
public:
    float power = 180, maxPower = 180, maxPowerInput = 3, maxPowerOutput = 1;

    float GetMaxPossibleOutput() const { return std::min(power, maxPowerOutput); }
    void AddChargePowerByTime(float p_seconds) { power = std::min(power + maxPowerInput * p_seconds, maxPower); }
};

class WorldComponentPowerCharge : public WorldObjectComponent {
    EXPOSE(WorldComponentPowerCharge, WorldObjectComponent, maxPowerOutput)
public:
    float maxPowerOutput = 0;
};

}  // namespace game
