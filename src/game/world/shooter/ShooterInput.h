#pragma once

#include "engine/physics/Physics.h"
#include "game/character/CharacterBaseInput.h"

namespace game {

class PlayerBaseController;
class RangeWeaponController;
class WeaponInventory;
class ShooterPlayerController;

// The input of an armed avatar. Besides walking it aims at the middle of the view, shoots, reloads and changes weapons: by buttons on
// the screen, by keys, and by itself at enemies under the crosshair.
class ShooterInput : public CharacterBaseInput {
    EXPOSE(ShooterInput, CharacterBaseInput, aimDuration, raycastRange, raycastMask)
public:
    Callback<void(bool)> OnActionAim;     // called when aiming begins or ends
    Callback<void(bool)> OnActionCrouch;  // called in every frame

    bool inputAim = false, inputShoot = false, inputReload = false, inputCrouch = false;  // in this frame
    bool isAiming = false;
    int weaponIndex = 0;       // primary, secondary, projectile
    float aimDuration = 0.2f;  // seconds to raise or lower the weapon
    float aimTime = 0;         // how far it is raised, 0 to 1

    Ref<ShooterPlayerController> playerController;
    Ref<RangeWeaponController> weapon;
    Ref<WeaponInventory> weaponInventory;

    float raycastRange = 200;
    LayerMask raycastMask;
    Ray ray;
    Hit hitInfo;  // what is aimed at; its point is the end of the ray when that meets nothing

    void Init() override;

    void SetPlayerController(const Ref<ShooterPlayerController>& p_player);
    void SetWeapon(const Ref<RangeWeaponController>& p_weapon) { weapon = p_weapon; }
    void SetWeaponInventory(const Ref<WeaponInventory>& p_inventory) { weaponInventory = p_inventory; }
    void SetRaycast(LayerMask p_mask, float p_distance);  // a distance of 0 leaves it as it is
    LayerMask GetRaycast() const { return raycastMask; }

    void SetAim(bool p_aim) { isAimSet = p_aim; }
    void SetShoot(bool p_shoot);
    void SetReload(bool p_reload) { isReloadSet = p_reload; }
    void SetCrouch(bool p_crouch) { inputCrouch = p_crouch; }
    void ReleaseAll();
    void ChangeWeaponToPrimary() { ChangeWeapon(0); }
    void ChangeWeaponToSecondary() { ChangeWeapon(1); }
    void ChangeWeaponToProjectile() { ChangeWeapon(2); }

    // ---- On-screen buttons other than fire. They do nothing while control is off.
    void ToggleSecondaryWeapon();  // switches between the secondary and the primary weapon
    void ToggleProjectile();       // switches between the projectile and the secondary weapon
    void ToggleAim();
    void ToggleCrouch();
    void Reload();
    void Jump();

    // These run in this order, in the late-frame step of a player in shooter mode.
    void ProcessAim();
    void ProcessReload();
    void ProcessShoot();

    void OnFrame() override;

protected:
    virtual bool isArmed() const { return true; }                       // whether the weapon keys have an effect
    virtual bool IsTarget(const PlayerBaseController& p_player) const;  // the weapon fires at a target as soon as it is under the crosshair

private:
    void ReleaseWeapon();
    void UpdateAiming();
    bool IsFriend(const Hit& p_hit) const;
    Hit FindUnderCrosshair() const;
    Hit FindBehindFriends() const;
    void ShootByItself(const Hit& p_hit);
    void UpdateCrouching();
    void UpdateWeapon();
    void UpdateChangeWeapon();
    void ChangeWeapon(int p_index);

    bool isAimSet = false, isShootSet = false, isReloadSet = false;  // set by the on-screen buttons
    bool isAutoShooting = false;
    bool isButtonShotDue = false, isKeyShotDue = false;  // the trigger was pulled, and the weapon is not raised yet
    bool previousAimStatus = false;
};

}  // namespace game
