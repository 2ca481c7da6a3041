/*
 * Runs the shots and reloads of one weapon as timed states. CheckAndShoot asks IsShootReady and
 * calls Shoot, which takes the rounds and starts the shot. ShootTrigger and ShootComplete then
 * follow within the same call if their times are zero, or else from OnPhysicsStep. A reload goes
 * from CheckReload through CheckReloadComplete to ReloadComplete, so both OnPhysicsStep and
 * CheckReloadComplete have to be called repeatedly. With an ammunition slot, remainAmmo is a copy
 * of the slot's count, refreshed after each shot and reload.
 */
#include "game/combat/weapons/WeaponSlotProcess.h"

#include <algorithm>
#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/combat/weapons/BulletController.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(WeaponShootPoint)
REGISTER(WeaponSlotProcess)

// ---- Configuration

void WeaponSlotProcess::Init() {
    // Needs the setting, so the other overloads call SetConfig first. This assumes a full
    // magazine; SetInventoryAmmo has to come afterwards to replace the count with that of the
    // slot.
    remainAmmo = magazineAmmo();
    isReloading = isShooting = isShootTriggered = false;
}

void WeaponSlotProcess::Init(const Shared<WeaponSlotVO>& p_slot) {
    SetConfig(p_slot);
    Init();
}

void WeaponSlotProcess::Init(const Shared<WeaponSlotSetting>& p_setting) {
    SetConfig(p_setting);
    Init();
}

void WeaponSlotProcess::SetConfig(const Shared<WeaponSlotVO>& p_slot) {
    if (p_slot) SetConfig(p_slot->setting);
}

void WeaponSlotProcess::SetConfig(const Shared<WeaponSlotSetting>& p_setting) {
    if (!p_setting) return;
    // The new setting is shared as it is if it brings a projectile or there is none to keep.
    // Otherwise it is merged into a copy of the current one.
    if (p_setting->bullet || !setting || !setting->bullet) {
        setting = p_setting;
    } else {
        setting = std::make_shared<WeaponSlotSetting>(*setting);  // a copy, since the current setting may be part of an asset
        setting->Copy(*p_setting, true);
    }
}

void WeaponSlotProcess::SetInventoryAmmo(const Shared<AmmoInventorySlot>& p_slot) {
    ammoSlot = p_slot;
    // When the slot is removed, the last count stays and the weapon goes on from it.
    if (ammoSlot) remainAmmo = ammoSlot->remainAmmo;
}

void WeaponSlotProcess::SetHitLayerMask(LayerMask p_mask) {
    hitLayerMask = p_mask;
    // Without this flag, Prepare leaves the projectile's own mask in place.
    isUseHitMask = true;
}

void WeaponSlotProcess::CallDestroy() {
    // Without a setting, IsShootReady answers BUSY and OnPhysicsStep and SpawnBullets do nothing,
    // so later calls find the weapon idle.
    setting = nullptr;
    shootPoints.clear();
    followTarget = nullptr;
    EventCheckAllowShoot = nullptr;
    EventShoot = nullptr;
    EventReload = nullptr;
    EventSpawnBullets = nullptr;
}

// ---- Shooting. Any callback may drop the weapon, and the setting with it.

ShootReadiness WeaponSlotProcess::IsShootReady() {
    // With timeShoot 0.5 and the last shot at 10.0, a call at 10.3 is BUSY, because only 0.3
    // seconds have passed.
    if (!setting || isShooting || setting->timeShoot > Clock::time() - timerShoot) return ShootReadiness::BUSY;
    if (isReloading) return ShootReadiness::RELOADING;
    if (isMagazineEmpty()) return ShootReadiness::EMPTY;
    // The callback is asked last, so it is consulted only about shots that could otherwise be
    // fired.
    return EventCheckAllowShoot && !EventCheckAllowShoot(*this) ? ShootReadiness::VETOED : ShootReadiness::READY;
}

