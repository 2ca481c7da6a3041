#pragma once

#include "engine/ui/Controls.h"
#include "game/character/CharacterUIShooterHandler.h"
#include "game/character/input/InputComponentVirtualJoystick.h"
#include "game/character/machine/MachineBaseInput.h"
#include "game/character/machine/MachineLocomotion.h"
#include "game/character/machine/MachinePlayerBaseController.h"
#include "game/combat/Fighter.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/minigames/battle/screens/BattleMenuPanels.h"

namespace game::battle {

class BattleTankBlockController;

// Drives the local player's tank. The left stick turns the hull to where it points, and keys steer; the right stick aims. A mouse that is held on the
// field pulls the right stick towards the pointer.
class BattleTankCharacterInput : public MachineBaseInput {
    EXPOSE(BattleTankCharacterInput, MachineBaseInput)
public:
    Ref<InputComponentVirtualJoystick> joystickMovement, joystickAiming;

    void Init() override;
    void SetJoystickComponents(const Ref<InputComponentVirtualJoystick>& p_move, const Ref<InputComponentVirtualJoystick>& p_aim);
    bool CheckAimJoystickDown() const;
    float GetAimJoystickMagnitude() const { return FindAim().length(); }  // 0 to 1
    Quaternion GetAimRotation() const { return Quaternion::Looking(FindAim()); }

    void UpdateKeyMovingTarget() override;
    void OnLateFrame() override;

private:
    Vector3 PullOf(const InputComponentVirtualJoystick& p_stick) const;  // as seen by the camera, and up to 1 long
    Vector3 FindAim() const;                                             // likewise, by stick or mouse
};

// The motor of a tank: its tracks, and the turret above them.
class BattleTankCharacterLocomotion : public MachineLocomotion {
    EXPOSE(BattleTankCharacterLocomotion, MachineLocomotion, tankHead)
public:
    Ref<SceneObject> tankHead;
    float turnInputValue = 0;  // -1 to 1

    void UpdateAimRotation(const Quaternion& p_rotation) { tankHead->SetRotation(p_rotation); }
    void StartMovement() override {}  // the tank stands until it is driven

    void OnLateFrame() override;

protected:
    void UpdateMovement() override;
    void UpdateRotation() override;
    bool CalculateStepOffset(const Vector3&, Vector3&) override { return false; }  // or tanks would climb each other, and out of the garden
};

// Shows the driver's name, too, only for a moment after a hit.
class BattleTankCharacterUIHandler : public CharacterUIShooterHandler {
    EXPOSE(BattleTankCharacterUIHandler, CharacterUIShooterHandler, ownRim)
public:
    Ref<SceneObject> ownRim;  // shown around the ring of the player's own tank

    void ShowHealth(bool p_show) override;
};

// A tank with its driver. Its shells pass through team mates, but their blasts hurt everybody nearby.
class BattleTankPlayerController : public MachinePlayerBaseController, public Fighter {
    EXPOSE(BattleTankPlayerController, MachinePlayerBaseController, maxHealth, currentHealth, isDead, currentScore, currentKillCount,
           currentDeathCount, hitScoreValue, minLaunchForce, maxLaunchForce, fireTransform, aimSlider, explosionTemplate, parts)
public:
    using Notice = Callback<void(BattleTankPlayerController&)>;

    Notice OnActionShoot, OnActionDeath;
    Callback<void(BattleTankPlayerController&, float p_force)> OnActionApplyShootForce;
    Callback<void(PlayerDataController& p_owner, Ref<PlayerDataController> p_target, BulletController&, float p_damage)> OnActionHitTarget;

    int hitScoreValue = 10;  // points for a player who hits the tank
    float minLaunchForce = 15, maxLaunchForce = 30;
    float currentLaunchForce = 0;    // the force of the next shells
    Ref<SceneObject> fireTransform;  // the muzzle
    Ref<ProgressBar> aimSlider;      // shows the force while the local player aims
    Ref<SceneObject> explosionTemplate;
    std::vector<ModelPartHolder> parts;
    Ref<RangeWeaponController> weapon;

    PlayerDataController& player() override { return *this; }
    Ref<BattleTankCharacterInput> tankInput() const { return input.As<BattleTankCharacterInput>(); }
    Ref<BattleTankCharacterLocomotion> tankLocomotion() const { return locomotion.As<BattleTankCharacterLocomotion>(); }

    void SetUserData(const Shared<UserData>& p_user) override;
    void SetWeapon(LayerMask p_hitLayers);
    void SetEquipItem(const Shared<AccessoriesVO>& p_part) { ModelPartHolder::Show(parts, p_part); }
    void Reset() override;
    void OnDeath() override;

    void OnLateFrame() override;

protected:
    void SetControl(bool p_isAllowed) override;

private:
    void UpdateAim(const BattleTankCharacterInput& p_input);
    void UpdateShot(const BattleTankCharacterInput& p_input);
    bool IsMate(const Fighter& p_other) const { return &p_other == this || (playerTeam != TEAM_TYPE::NONE && p_other.playerTeam == playerTeam); }
    bool IsSpared(const Collider& p_collider) const;

    void OnSpawnBullets(RangeWeaponController&, WeaponSlotProcess&, const BulletList& p_shells);
    BulletHitResponse OnHitTarget(Ref<RangeWeaponController>, BulletController& p_shell, const Vector3&, Collider& p_collider, const Collision*);
    BulletHitResponse OnAreaHitTarget(Ref<RangeWeaponController>, BulletController& p_shell, const Vector3&, Collider& p_collider, float p_distance);

    bool isCharged = false;  // whether the stick has been pulled, and no shell has been fired since
};

// The camera above the tanks that it follows, far enough away to show them all.
class BattleTankCameraControl : public Component {
    EXPOSE(BattleTankCameraControl, Component, gameCamera, dampTime, screenEdgeBuffer, minSize)
public:
    Ref<Camera> gameCamera;                      // orthographic, below the rig
    float dampTime = 0.2f;                       // seconds
    float screenEdgeBuffer = 4, minSize = 6.5f;  // metres
    std::vector<Ref<SceneObject>> targets;

    void SetStartPositionAndSize();  // moves there without damping

    void OnPhysicsStep() override;

private:
    Vector3 FindAveragePosition() const;
    float FindRequiredSize(const Vector3& p_position) const;

    float zoomSpeed = 0;
    Vector3 moveVelocity;
};

}  // namespace game::battle
