#pragma once

#include <string>

#include "engine/render/ParticleSystem.h"
#include "game/character/PlayerBaseController.h"

namespace game::battle {

class IntroBattleGameController;

// Takes the local player out of a battle and into a realm. It works once.
class BattleTeleporter : public Component {
    EXPOSE(BattleTeleporter, Component, roomID)
public:
    std::string roomID;
    bool hasEntered = false;
    Ref<PlayerBaseController> mainPlayer;

    void OnTriggerBegin(Collider& p_other) override;

protected:
    virtual void OnEntered() { TriggerAction(); }
    virtual void TriggerAction();
};

// Takes the player to the arctic realm at once.
class ArcticBattleTeleporter : public BattleTeleporter {
    EXPOSE(ArcticBattleTeleporter, BattleTeleporter)
public:
    ArcticBattleTeleporter() { roomID = "WorldArctic"; }

protected:
    void TriggerAction() override;
};

// Takes the player to town, after the guide's farewell. This ends the intro.
class IntroBattleTeleporter : public BattleTeleporter {
    EXPOSE(IntroBattleTeleporter, BattleTeleporter, stepVFX, warpVFX, gameController)
public:
    IntroBattleTeleporter() { roomID = "WorldCommunity"; }

    Ref<ParticleSystem> stepVFX, warpVFX;
    Ref<IntroBattleGameController> gameController;

protected:
    void OnEntered() override { StartRoutine(_TriggerAction()); }
    void TriggerAction() override;

private:
    Routine _TriggerAction();
};

}  // namespace game::battle
