#pragma once

#include "game/world/shooter/ShooterPlayerController.h"

namespace game {

class BaseballController;
class VoxelTerrainControl;
class WorldController;
struct WorldSubRoomInfo;

enum class SOCIAL_GAME { NONE, SNOWBALL, BASEBALL };

// The avatar of a player in a realm. A remote one is shown only while it is in the local player's sub room.
class WorldPlayerController : public ShooterPlayerController {
    EXPOSE(WorldPlayerController, ShooterPlayerController, health, isShooterMode)
public:
    Ref<WorldController> worldController;
    SOCIAL_GAME socialGame = SOCIAL_GAME::NONE;
    bool hasBall = false;                        // a baseball or a snowball, in the hand
    Ref<BaseballController> baseballController;  // the ball that this player plays catch with
    Shared<WorldSubRoomInfo> currentSubRoom;
    Ref<VoxelTerrainControl> voxelTerrain;
    double timerCheckRemove = 0;  // the real time at which the avatar of a user who has left is removed
    bool isShooterMode = false;
    Shared<WeaponVO> shooterWeapon;  // the record of the weapon in hand
    float raycastDistance = 200;
    LayerMask raycastLayer;  // what its projectiles hit
    float health = 0;

    bool isInsideCockpit() const;
    bool isInLockPosition() const { return character && character->isLockPosition(); }
    bool isPlayingSocialGame() const { return socialGame != SOCIAL_GAME::NONE; }

    void SetUserData(const Shared<UserData>& p_user) override;
    void SetWorldController(WorldController& p_controller);
    void SetTerrain(const Ref<VoxelTerrainControl>& p_terrain) { voxelTerrain = p_terrain; }

    void TurnTowards(const Vector3& p_point) const;  // whoever sits keeps the direction of the seat
    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);
    void ReloadSubRoom() { SwitchSubRoom(currentSubRoom); }

    // For remote avatars.
    void SnapToUser();  // moves to the last received transform, without interpolation
    void StopFollowingUser();
    void ShowParachute(bool p_show);  // over somebody who glides into the realm

    // ---- Shooter mode
    void EnableShooterMode();  // with the weapon of the first slot
    void DisableShooterMode();
    void SetShooterWeapon(const Shared<WeaponVO>& p_weapon, const Shared<WeaponSlotVO>& p_slot, LayerMask p_layers);
    void PutShooterWeaponAway();
    void SetShooterRaycastLayerMask(LayerMask p_layers, float p_distance);
    void SetShooterWeaponInventory(const Shared<WeaponVO>& p_primary, const Shared<WeaponVO>& p_secondary, const Shared<WeaponVO>& p_projectile);
    void SetHealth(float p_amount);  // the only one of the three that keeps it between 0 and the maximum
    void IncreaseHealth(float p_amount);
    void DecreaseHealth(float p_amount);

    void UpdateCharacter(const Shared<AvatarData>& p_avatar) override;
    void OnUpdatedCharacter(CharacterBaseController& p_character) override;
    void CallDestroy() override;
    void OnLateFrame() override;

private:
    void SetShooterAimTarget();
    void SetShooterAimConstraint() { AddAimConstraint(); }
    void ShooterChecker();
    void StoreHealth(float p_health);
    void PreventFallUnderground();
    void SetInWater(CharacterLocomotion& p_locomotion, bool p_inWater);

    Ref<SceneObject> parachute;
};

// A pet that is steered like an avatar.
class WorldPetController : public PlayerBaseController {
    EXPOSE(WorldPetController, PlayerBaseController)
};

}  // namespace game
