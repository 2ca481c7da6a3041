/*
 * Runs the life of a computer-controlled fighter, from target detection to shots, damage and
 * death. Reset links the detection module and restores the health, and BindWeapon routes the
 * weapon's events back into this class. Results leave through the OnAction callbacks: a hit
 * changes no health here until the owner answers it with OnTakeDamage. The three flags behind
 * isOutOfPlay stop detection, attacks, hits and damage together. The channels for health, shots
 * and movement have a direction, which SetHost switches when another client takes over the
 * simulation.
 */
#include "game/combat/agents/AICombatant.h"

#include <algorithm>

#include "engine/data/Style.h"
#include "engine/maths/Random.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/agents/AISyncChannels.h"
#include "game/combat/weapons/HitValidator.h"

namespace game {

REGISTER(AICombatant)

void AICombatant::Reset() {
    // OnFrame does nothing until this is set, so an agent becomes active only after a Reset. The
    // object must carry an AIDetectionModule, since it is used at once without a check.
    aiDetectionModule = object().Get<AIDetectionModule>();
    aiDetectionModule->OnActionDetectTarget = Call<&AICombatant::OnDetectTarget>(this);
    aiDetectionModule->OnActionLostTarget = Call<&AICombatant::OnLostTarget>(this);
    selfColliders = object().GetAllInChildren<Collider>();
    object().GetOrAdd<PositionHistory>();
    isDead = isGameOver = isDisabled = isAttacking = false;
    SetHealth(maxHealth);
    if (aiPath) aiPath->enabled = isHost;
}

void AICombatant::SetLoots(const std::vector<Ref<SceneObject>>& p_lootPrefabs, float p_dropRate) {
    lootPrefabs = p_lootPrefabs;
    dropRate = p_dropRate;
}

void AICombatant::StopEnemy() {
    // The current behaviour stays selected but disabled. AIChaser recognises a stopped agent by
    // this, so a pause that ends later does not let it move again.
    DisableAllBehaviors();
    isAttacking = false;
    SetAllowMove(false);
}

float AICombatant::groundSpeed() const {
    // Where another client controls the agent, its NavigationAgent is disabled and has no useful
    // velocity, so the synchronised movement is asked first.
    if (syncTransform && syncTransform->process) return syncTransform->process->speed;
    return aiPath ? aiPath->velocity().flat().length() : 0;
}

void AICombatant::OnFrame() {
    if (!aiDetectionModule || isOutOfPlay()) return;
    AIManager::OnFrame();
    EnsureIsWithinLevelBounds();
    aiDetectionModule->HandleTargetDetection(selfColliders);
}

// An agent that falls out of the level is reported as dead, so that its owner no longer counts it.
void AICombatant::EnsureIsWithinLevelBounds() {
    if (object().position().y >= selfDestructYHeight) return;
    // Set before the event, so that a handler that calls OnDeath finds the agent out of play and
    // causes no second report, loot or effect.
    isDead = true;
    OnActionDeath(*this);
    CallDestroy();
}

// ---- Targets

void AICombatant::SetTargetList(const Shared<AITargets>& p_targets) { object().Get<AIDetectionModule>()->SetTargetList(p_targets); }

bool AICombatant::IsFartherThan(float p_partOfAttackRange) const {
    // Call this only while there is a detected target, which is used without a check. With a part
    // of 0.5 and an attack range of 10 the result is true from 5 metres on.
    const float distance = Distance(detectedTarget()->position(), aiDetectionModule->detectionSourcePoint->position());
    return distance >= p_partOfAttackRange * aiDetectionModule->attackRange;
}

void AICombatant::OnDetectTarget(SceneObject& p_target) {
    // The event is skipped when the current behaviour already has this target. An override must
    // therefore call this method before it sets the target, as AIChaser does; otherwise the event
    // would not be raised.
    if (GetTarget() != &p_target) OnActionDetectTarget(*this, p_target);
    for (ParticleSystem& effect : LiveList(vfxDetectTarget)) effect.Play();
}

void AICombatant::OnLostTarget() {
    // Raised before the target is removed, so that handlers can still read it with GetTarget.
    OnActionLostTarget(*this);
    RemoveTarget();
    for (ParticleSystem& effect : LiveList(vfxDetectTarget)) effect.Stop();
}

// ---- Health

void AICombatant::SetHealth(float p_health, bool p_updateUI) {
    // The clamp absorbs excess: a damage of 80 at health 60 leaves 0, and healing ends at
    // maxHealth. Reaching 0 does not start the death.
    currentHealth = std::clamp(p_health, 0.f, maxHealth);
    if (p_updateUI) SetHealthUI();
}

void AICombatant::SetHealthUI() {
    // Looked up once, at the first call, and then shared by all agents.
    static const Color HEALTHY = FindColor("gold"), CRITICAL = FindColor("bad");
    if (healthFillImage) healthFillImage->color = isCritical() ? CRITICAL : HEALTHY;
    if (!healthSlider) return;
    healthSlider->value = getRatio();
    healthSlider->object().SetActive(currentHealth < maxHealth && !isDead);
}

void AICombatant::DecreaseHealth(float p_amount, const Ref<SceneObject>& p_source, bool p_updateUI) {
    // A hit of 40 by the agent on itself costs 20 at a multiplier of 0.5. A null source counts as
    // somebody else.
    if (!invincible) SetHealth(currentHealth - p_amount * (p_source == &object() ? selfDamageMultiplier : 1), p_updateUI);
}

void AICombatant::OnTakeDamage(float p_damage, const Ref<SceneObject>& p_source) {
    if (isOutOfPlay()) return;
    // Damage without a source, from the agent itself or from something that is not a character
    // leaves the target as it is.
    if (p_source && p_source != &object() && p_source->Get<PlayerBaseController>()) aiDetectionModule->OnTakeDamage(*p_source);
    DecreaseHealth(p_damage, p_source);
    OnActionTakeDamage(*this, p_source);
    AnimateTakeDamage();
}

void AICombatant::AnimateTakeDamage() {
    if (!vfxTakeDamage.empty()) Random::Of(vfxTakeDamage)->Play();
    if (animator) animator->SetTrigger("OnDamaged");
}

void AICombatant::OnDeath() {
    constexpr float EFFECT_SECONDS = 5;
    // A repeated call ends here, so loot is dropped and the death reported only once. The same
    // check suppresses a death after the game is over.
    if (isOutOfPlay()) return;
    isDead = true;
    if (deathVFX) deathVFX->Instantiate((deathVFXSpawnPoint ? *deathVFXSpawnPoint : object()).position(), {}).Destroy(EFFECT_SECONDS);
    if (TryDropItem()) Random::Of(lootPrefabs)->Instantiate(object().position(), {});
    OnActionDeath(*this);
    AnimateDeath();
    CallLater(deathDuration, Call<&AICombatant::CallDestroy>(this));
}

// The rate is compared with 0 separately, because a random part of exactly 0 would pass the last
// test even at a rate of 0.
bool AICombatant::TryDropItem() const { return !lootPrefabs.empty() && dropRate > 0 && Random::Part() <= dropRate; }

// Shows the death. The colliders are disabled, so that a dead agent blocks neither walkers nor shots.
void AICombatant::AnimateDeath() {
    StopEnemy();
    // OnDeath has already set isDead, so this hides the bar.
    SetHealthUI();
    for (Collider& collider : LiveList(selfColliders)) collider.enabled = false;
    if (animator) animator->SetBool("isDead", true);
}

// ---- The weapon

void AICombatant::BindWeapon(const std::string& p_id) {
    weapon = object().Get<RangeWeaponController>();
    weapon->SetOwner(p_id);
    weapon->weaponProcess->weaponId = p_id;
    weapon->weaponProcess->SetHitLayerMask(layerMask);
    weapon->EventShoot = Call<&AICombatant::OnShoot>(this);
    weapon->EventSpawnBullets = Call<&AICombatant::AnimateShoot>(this);
    weapon->EventBulletHit = Call<&AICombatant::OnHitTarget>(this);
    weapon->EventBulletAreaHit = Call<&AICombatant::OnAreaHitTarget>(this);
}

bool AICombatant::TryAttack(const Vector3& p_point) {
    if (isOutOfPlay() || !weapon) return false;
    weapon->weaponProcess->SetAimTarget(p_point + Vector3::UP);
    return weapon->CheckAndShoot();
}

void AICombatant::OnShoot(RangeWeaponController& p_weapon, WeaponSlotProcess& p_process, ShootPhase p_phase) {
    if (!isOutOfPlay()) OnActionAttack(*this, p_weapon, p_process, p_phase);
}

void AICombatant::AnimateShoot() {
    if (animator) animator->SetTrigger("Attack");
}

BulletHitResponse AICombatant::OnHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider,
                                           const Collision*) {
    if (isOutOfPlay() || p_bullet.isDead || Contains(selfColliders, Ref<Collider>(&p_collider))) return BulletHitResponse::PASS;
    p_bullet.impactVFXMaterial = ImpactVFXMaterial::DEFAULT;
    OnActionHitTarget(*this, p_collider.object().Get<PlayerBaseController>(), p_bullet, p_bullet.move.damage);
    return BulletHitResponse::HIT;
}

