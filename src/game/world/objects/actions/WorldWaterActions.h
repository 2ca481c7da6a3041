#pragma once

#include "game/world/objects/actions/WorldObjectAction.h"

namespace game {

class WorldPlayerController;

// The base of triggers that only the local player sets off. Other players pass without effect.
class WorldActionAvatarTrigger : public WorldObjectAction {
    EXPOSE(WorldActionAvatarTrigger, WorldObjectAction)
public:
    void EventOnTriggerEnter(Collider& p_other) override;
    void EventOnTriggerExit(Collider& p_other) override;

protected:
    virtual void OnAvatarEnter(WorldPlayerController&) {}
    virtual void OnAvatarExit(WorldPlayerController&) {}
};

// Teleports a diver back onto land.
class WorldActionEmergeTeleporter : public WorldActionAvatarTrigger {
    EXPOSE(WorldActionEmergeTeleporter, WorldActionAvatarTrigger, targetPosition)
public:
    Ref<SceneObject> targetPosition;

protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
};

// Teleports the player into the diving area. They arrive upright, and face the middle of the world.
class WorldActionDiveTeleporter : public WorldActionEmergeTeleporter {
    EXPOSE(WorldActionDiveTeleporter, WorldActionEmergeTeleporter)
protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
};

// The end of a diving board, from which every player falls into the water head first.
class WorldActionDivePlatform : public WorldObjectAction {
    EXPOSE(WorldActionDivePlatform, WorldObjectAction)
public:
    void EventOnTriggerEnter(Collider& p_other) override;
    void EventOnTriggerExit(Collider& p_other) override;
};

// A ring that refills the oxygen of a player who swims through it.
class WorldActionEnterWaterRing : public WorldActionAvatarTrigger {
    EXPOSE(WorldActionEnterWaterRing, WorldActionAvatarTrigger, value)
public:
    float value = 0;

protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
};

// The bobbing bolt that the dive training sends the player to.
class WorldActionTankBoltAcquired : public WorldActionAvatarTrigger {
    EXPOSE(WorldActionTankBoltAcquired, WorldActionAvatarTrigger, bolt)
public:
    Ref<SceneObject> bolt;

    void OnFrame() override;

protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
};

}  // namespace game