ShootReadiness WeaponSlotProcess::CheckAndShoot(const ShootCallback& p_onShoot) {
    const ShootReadiness readiness = IsShootReady();
    if (readiness == ShootReadiness::READY) Shoot(p_onShoot);
    else if (readiness == ShootReadiness::EMPTY && isAutoReloadAmmo) CheckReload();
    // This is the state before the call acted: READY means that a shot was started, and EMPTY may
    // mean that a reload was.
    return readiness;
}

void WeaponSlotProcess::Shoot(const ShootCallback& p_onShoot) {
    isShooting = true;
    // With timeShoot 0.1, the last shot at 5.00 and a frame of 0.02, a shot at 5.11 is 0.01 late.
    // It is dated 5.10, so the next is due at 5.20 and not at 5.21. A delay of a frame or more is
    // a pause in firing, and a negative one an early shot; both are dated now.
    const float late = setting ? Clock::time() - timerShoot - setting->timeShoot : 0;
    timerShoot = Clock::time() - (late < Clock::delta() ? std::max(late, 0.f) : 0);  // keeps the fire rate when a shot comes due between two frames
    // A magazine size of 0 means that rounds are not counted.
    if (magazineAmmo() > 0) TakeRounds();
    p_onShoot(*this);
    EventShoot(*this, ShootPhase::STARTED);
    // Phases with a time of zero run here. OnPhysicsStep handles only times above zero, so no
    // phase runs twice.
    if (setting && setting->timeAnimTriggerShoot <= 0) ShootTrigger();
    // Without a setting OnPhysicsStep would return early and isShooting would stay set, so the
    // shot is completed here.
    if (!setting || setting->timeAnimShoot <= 0) ShootComplete();
}

void WeaponSlotProcess::TakeRounds() {
    const int rounds = static_cast<int>(shootPoints.size());
    if (ammoSlot) ammoSlot->ReduceRemainAmmo(rounds);
    // The slot stops at 0, but the count without a slot can go below it: 3 rounds and 5 shoot
    // points give -2. The test for an empty magazine therefore asks for less than 1.
    remainAmmo = ammoSlot ? ammoSlot->remainAmmo : remainAmmo - rounds;
}

void WeaponSlotProcess::OnPhysicsStep() {
    if (!isShooting || !setting) return;
    const auto isDue = [elapsed = Clock::time() - timerShoot](float p_time) { return p_time > 0 && elapsed >= p_time; };
    // Read before ShootTrigger, whose callbacks may clear the setting that holds this time. After
    // a long step both phases can be due at once, and the trigger still comes first.
    const bool isComplete = isDue(setting->timeAnimShoot);
    if (!isShootTriggered && isDue(setting->timeAnimTriggerShoot)) ShootTrigger();
    if (isComplete) ShootComplete();
}

void WeaponSlotProcess::ShootTrigger() {
    isShootTriggered = true;
    EventShoot(*this, ShootPhase::TRIGGERED);
    if (isAutoSpawnBullet) SpawnBullets(true);
    // During a shot CheckReload only notes the request in isWaitToReload, and ShootComplete starts
    // the reload.
    if (isAutoReloadAmmo && isMagazineEmpty()) CheckReload();
}

void WeaponSlotProcess::ShootComplete() {
    // Cleared before the event, so that a listener may reload or shoot at once.
    isShooting = isShootTriggered = false;
    EventShoot(*this, ShootPhase::COMPLETED);
    // The flag is cleared before the call, because CheckReload sets it again if a listener has
    // already begun another shot.
    if (std::exchange(isWaitToReload, false)) CheckReload();
}

// ---- Reloading

void WeaponSlotProcess::CheckReload() {
    if (isReloading || magazineAmmo() < 1) return;
    // A full magazine is reported as reloaded at once, without a reload having started.
    if (remainAmmo >= magazineAmmo()) return EventReload(*this, true);
    if (ammoSlot && !ammoSlot->isUnlimited && ammoSlot->inventoryAmmo <= remainAmmo) return;  // the new magazine would hold no more than this one
    isWaitToReload = isShooting;
    if (isWaitToReload) return;
    isReloading = true;
    timerReload = Clock::time();
    EventReload(*this, false);
}

