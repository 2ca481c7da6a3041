#pragma once

#include "engine/audio/Audio.h"
#include "game/character/PlayerBaseController.h"
#include "game/combat/weapons/RangeWeaponController.h"

namespace engine {
class AimConstraint;
}

namespace game {

class ShooterInput;
class WeaponInventory;

// What the realm's avatar and the stand-alone shooter avatar share: a ranged weapon with its shot channel, an upper body that aims
// where the camera looks, and reports of what its projectiles hit. Whoever owns the scene judges those hits.
class ShooterPlayerController : public PlayerBaseController {
    EXPOSE(ShooterPlayerController, PlayerBaseController, turnSpeed, weaponInventory, aimTarget)
public:
    using Notice = Callback<void(ShooterPlayerController&)>;

    Notice OnActionShoot, OnActionReload, OnActionDeath;
    Callback<void(ShooterPlayerController&, bool)> OnActionAim, OnActionCrouch;
    // The target is null when scenery was hit.
    Callback<void(PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_target, BulletController&, float p_damage)> OnActionHitTarget;

    // Raised by the owner of the scene.
    Notice OnActionDefend, OnActionTakeDamage;
    Callback<void(ShooterPlayerController&, const std::string&)> OnActionChangeWeapon;

    float turnSpeed = 15;                  // towards the camera's heading: blend factor per second
    Ref<WeaponInventory> weaponInventory;  // by default the one on its object
    Ref<RangeWeaponController> weapon;
    Ref<SceneObject> aimTarget;     // ahead of the local player's camera
    Ref<SceneObject> weaponTarget;  // what the upper body points at; it follows the aim target
    Ref<AimConstraint> aimConstraint;

    Ref<ShooterInput> shooterInput() const;  // only the local player has one

    void OnAim(bool p_isAiming);
    void ShowAim(bool p_isAiming);  // as their own client has reported
    void OnCrouch(bool p_isCrouching);
    void OnAimShoot();
    void OnReload();
    virtual bool IsSpared(const Ref<PlayerBaseController>& p_target) const;  // whether this avatar's direct shots pass through the target

    void OnCreate() override;

protected:
    virtual bool isOutOfPlay() const { return false; }  // such an avatar shows no animations and plays no sounds
    virtual void ShowHit(PlayerBaseController& p_target);
    virtual void PlaySound(std::string_view p_id, const SoundStart& p_place) const { Audio::Play(p_id, p_place); }  // of a hit or death
    virtual void ReportAreaHit(const Ref<PlayerBaseController>& p_target, BulletController& p_bullet, float p_damage);

    void ListenTo(ShooterInput& p_input);
    void TakeWeapon(const Shared<WeaponVO>& p_weapon, const Shared<WeaponSlotVO>& p_slot, LayerMask p_hitMask);
    void AddAimConstraint();
    void UpdateAim(const Ref<Camera>& p_camera);  // called in the late-frame step

private:
    SceneObject& GetWeaponTarget();
    void TurnTowards(const Camera& p_camera);
    void AnimateShoot();
    Routine StopAimingAnimation();

    void OnShoot(RangeWeaponController&, WeaponSlotProcess&, ShootPhase p_phase);
    BulletHitResponse OnHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider, const Collision*);
    BulletHitResponse OnAreaHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider, float p_distance);

    bool isAimReported = false;  // of a remote player: they are aiming
};

}  // namespace game
