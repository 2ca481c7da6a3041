#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/Layers.h"
#include "game/combat/weapons/WeaponSlotSetting.h"

namespace game {

class BulletController;
class WeaponSlotVO;
struct AmmoInventorySlot;

using BulletList = std::vector<Ref<BulletController>>;

// Whether a weapon can fire now. It is BUSY during a shot and until its fire interval has passed.
enum class ShootReadiness { VETOED = -3, RELOADING, EMPTY, BUSY, READY };
// The phases of a shot. The projectiles are spawned at TRIGGERED.
enum class ShootPhase { STARTED, TRIGGERED, COMPLETED };

// Where a projectile leaves a weapon, in local space of the holder.
struct WeaponShootPoint {
    EXPOSE(WeaponShootPoint, void, holder, position, direction)
public:
    Ref<SceneObject> holder;
    Vector3 position;
    Vector3 direction = Vector3::FORWARD;
};

// The firing state of one weapon. It runs each shot through its phases, empties and reloads the magazine, and spawns the projectiles. A
// WeaponController owns and updates it.
struct WeaponSlotProcess : Record {
    EXPOSE(WeaponSlotProcess, Record, weaponId, setting, isAutoReloadAmmo, isAutoSpawnBullet, shootPoints, isUseHitMask, hitLayerMask)
public:
    using ShootCallback = Callback<void(WeaponSlotProcess&)>;

    Callback<bool(WeaponSlotProcess&)> EventCheckAllowShoot;
    Callback<void(WeaponSlotProcess&, ShootPhase)> EventShoot;
    Callback<void(WeaponSlotProcess&, bool p_isReloaded)> EventReload;  // false when a reload starts
    Callback<void(WeaponSlotProcess&, const BulletList&)> EventSpawnBullets;

    std::string owner;     // set on every projectile: a user name or an enemy's id
    std::string weaponId;  // sent with its shots
    Shared<WeaponSlotSetting> setting;
    bool isAutoReloadAmmo = true;
    bool isAutoSpawnBullet = true;  // off if projectiles are spawned from shot messages only

    Shared<AmmoInventorySlot> ammoSlot;  // without it, the reserve is unlimited
    int remainAmmo = 0;                  // in the magazine
    bool isShooting = false, isShootTriggered = false, isReloading = false;
    bool isWaitToReload = false;             // reloads when the current shot is complete
    double timerShoot = 0, timerReload = 0;  // the time of the last shot and the last reload

    std::vector<WeaponShootPoint> shootPoints;  // each uses a round and spawns a projectile
    bool isUseHitMask = false;
    LayerMask hitLayerMask;
    bool isHasTarget = false;  // false: projectiles leave in the direction of their shoot points
    Vector3 aimTarget;
    Ref<SceneObject> followTarget;
    bool isHasStartPosition = false;
    Vector3 startPosition;

    // ---- Configuration
    virtual void Init();
    void Init(const Shared<WeaponSlotVO>& p_slot);
    void Init(const Shared<WeaponSlotSetting>& p_setting);
    void SetConfig(const Shared<WeaponSlotVO>& p_slot);
    virtual void SetConfig(const Shared<WeaponSlotSetting>& p_setting);      // a setting without a projectile keeps the current projectile
    virtual void SetInventoryAmmo(const Shared<AmmoInventorySlot>& p_slot);  // null removes the slot
    virtual void SetHitLayerMask(LayerMask p_mask);
    virtual void CallDestroy();

    // ---- Shooting and reloading
    virtual ShootReadiness IsShootReady();
    virtual ShootReadiness CheckAndShoot(const ShootCallback& p_onShoot = nullptr);
    virtual void Shoot(const ShootCallback& p_onShoot = nullptr);  // fires even if it is not ready
    virtual void OnPhysicsStep();
    virtual void ShootTrigger();
    virtual void ShootComplete();
    virtual void CheckReload();
    virtual void CheckReloadComplete();
    virtual void ReloadComplete();

    // ---- Aiming and spawning
    virtual void SetStartPosition(const Vector3& p_point);
    virtual void ClearStartPosition() { isHasStartPosition = false; }
    virtual void SetAimTarget(const Vector3& p_point);
    virtual void SetAimTarget(SceneObject& p_followed);
    virtual void ClearTarget() { isHasTarget = false; }

    // Return zero if there is no such shoot point.
    Vector3 GetHolderPosition() const;
    Vector3 GetShootPosition(std::size_t p_index) const;
    Vector3 GetShootRotation(std::size_t p_index) const;  // Euler angles

    virtual std::optional<BulletList> SpawnBullets(bool p_shoot);  // none without a projectile template

private:
    int magazineAmmo() const { return setting ? setting->magazineAmmo : 0; }
    bool isMagazineEmpty() const { return magazineAmmo() > 0 && remainAmmo < 1; }
    Ref<SceneObject> HolderOf(std::size_t p_index) const { return p_index < shootPoints.size() ? shootPoints[p_index].holder : nullptr; }
    void TakeRounds();
    void Prepare(BulletController& p_bullet, std::size_t p_index) const;
};

}  // namespace game
