#pragma once

#include "game/character/PlayerBaseController.h"

namespace game {

class VoxelTerrainControl;
class WorldController;
struct WorldSubRoomInfo;

enum class SOCIAL_GAME { NONE, SNOWBALL, BASEBALL };

// The avatar of a player in a realm. A remote one is shown only while it is in the local player's sub room.
class WorldPlayerController : public PlayerBaseController {
    EXPOSE(WorldPlayerController, PlayerBaseController)
public:
    Ref<WorldController> worldController;
    SOCIAL_GAME socialGame = SOCIAL_GAME::NONE;
    Shared<WorldSubRoomInfo> currentSubRoom;
    Ref<VoxelTerrainControl> voxelTerrain;
    float timerCheckRemove = 0;  // the real time at which the avatar of a user who has left is removed
    bool isShooterMode = false;
    float health = 0;

    bool isInsideCockpit() const;
    bool isInLockPosition() const { return character && character->isLockPosition(); }
    bool isPlayingSocialGame() const { return socialGame != SOCIAL_GAME::NONE; }

    void SetUserData(const Shared<UserData>& p_user) override;
    void SetWorldController(WorldController& p_controller);
    void SetTerrain(const Ref<VoxelTerrainControl>& p_terrain) { voxelTerrain = p_terrain; }

    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);
    void ReloadSubRoom() { SwitchSubRoom(currentSubRoom); }

    // For remote avatars.
    void SnapToUser();  // to the last transform received, without interpolation
    void StopFollowingUser();

    void CallDestroy() override;
    void OnLateFrame() override;

private:
    void PreventFallUnderground();
    void SetInWater(CharacterLocomotion& p_locomotion, bool p_inWater);
};

// A pet that is steered like an avatar.
class WorldPetController : public PlayerBaseController {
    EXPOSE(WorldPetController, PlayerBaseController)
};

}  // namespace game
