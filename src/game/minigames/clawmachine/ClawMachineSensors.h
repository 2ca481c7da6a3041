#pragma once

#include "engine/object/SceneObject.h"
#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game::claw_machine {

// Marks an object as a prize.
class Item_ClawMachine : public Component {
    EXPOSE(Item_ClawMachine, Component, value)
public:
    int value = 1;
};

// A trigger above the chute, which notices the claw by its collider tagged "BLOCK".
class ClawMachineWallSensor : public Component {
    EXPOSE(ClawMachineWallSensor, Component)
public:
    bool isClawAbovePrizeCatcher = false;

    void OnTriggerBegin(Collider& p_other) override { Notice(p_other, true); }
    void OnTriggerStay(Collider& p_other) override { Notice(p_other, true); }
    void OnTriggerEnd(Collider& p_other) override { Notice(p_other, false); }

private:
    void Notice(const Collider& p_other, bool p_isInside);
};

// A trigger in the chute, which collects the prizes that fall into it.
class ClawMachinePrizeCatcher : public Component {
    EXPOSE(ClawMachinePrizeCatcher, Component, coinExplosion)
public:
    Callback<void()> OnSuccess, OnFail;

    Ref<ParticleSystem> coinExplosion;
    bool hasPrize = false;  // since the last check

    void CheckWin() { StartRoutine(Check()); }  // calls OnSuccess or OnFail two seconds later

    void OnTriggerBegin(Collider& p_other) override;

private:
    Routine Check();
};

}  // namespace game::claw_machine