BulletHitResponse AICombatant::OnAreaHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider,
                                               float p_distance) {
    if (isOutOfPlay() || p_bullet.isDead) return BulletHitResponse::PASS;
    const Ref<PlayerBaseController> hit = p_collider.object().Get<PlayerBaseController>();
    p_bullet.impactVFXMaterial = hit ? ImpactVFXMaterial::FLESH : ImpactVFXMaterial::DEFAULT;
    const float damage = p_bullet.AreaDamageAt(p_distance);
    // Unlike a direct hit, a blast is reported only for a character, and not where the distance
    // has reduced the damage to 0.
    if (hit && damage > 0) OnActionHitTarget(*this, hit, p_bullet, damage);
    return BulletHitResponse::HIT;
}

// ---- Synchronisation

void AICombatant::AddSyncHealth(const std::string& p_id, bool p_isSender) {
    const Ref<AISyncHealth> health = AddSyncData<AISyncHealth>(p_id, p_isSender, !p_isSender);
    health->aiController = this;
    health->LoadCurrentData();
}

void AICombatant::AddSyncWeapon(const std::string& p_id, bool p_isSender) {
    // Must come first, because it sets the weapon that the next line uses.
    BindWeapon(p_id);
    weapon->SetSyncShoot(AddSyncData<AISyncShoot>(p_id, p_isSender, !p_isSender));
}

