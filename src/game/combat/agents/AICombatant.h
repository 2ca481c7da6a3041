#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Controls.h"
#include "game/combat/agents/AIDetectionModule.h"
#include "game/combat/agents/AIManager.h"
#include "game/combat/weapons/RangeWeaponController.h"

namespace game {

// The base of enemies, drones, turrets and walkers: target detection, health with a bar, a ranged weapon, death with loot, and the channels that
// carry all this from the host to the other clients. An agent never dies by itself: the game that owns it judges hits, calls OnTakeDamage, and calls
// OnDeath when the death has been announced.
class AICombatant : public AIManager {
    EXPOSE(AICombatant, AIManager, animator, maxHealth, criticalHealthRatio, healthSlider, healthFillImage, invincible, selfDamageMultiplier,
           selfDestructYHeight, deathDuration, damageScore, deathScore, layerMask, deathVFXSpawnPoint, deathVFX, dropRate, lootPrefabs, vfxTakeDamage,
           vfxDetectTarget, currentHealth)
public:
    using Effects = std::vector<Ref<ParticleSystem>>;
    using HitCallback = Callback<void(PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_hit, BulletController&, float p_damage)>;

    HitCallback OnActionHitTarget;  // a projectile of this agent has hit a character, or something else
    Callback<void(AICombatant&, RangeWeaponController&, WeaponSlotProcess&, ShootPhase)> OnActionAttack;
    Callback<void(AICombatant&, SceneObject&)> OnActionDetectTarget;
    Callback<void(AICombatant&, Ref<SceneObject> p_source)> OnActionTakeDamage;
    Callback<void(AICombatant&)> OnActionLostTarget, OnActionDeath;

    Ref<Animator> animator;
    float maxHealth = 100;
    float criticalHealthRatio = 0.3f;
    Ref<ProgressBar> healthSlider;  // shown only while the agent is damaged
    Ref<Sprite> healthFillImage;    // turns red at critical health
    bool invincible = false;
    float selfDamageMultiplier = 0.5f;
    float selfDestructYHeight = -20;
    float deathDuration = 0;                 // seconds from the death to the removal
    int damageScore = 10, deathScore = 100;  // used by the game that owns the agent
    LayerMask layerMask;                     // what the projectiles hit
    Ref<SceneObject> deathVFXSpawnPoint, deathVFX;
    float dropRate = 1;                         // the chance of loot
    std::vector<Ref<SceneObject>> lootPrefabs;  // one of them is dropped
    Effects vfxTakeDamage, vfxDetectTarget;

    Ref<AIDetectionModule> aiDetectionModule;
    Ref<RangeWeaponController> weapon;
    float currentHealth = 0;
    bool isDead = false, isAttacking = false;

    virtual void Reset();                  // revives the agent with full health
    void SetHost(bool p_isHost) override;  // may be called at any time; reverses the direction of the channels
    void SetLoots(const std::vector<Ref<SceneObject>>& p_lootPrefabs, float p_dropRate);
    void StopEnemy();  // stops its movement
    bool isOutOfPlay() const { return isGameOver || isDead || isDisabled; }
    float groundSpeed() const;  // metres per second, also when another client controls the agent

    // ---- Targets
    void SetTargetList(const Shared<AITargets>& p_targets);
    Ref<SceneObject> detectedTarget() const { return aiDetectionModule->detectedTarget; }
    bool isTargetInAttackRange() const { return aiDetectionModule->isTargetInAttackRange; }
    bool isTargetSeen() const { return aiDetectionModule->isTargetSeen; }
    bool isTargetKnown() const { return aiDetectionModule->isTargetKnown; }
    bool IsFartherThan(float p_partOfAttackRange) const;  // the distance from the eyes to the detected target
    virtual void OnDetectTarget(SceneObject& p_target);
    virtual void OnLostTarget();

    // ---- Health
    float getRatio() const { return currentHealth / maxHealth; }
    bool isCritical() const { return getRatio() <= criticalHealthRatio; }
    void SetHealth(float p_health, bool p_updateUI = true);
    void IncreaseHealth(float p_amount, bool p_updateUI = true) { SetHealth(currentHealth + p_amount, p_updateUI); }
    void DecreaseHealth(float p_amount, const Ref<SceneObject>& p_source, bool p_updateUI = true);
    void OnTakeDamage(float p_damage, const Ref<SceneObject>& p_source);
    void AnimateTakeDamage();
    void OnDeath();

    // ---- The weapon
    void BindWeapon(const std::string& p_id);  // sufficient when no other client sees the agent
    bool TryAttack(const Vector3& p_point);    // aims a metre above the point; returns whether the weapon fired
    bool TryAttack(const SceneObject& p_target) { return TryAttack(p_target.position()); }

    // ---- Synchronisation
    void AddSyncHealth(const std::string& p_id, bool p_isSender);
    void AddSyncWeapon(const std::string& p_id, bool p_isSender);
    void AddSyncMovement(const std::string& p_id, bool p_isSender);
    void SendState();  // sends the host's position and health at once

    void OnFrame() override;

private:
    void SetHealthUI();
    void AnimateShoot();
    void AnimateDeath();
    bool TryDropItem() const;
    void EnsureIsWithinLevelBounds();

    void OnShoot(RangeWeaponController& p_weapon, WeaponSlotProcess& p_process, ShootPhase p_phase);
    BulletHitResponse OnHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider, const Collision*);
    BulletHitResponse OnAreaHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider, float p_distance);

    AIDetectionModule::Colliders selfColliders;
};

}  // namespace game
