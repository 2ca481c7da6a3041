#pragma once

#include <string>

#include "game/minigames/framework/MinigameVO.h"
#include "game/world/objects/actions/WorldWaterActions.h"

namespace game {

// The parts of an obstacle course, which are blocks that anybody can build with. WorldHandlerSocial runs the race.

// The start of a course. A player who walks in is asked to join.
class SocialGameActionTriggerJoin : public WorldActionAvatarTrigger {
    EXPOSE(SocialGameActionTriggerJoin, WorldActionAvatarTrigger, socialGame)
public:
    Shared<SocialGameVO> socialGame;

private:
    void OnAvatarEnter(WorldPlayerController&) override;
};

// Where the racers wait for the start, within 5 m of the join trigger.
class SocialGameActionSpawnArea : public WorldObjectAction {
    EXPOSE(SocialGameActionSpawnArea, WorldObjectAction, spawnArea, lockObject)
public:
    Ref<Collider> spawnArea;      // optional
    Ref<SceneObject> lockObject;  // optional: a barrier until the start

    bool IsOnPad(const Vector3& p_position) const;  // or in the air above it
    virtual Vector3 GetRandomSpawnPosition() const;
    virtual void Lock(bool p_lock);
};

// The finish of a course.
class SocialGameActionTriggerComplete : public WorldActionAvatarTrigger {
    EXPOSE(SocialGameActionTriggerComplete, WorldActionAvatarTrigger, gameCode)
public:
    std::string gameCode;

private:
    void OnAvatarEnter(WorldPlayerController&) override;
};

}  // namespace game
