#pragma once

#include "game/world/objects/actions/WorldObjectAction.h"

namespace game {

class WorldPlayerController;

// The base of what a diving area has for the local player to swim into. Other players pass without effect.
class WorldActionAvatarTrigger : public WorldObjectAction {
    EXPOSE(WorldActionAvatarTrigger, WorldObjectAction)
public:
    void EventOnTriggerEnter(Collider& p_other) override;
    void EventOnTriggerExit(Collider& p_other) override;

protected:
    virtual void OnAvatarEnter(WorldPlayerController&) {}
    virtual void OnAvatarExit(WorldPlayerController&) {}
};

// Puts the player somewhere else: back on land.
class WorldActionEmergeTeleporter : public WorldActionAvatarTrigger {
    EXPOSE(WorldActionEmergeTeleporter, WorldActionAvatarTrigger, targetPosition)
public:
    Ref<SceneObject> targetPosition;

protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
};

// The same for the way in: the player arrives upright, and faces the middle of the world.
class WorldActionDiveTeleporter : public WorldActionEmergeTeleporter {
    EXPOSE(WorldActionDiveTeleporter, WorldActionEmergeTeleporter)
protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
};

// Whoever stands on it takes the pose of a diver.
class WorldActionDivePlatform : public WorldActionAvatarTrigger {
    EXPOSE(WorldActionDivePlatform, WorldActionAvatarTrigger)
protected:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
    void OnAvatarExit(WorldPlayerController& p_player) override;
};

// A ring that refills the oxygen of whoever swims through.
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