void WeaponSlotProcess::CheckReloadComplete() {
    if (isReloading && setting && Clock::time() - timerReload >= setting->timeReload) ReloadComplete();
}

void WeaponSlotProcess::ReloadComplete() {
    isReloading = false;
    // The slot moves rounds from its reserve and may fill the magazine only in part. Without a
    // slot the magazine is always filled.
    if (ammoSlot) ammoSlot->Reload(magazineAmmo());
    remainAmmo = ammoSlot ? ammoSlot->remainAmmo : magazineAmmo();
    EventReload(*this, true);
}

// ---- Aiming and spawning

void WeaponSlotProcess::SetStartPosition(const Vector3& p_point) {
    isHasStartPosition = true;
    startPosition = p_point;
}

void WeaponSlotProcess::SetAimTarget(const Vector3& p_point) {
    isHasTarget = true;
    aimTarget = p_point;
    followTarget = nullptr;
}

void WeaponSlotProcess::SetAimTarget(SceneObject& p_followed) {
    // The other overload has to run first, since it clears followTarget. It also stores the
    // present position, which Prepare aims at when followTarget is null.
    SetAimTarget(p_followed.position());
    followTarget = &p_followed;
}

Vector3 WeaponSlotProcess::GetHolderPosition() const { return HolderOf(0) ? HolderOf(0)->position() : Vector3(); }

Vector3 WeaponSlotProcess::GetShootPosition(std::size_t p_index) const {
    return HolderOf(p_index) ? HolderOf(p_index)->ToWorld(shootPoints[p_index].position) : Vector3();
}

Vector3 WeaponSlotProcess::GetShootRotation(std::size_t p_index) const {
    return HolderOf(p_index) ? HolderOf(p_index)->rotation().euler() : Vector3();
}

std::optional<BulletList> WeaponSlotProcess::SpawnBullets(bool p_shoot) {
    if (!setting || !setting->bullet) return std::nullopt;
    BulletList bullets;
    for (std::size_t index = 0; index < shootPoints.size(); ++index) {
        // Shoot points without a holder are skipped, so the list can be shorter than shootPoints
        // and its indices need not match.
        if (!HolderOf(index)) continue;
        BulletController& bullet = *bullets.emplace_back(BulletManager::GenerateBullet(setting->bullet));
        Prepare(bullet, index);
        // With p_shoot false the projectiles are prepared but not launched, which is left to the
        // caller or a listener.
        if (p_shoot) bullet.Shoot();
    }
    EventSpawnBullets(*this, bullets);
    return bullets;
}

void WeaponSlotProcess::Prepare(BulletController& p_bullet, std::size_t p_index) const {
    p_bullet.owner = owner;
    p_bullet.SetSetting(*setting);
    p_bullet.SetTag(LayerHelper::TAG_BULLET);
    p_bullet.object().SetLayer(LayerHelper::LAYER_BULLET, SceneObject::Below::ALL);
    if (isUseHitMask) p_bullet.SetHitLayerMask(hitLayerMask);
    // A set start position replaces that of every shoot point, while the rotation still comes from
    // the holder.
    p_bullet.SetInitPosition(isHasStartPosition ? startPosition : GetShootPosition(p_index));
    p_bullet.SetInitRotation(GetShootRotation(p_index));
    // SpawnBullets has already skipped points without a holder, so the holder is used here without
    // a test. A followed object takes precedence over a fixed aim point.
    if (!isHasTarget) p_bullet.SetMoveDirection(HolderOf(p_index)->DirectionToWorld(shootPoints[p_index].direction));
    else if (followTarget) p_bullet.SetFollowTarget(followTarget);
    else p_bullet.SetAimTarget(aimTarget);
}

}  // namespace game
