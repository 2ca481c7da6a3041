#include "game/combat/weapons/RangeWeaponController.h"

#include <algorithm>
#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "game/character/PlayerDataController.h"
#include "game/combat/Fighter.h"
#include "game/combat/agents/AICombatant.h"
#include "game/net/SFSManager.h"
#include "game/net/sync/SFSSyncActionShoot.h"
#include "game/world/objects/WorldObject.h"

namespace game {

REGISTER(RangeWeaponController)

void RangeWeaponController::Init() {
    if (isInited) return;
    WeaponController::Init();
    weaponProcess->EventCheckAllowShoot = Call<&RangeWeaponController::OnCheckAllowShoot>(this);
    weaponProcess->EventShoot = Call<&RangeWeaponController::OnShoot>(this);
    weaponProcess->EventReload = Call<&RangeWeaponController::OnWeaponReload>(this);
    weaponProcess->EventSpawnBullets = Call<&RangeWeaponController::OnSpawnBullets>(this);
    StopShootVFX();
}

void RangeWeaponController::SetSyncShoot(const Ref<SFSSyncActionShoot>& p_channel) {
    syncShoot = p_channel;
    syncShoot->EventReceivedData = Call<&RangeWeaponController::OnReceivedShootData>(this);
    weaponProcess->isAutoSpawnBullet = false;
}

void RangeWeaponController::CallDestroy() {
    syncShoot = nullptr;
    EventCheckAllowShoot = nullptr;
    EventReload = nullptr;
    EventSpawnBullets = nullptr;
    EventShoot = nullptr;
    EventBulletAreaHit = nullptr;
    EventBulletTrigger = nullptr;
    EventBulletHit = nullptr;
    EventCheckPass = nullptr;
    WeaponController::CallDestroy();
}

// ---- Shooting

void RangeWeaponController::OnFrame() {
    CheckAutoShoot();
    CheckReloadComplete();
}

void RangeWeaponController::CheckAutoShoot() {
    if (isAutoShoot) CheckAndShoot();
}

void RangeWeaponController::CheckReloadComplete() {
    if (weaponProcess) process()->CheckReloadComplete();
}

void RangeWeaponController::StartAutoShoot() {
    if (!std::exchange(isAutoShoot, true)) CheckAndShoot();
}

void RangeWeaponController::Shoot() {
    if (weaponProcess) process()->Shoot();
}

void RangeWeaponController::StartAnimShoot() {
    ShootVFX();
    EventAnimShoot();
}

void RangeWeaponController::ShootVFX() {
    for (ParticleSystem& flash : LiveList(muzzleFlashEffect)) flash.Play();
}

void RangeWeaponController::StopShootVFX() {
    for (ParticleSystem& flash : LiveList(muzzleFlashEffect)) flash.Stop();
}

// Synchronises the phases of a shot. Without a trigger delay no start message is sent, since the trigger message starts the animation too.
void RangeWeaponController::OnShoot(WeaponSlotProcess& p_process, ShootPhase p_phase) {
    if (p_phase != ShootPhase::STARTED || (p_process.setting && p_process.setting->timeAnimTriggerShoot > 0)) SyncShoot(p_phase);
}

void RangeWeaponController::OnWeaponReload(WeaponSlotProcess& p_process, bool p_isReloaded) {
    if (!p_isReloaded) StartAnimReload();
    EventReload(*this, p_process, p_isReloaded);
}

// ---- Hits

static constexpr float MARGIN = 0.02f;  // metres between a projectile that starts beside a target and the target

static bool IsTarget(const BulletController& p_bullet, const Collider& p_collider) {
    return p_bullet.move.damage > 0 && p_collider.object().Get<PlayerDataController>();
}

static void StartAt(BulletController& p_bullet, const Vector3& p_point, const Vector3& p_direction) {
    p_bullet.SetInitPosition(p_point - p_direction * MARGIN);
    p_bullet.SetMoveDirection(p_direction);
}

bool RangeWeaponController::IsInTheWay(const Collider& p_collider, const Collider& p_carrier) const {
    return &p_collider.bodyObject() != &p_carrier.bodyObject() && !(EventCheckPass && EventCheckPass(p_collider));
}

// The muzzle may reach into or behind whatever is very near. If that is a target, the projectile starts in front of it, and hits it. Beside scenery,
// or when it is thrown, it starts in the middle of the carrier, and keeps its aim.
void RangeWeaponController::HitWhoeverIsInTheWay(BulletController& p_bullet, const Collider& p_carrier) const {
    const Vector3 chest = p_carrier.bounds().center(), muzzle = p_bullet.object().position();
    const Ray toMuzzle{chest, (muzzle - chest).normalized()};
    if (HitWhoeverIsAround(p_bullet, p_carrier, toMuzzle)) return;
    std::vector<Hit> hits = Physics::CastRayAll(toMuzzle, Distance(chest, muzzle), p_bullet.hitLayerMask, Triggers::IGNORE);
    std::erase_if(hits, [&](const Hit& p_hit) { return !IsInTheWay(*p_hit.collider, p_carrier); });
    if (hits.empty()) return;
    const Hit nearest = std::ranges::min(hits, {}, &Hit::distance);
    if (IsTarget(p_bullet, *nearest.collider)) return StartAt(p_bullet, nearest.point, toMuzzle.direction);
    p_bullet.SetInitPosition({chest.x, muzzle.y, chest.z});
    if (weaponProcess->isHasTarget) p_bullet.SetAimTarget(p_bullet.move.target);
}

// Whether shots are meant for it, wherever it stands. In a realm, players who fight the same enemies walk through each other.
static bool IsOpponent(const Collider& p_collider) {
    const Ref<PlayerDataController> player = p_collider.object().Get<PlayerDataController>();
    return player.As<AICombatant>() || player.As<Fighter>();
}

// The carrier may stand inside an opponent, whom no cast from there reports. The projectile then starts behind them, and flies back.
bool RangeWeaponController::HitWhoeverIsAround(BulletController& p_bullet, const Collider& p_carrier, const Ray& p_toMuzzle) const {
    for (const Ref<Collider>& around : Physics::FindInSphere(p_toMuzzle.origin, MARGIN, p_bullet.hitLayerMask, Triggers::IGNORE)) {
        if (!IsInTheWay(*around, p_carrier) || !IsTarget(p_bullet, *around) || !IsOpponent(*around)) continue;
        const float longest = around->bounds().size().length();
        const Hit back = around->Meet({p_toMuzzle.At(longest), -p_toMuzzle.direction}, longest);
        if (!back) continue;
        StartAt(p_bullet, back.point, -p_toMuzzle.direction);
        return true;
    }
    return false;
}

// What is thrown would bounce off the friends that other projectiles pass.
void RangeWeaponController::PassFriends(const BulletController& p_bullet) const {
    if (!p_bullet.collider || !EventCheckPass) return;
    const float range = p_bullet.move.shootForce * p_bullet.move.lifeTime;
    for (const Ref<Collider>& found : Physics::FindInSphere(p_bullet.object().position(), range, p_bullet.hitLayerMask, Triggers::IGNORE))
        if (EventCheckPass(*found)) Physics::IgnoreCollision(*found, *p_bullet.collider);
}

void RangeWeaponController::OnSpawnBullets(WeaponSlotProcess& p_process, const BulletList& p_bullets) {
    if (p_bullets.empty()) return;
    const Ref<Collider> carrier = object().GetInParents<Collider>();
    for (const Ref<BulletController>& bullet : p_bullets) {
        bullet->EventHitObject = EventBulletHit ? EventBulletHit : Call<&RangeWeaponController::OnBulletHit>(this);
        bullet->EventAreaHitObject = EventBulletAreaHit ? EventBulletAreaHit : Call<&RangeWeaponController::OnBulletAreaHit>(this);
        bullet->EventTrigger = EventBulletTrigger ? EventBulletTrigger : Call<&RangeWeaponController::OnBulletTrigger>(this);
        if (carrier && bullet->collider) Physics::IgnoreCollision(*carrier, *bullet->collider);  // the muzzle may be inside the carrier's collider
        if (carrier) HitWhoeverIsInTheWay(*bullet, *carrier);
        PassFriends(*bullet);
    }
    EventSpawnBullets(*this, p_process, p_bullets);
}

BulletHitResponse RangeWeaponController::OnBulletHit(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3& p_point,
                                                     Collider& p_collider, const Collision* p_collision) {
    return EventBulletHit ? EventBulletHit(this, p_bullet, p_point, p_collider, p_collision) : BulletHitResponse::HIT;
}

BulletHitResponse RangeWeaponController::OnBulletAreaHit(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3& p_point,
                                                         Collider& p_collider, float p_distance) {
    return EventBulletAreaHit ? EventBulletAreaHit(this, p_bullet, p_point, p_collider, p_distance) : BulletHitResponse::HIT;
}

BulletHitResponse RangeWeaponController::OnBulletTrigger(Ref<RangeWeaponController>, BulletController& p_bullet) {
    return EventBulletTrigger ? EventBulletTrigger(this, p_bullet) : BulletHitResponse::HIT;
}

// ---- Sending shots

static SFSSyncActionShoot::Weapon DescribeShot(const WeaponSlotProcess& p_process) {
    return {p_process.owner, p_process.weaponId, p_process.aimTarget, p_process.startPosition, p_process.followTarget};
}

// Returns the id of the followed object in the realm's registry. For other objects it is empty, and the channel sends the object's name.
static std::string FollowedId(const WeaponSlotProcess& p_process) {
    const Ref<WorldObject> followed = p_process.followTarget ? p_process.followTarget->Get<WorldObject>() : nullptr;
    return followed ? followed->nId : "";
}

void RangeWeaponController::SyncShoot(ShootPhase p_phase) {
    if (!syncShoot || !syncShoot->isSender) return;
    switch (p_phase) {
        case ShootPhase::STARTED: return syncShoot->StartShoot(DescribeShot(*weaponProcess), true);
        case ShootPhase::TRIGGERED: return SyncTrigger(*process());
        case ShootPhase::COMPLETED: return EventShoot(*this, *process(), p_phase);
    }
}

void RangeWeaponController::SyncTrigger(WeaponSlotProcess& p_process) {
    if (isSyncQuickShoot && p_process.isHasTarget) return syncShoot->TargetShoot(DescribeShot(p_process), FollowedId(p_process), true);
    if (isSyncQuickShoot) return syncShoot->QuickShoot(DescribeShot(p_process), true);
    constexpr float FAR_AHEAD = 200;
    const bool hasTarget = p_process.isHasTarget;
    for (std::size_t index = 0; index < p_process.shootPoints.size(); ++index) {
        const Ref<SceneObject> holder = p_process.shootPoints[index].holder;
        if (!holder) continue;
        p_process.SetStartPosition(p_process.GetShootPosition(index));
        const Vector3 direction = hasTarget ? (p_process.aimTarget - p_process.startPosition).normalized() : holder->forward();
        if (!hasTarget) p_process.aimTarget = p_process.startPosition + direction * FAR_AHEAD;  // receivers only use the aim point
        syncShoot->DetailShoot(DescribeShot(p_process), direction, FollowedId(p_process), true);
    }
    p_process.isHasTarget = hasTarget;
}

// ---- Receiving shots, including this client's own

void RangeWeaponController::OnReceivedShootData(ShootActionDAO& p_shot) {
    const Shared<WeaponSlotProcess> firing = process();
    if (!syncShoot || !firing->setting) return;
    if (!syncShoot->isSender && !(IsPlausible(p_shot) && IsWithinFireRate())) return;
    if (EventReceivedSyncShoot && !EventReceivedSyncShoot(*this, p_shot)) return;
    const bool isStart = p_shot.mode == ShootActionDAO::Mode::START;
    if (isStart || firing->setting->timeAnimTriggerShoot <= 0) {
        StartAnimShoot();
        EventShoot(*this, *firing, ShootPhase::STARTED);
    }
    if (!isStart) Release(*firing, p_shot);
}

// Checks a received shot: it must start near the weapon, with a tolerance for lag, and aim at a point within the world.
bool RangeWeaponController::IsPlausible(const ShootActionDAO& p_shot) const {
    constexpr float FARTHEST_START = 30, FARTHEST_AIM = 100'000;
    if (p_shot.mode == ShootActionDAO::Mode::DETAIL && Distance(p_shot.position, object().position()) > FARTHEST_START) return false;
    return p_shot.aimTarget.length() <= FARTHEST_AIM;
}

// Rate limiter (a leaky bucket). Messages that the network has delayed may arrive together, but no more than the weapon fires in a few seconds. Its
// first shot need not wait, since a weapon that has just been taken up fires at once.
bool RangeWeaponController::IsWithinFireRate() {
    constexpr float LONGEST_BACKLOG = 3, QUICKEST_CHANGE = 0.1f;  // seconds
    const WeaponSlotSetting& setting = *weaponProcess->setting;
    const std::size_t messagesPerShot = (isSyncQuickShoot ? 1 : weaponProcess->shootPoints.size()) + (setting.timeAnimTriggerShoot > 0 ? 1 : 0);
    const float backlog = std::max(0.0, syncShoot->receivedUntil - Clock::time());
    if (messagesPerShot == 0 || backlog >= LONGEST_BACKLOG + setting.timeShoot) return false;
    const float timeBefore = receivedMessages++ < messagesPerShot ? std::min(QUICKEST_CHANGE, setting.timeShoot) : setting.timeShoot;
    syncShoot->receivedUntil = Clock::time() + backlog + timeBefore / static_cast<float>(messagesPerShot);
    return true;
}

// Spawns the projectiles of a received shot. Aimed ones are moved ahead by the latency, to where the shooter sees them. Those with a rigid body fly
// their whole way, so that they burst in the same place for everybody.
void RangeWeaponController::Release(WeaponSlotProcess& p_process, const ShootActionDAO& p_shot) {
    const bool isAimed = p_shot.mode != ShootActionDAO::Mode::QUICK;
    if (isAimed) p_process.SetAimTarget(p_shot.aimTarget);
    else p_process.ClearTarget();
    if (p_shot.mode == ShootActionDAO::Mode::DETAIL) p_process.SetStartPosition(p_shot.position);

    std::optional<BulletList> bullets = p_process.SpawnBullets(false);
    if (!bullets) return;
    for (BulletController& bullet : LiveList(*bullets)) bullet.Shoot();
    if (isAimed)
        for (BulletController& bullet : LiveList(*bullets))
            if (bullet.move.type != BulletMoveType::PHYSICS) bullet.ProcessDelay(static_cast<float>(SFSManager::pingTime()) * 0.001f);
    EventShoot(*this, p_process, ShootPhase::TRIGGERED);
}

}  // namespace game
