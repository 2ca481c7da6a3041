#pragma once

#include "game/character/PlayerBaseController.h"

namespace game {

class VoxelTerrainControl;
class WorldController;
struct WorldSubRoomInfo;

// A player in a realm. Others are seen only while they are in the same sub room as the one who plays here.
class WorldPlayerController : public PlayerBaseController {
    EXPOSE(WorldPlayerController, PlayerBaseController)
public:
    Ref<WorldController> worldController;
    Shared<WorldSubRoomInfo> currentSubRoom;
    Ref<VoxelTerrainControl> voxelTerrain;
    float timerCheckRemove = 0;  // in real time, when somebody who has left is taken away
    bool isShooterMode = false;

    void SetUserData(const Shared<UserData>& p_user) override;
    void SetWorldController(WorldController& p_controller);
    void SetTerrain(const Ref<VoxelTerrainControl>& p_terrain) { voxelTerrain = p_terrain; }

    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);
    void ReloadSubRoom() { SwitchSubRoom(currentSubRoom); }

    void CallDestroy() override;
    void OnLateFrame() override;

private:
    void PreventFallUnderground();
    void SetInWater(CharacterLocomotion& p_locomotion, bool p_inWater);
};

}  // namespace game
