#pragma once

#include "engine/maths/Curve.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace engine {
class Sound;
}

namespace game {

// The parts that give a machine its power, and two that only mark it.

// The control box, without which a machine does not move.
class WorldComponentController : public WorldObjectComponent {
    EXPOSE(WorldComponentController, WorldObjectComponent)
};

class WorldComponentCockpitGlass : public WorldObjectComponent {
    EXPOSE(WorldComponentCockpitGlass, WorldObjectComponent)
};

// Passes power from the batteries to the parts that need it.
class WorldComponentEngine : public WorldObjectComponent {
    EXPOSE(WorldComponentEngine, WorldObjectComponent, maxPowerInOut)
public:
    float maxPowerInOut = 3;

    void ActivateComponent(bool p_activate) override;

private:
    Ref<Sound> sfx;
};

// A battery. Driving does not drain it.
class WorldComponentPowerSource : public WorldObjectComponent {
    EXPOSE(WorldComponentPowerSource, WorldObjectComponent, isUseStatusTexture, statusTextures, maxPower, maxPowerInput, maxPowerOutput)
public:
    bool isUseStatusTexture = false;
    std::vector<Shared<Texture>> statusTextures;  // the fullest first
    float maxPower = 180;
    float maxPowerInput = 3;  // per second
    float maxPowerOutput = 1;
    float power = 0;
    Curve powerUsingCurve, powerOutputCurve;  // functions of the remaining part of the power

    WorldComponentPowerSource();
    void Init(Ref<WorldObject> p_mainObject) override;
    virtual void SetMaxPower() { SetPower(maxPower); }
    virtual void ReduceUsingPowerByTime(float p_seconds) { AddPower(-powerUsingCurve.At(power / maxPower) * p_seconds * maxPowerOutput); }
    virtual void AddChargePowerByTime(float p_seconds) { AddPower(maxPowerInput * p_seconds); }
    virtual void AddPower(float p_change) { SetPower(power + p_change); }
    virtual void SetPower(float p_power);
    virtual float GetMaxPossibleOutput() const { return std::min(power, powerOutputCurve.At(power / maxPower) * maxPowerOutput); }

    int GetStatusIndex() const;  // index of the texture that shows the remaining power

private:
    void ShowStatus();
};

class WorldComponentPowerCharge : public WorldObjectComponent {
    EXPOSE(WorldComponentPowerCharge, WorldObjectComponent, maxPowerOutput)
public:
    float maxPowerOutput = 0;
};

}  // namespace game
