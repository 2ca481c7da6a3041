#pragma once

#include <vector>

#include "game/combat/weapons/BulletController.h"
#include "game/combat/weapons/WeaponController.h"

namespace game {

class SFSSyncActionShoot;
struct ShootActionDAO;

enum class RangeWeaponType { NONE, PISTOL, RIFLE, SHOTGUN, SNIPER, RPG, HAND_THROW = 10 };

// The weapon of all shooters, players and enemies. With a shot channel, each shot is sent as a message, from which all clients, including the
// shooter's own, spawn the same projectiles. The owner of the weapon decides what a hit means.
class RangeWeaponController : public WeaponController {
    EXPOSE(RangeWeaponController, WeaponController, weaponType, muzzleFlashEffect, isSyncQuickShoot, isAutoShoot)
public:
    Callback<bool(RangeWeaponController&, WeaponSlotProcess&)> EventCheckAllowShoot;
    Callback<void()> EventAnimShoot, EventAnimReload;
    Callback<void(RangeWeaponController&, WeaponSlotProcess&, ShootPhase)> EventShoot;  // only with a shot channel
    Callback<void(RangeWeaponController&, WeaponSlotProcess&, bool p_isReloaded)> EventReload;
    Callback<void(RangeWeaponController&, WeaponSlotProcess&, const BulletList&)> EventSpawnBullets;
    Callback<bool(RangeWeaponController&, const ShootActionDAO&)> EventReceivedSyncShoot;  // returning false ignores the shot
    Callback<bool(const Collider&)> EventCheckPass;                                        // whether projectiles pass through it, as through friends

    // Projectiles keep the callbacks that were set when they were spawned, so that they still hit after the weapon has been put away.
    BulletController::HitQuestion EventBulletHit;
    BulletController::AreaHitQuestion EventBulletAreaHit;
    BulletController::TriggerQuestion EventBulletTrigger;

    RangeWeaponType weaponType = RangeWeaponType::NONE;
    std::vector<Ref<ParticleSystem>> muzzleFlashEffect;
    Ref<SFSSyncActionShoot> syncShoot;
    bool isSyncQuickShoot = false;  // one short message per shot, not a detailed one per shoot point
    bool isAutoShoot = false;       // fires whenever it is ready

    void Init() override;
    virtual void SetSyncShoot(const Ref<SFSSyncActionShoot>& p_channel);
    int GetWeaponIdForAnim() const override { return static_cast<int>(weaponType); }
    void CallDestroy() override;

    virtual void StartAutoShoot();
    virtual void StopAutoShoot() { isAutoShoot = false; }
    virtual bool CheckReadyShoot() { return weaponProcess && process()->IsShootReady() == ShootReadiness::READY; }
    virtual bool CheckAndShoot() { return weaponProcess && process()->CheckAndShoot() == ShootReadiness::READY; }  // returns whether it fired
    virtual void Shoot();                                                                                          // fires even if it is not ready

    virtual void StartAnimShoot();
    virtual void StartAnimReload() { EventAnimReload(); }
    virtual void ShootVFX();
    virtual void StopShootVFX();

    void OnFrame() override;

protected:
    virtual void CheckAutoShoot();
    virtual void CheckReloadComplete();

    virtual bool OnCheckAllowShoot(WeaponSlotProcess& p_process) { return !EventCheckAllowShoot || EventCheckAllowShoot(*this, p_process); }
    virtual void OnShoot(WeaponSlotProcess& p_process, ShootPhase p_phase);
    virtual void OnWeaponReload(WeaponSlotProcess& p_process, bool p_isReloaded);
    virtual void OnSpawnBullets(WeaponSlotProcess& p_process, const BulletList& p_bullets);

    virtual BulletHitResponse OnBulletHit(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3& p_point, Collider& p_collider,
                                          const Collision* p_collision);
    virtual BulletHitResponse OnBulletAreaHit(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3& p_point, Collider& p_collider,
                                              float p_distance);
    virtual BulletHitResponse OnBulletTrigger(Ref<RangeWeaponController>, BulletController& p_bullet);

    virtual void SyncShoot(ShootPhase p_phase);
    virtual void OnReceivedShootData(ShootActionDAO& p_shot);

private:
    bool IsInTheWay(const Collider& p_collider, const Collider& p_carrier) const;
    void HitWhoeverIsInTheWay(BulletController& p_bullet, const Collider& p_carrier) const;
    bool HitWhoeverIsAround(BulletController& p_bullet, const Collider& p_carrier, const Ray& p_toMuzzle) const;
    void PassFriends(const BulletController& p_bullet) const;
    void SyncTrigger(WeaponSlotProcess& p_process);
    bool IsPlausible(const ShootActionDAO& p_shot) const;
    bool IsWithinFireRate();
    void Release(WeaponSlotProcess& p_process, const ShootActionDAO& p_shot);

    std::size_t receivedMessages = 0;  // since the weapon was taken up
};

}  // namespace game
