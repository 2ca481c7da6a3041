#pragma once

#include "game/core/EventManager.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

class CharacterLocomotion;
class WorldPlayerController;

// The dive training: into the water, down to the golden bolt, and up again in the same dive. Whoever runs out of air is put back on land.
// It stands beside the WorldRoomInfo of its room.
class WaterHoopsController : public Component {
    EXPOSE(WaterHoopsController, Component, trackDiveStep, isInWater)
public:
    enum DiveStep : int { DIVE_STEP_GROUND, DIVE_STEP_IN_WATER, DIVE_STEP_REACH_TARGET, DIVE_STEP_GO_UP };

    Ref<WorldRoomInfo> worldRoomInfo;
    Ref<WorldPlayerController> worldPlayerController;
    Ref<CharacterLocomotion> locomotion;
    int trackDiveStep = DIVE_STEP_GROUND;
    bool isInWater = false;

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void Init();
    void EventOnWater(CharacterLocomotion& p_locomotion, bool p_inWater);
    void EventAcquireBolt();
    void RescueFromWater();

    EventListeners listeners;
    bool isInited = false;
};

}  // namespace game