// Restarts the synchronisation. Records carry the time of their sender's clock, so a receiver must not compare them with those of the previous host.
void AICombatant::AddSyncMovement(const std::string& p_id, bool p_isSender) {
    constexpr float FOLLOW_SPEED = 5;
    AddSyncTransform<AISyncTransform>(p_id, p_isSender)->SetFirstSync();
    const Ref<RigidBody> body = object().Get<RigidBody>();
    if (body) body->isInterpolated = !p_isSender;
    if (p_isSender) return syncTransform->ForceSyncData();
    syncTransform->process->SetMoveSpeed(FOLLOW_SPEED);
    syncTransform->process->isAutoCalculateSpeed = true;
    syncTransform->process->rigid = body;
}

void AICombatant::SetHost(bool p_isHost) {
    isHost = p_isHost;
    // On the other clients the position arrives through the channel, and a NavigationAgent that
    // steered as well would work against it.
    if (aiPath) aiPath->enabled = isHost;
    for (const Ref<SFSSyncData>& channel : {Ref<SFSSyncData>(object().Get<AISyncHealth>()), Ref<SFSSyncData>(object().Get<AISyncShoot>())}) {
        // An agent that is not synchronised, or only in part, lacks some channels.
        if (!channel) continue;
        channel->RemoveEvents();
        if (isHost) channel->SetSender();
        else channel->SetReceiver();
    }
    // userName serves as the channel's id here, so it must equal the id with which AddSyncMovement
    // was first called.
    if (syncTransform) AddSyncMovement(userName, isHost);
}

void AICombatant::SendState() {
    // Needs both the movement and the health channel to have been added, since neither is checked.
    syncTransform->ForceSyncData();
    object().Get<AISyncHealth>()->SendHealth();
}

}  // namespace game
