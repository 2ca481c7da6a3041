#pragma once

#include "game/progression/events/GameEventVO.h"
#include "game/world/social/WorldRoomProcess.h"

namespace game {

class ForceShieldAnimator;

// The town: insects swarm about its shield during a timed event.
class WorldCommunityRoomProcess : public WorldRoomProcess {
    EXPOSE(WorldCommunityRoomProcess, WorldRoomProcess, forceShield, eventVO)
public:
    Ref<ForceShieldAnimator> forceShield;
    Shared<GameEventVO> eventVO;

    void OnWorldReady() override;
    void AddEvents() override;

private:
    void CheckEvent(const GameEventDAO& p_event);
    void StartBugInvasion();
    void StopBugInvasion();
};

}  // namespace game
