#pragma once

#include <string>

#include "engine/object/Clock.h"
#include "engine/physics/Physics.h"
#include "game/combat/weapons/ImpactVFXHandler.h"
#include "game/combat/weapons/WeaponSlotSetting.h"

namespace engine {
class ParticleSystem;
class TrailRenderer;
}  // namespace engine

namespace game {

class RangeWeaponController;

// What a shooter makes of a hit. Only HIT sets the projectile off.
enum class BulletHitResponse { PASS, CONTINUE, HIT };

// The flight of one projectile.
struct BulletMoveProcess : BulletSetting {
    EXPOSE(BulletMoveProcess, BulletSetting)
public:
    float passTime = 0;  // seconds flown
    Vector3 start, target, direction;
    Ref<SceneObject> followTarget;

    void Clear();  // all but the setting
};

// A projectile. It flies, tests for hits and asks its shooter what they mean; when it goes off it asks about all within its blast,
// pushes bodies away, shows its impact effect and removes itself. It knows nothing of health.
class BulletController : public Component {
    EXPOSE(BulletController, Component, container, rigid, collider, hitLayerMask, main, impactVFXHandler, impactHitterType, impactVFXMaterial,
           trailParticle, trail, move, hasExplosionForce, bounceSound)
public:
    // A projectile may outlive its weapon, and passes null for it. There is a collision only for a hit by a solid collider.
    using HitQuestion = Callback<BulletHitResponse(Ref<RangeWeaponController>, BulletController&, const Vector3&, Collider&, const Collision*)>;
    using AreaHitQuestion = Callback<BulletHitResponse(Ref<RangeWeaponController>, BulletController&, const Vector3&, Collider&, float p_distance)>;
    using TriggerQuestion = Callback<BulletHitResponse(Ref<RangeWeaponController>, BulletController&)>;

    HitQuestion EventHitObject;
    AreaHitQuestion EventAreaHitObject;  // once for each collider in the blast
    TriggerQuestion EventTrigger;        // PASS keeps it from going off

    std::string owner;
    Ref<SceneObject> container;  // its visible body; by default the first child
    Ref<RigidBody> rigid;        // by default the one on its object, like the collider
    Ref<Collider> collider;
    LayerMask hitLayerMask;  // for line casts and blasts, which both ignore trigger volumes
    Ref<SceneObject> main;   // shown while it flies
    Ref<ImpactVFXHandler> impactVFXHandler;
    std::string impactHitterType = "bullet";
    ImpactVFXMaterial impactVFXMaterial = ImpactVFXMaterial::DEFAULT;  // DEFAULT leaves it to the surface that is hit
    Ref<ParticleSystem> trailParticle;
    Ref<TrailRenderer> trail;
    std::string bounceSound;
    BulletMoveProcess move;
    bool isShooting = false;
    bool isDead = false;  // it has gone off or expired
    bool hasExplosionForce = true;
    engine::Hit raycastHit;
    Vector3 lastPos;

    // ---- Configuration
    virtual void Init();
    virtual void Reset();
    virtual void Pooling() { Reset(); }
    virtual void SetSetting(const BulletSetting& p_setting);
    virtual void SetHitCheck(BulletHitCheck p_check);
    virtual void SetHitLayerMask(LayerMask p_mask) { hitLayerMask = p_mask; }
    virtual void SetTag(const std::string& p_tag);  // also of all colliders below
    void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ACTIVE); }
    virtual void SetInitPosition(const Vector3& p_point);
    virtual void SetInitRotation(const Vector3& p_euler) { object().SetRotation(Quaternion::FromEuler(p_euler)); }
    virtual void SetMoveDirection(const Vector3& p_direction);
    virtual void SetAimTarget(const Vector3& p_point);
    virtual void SetFollowTarget(const Ref<SceneObject>& p_target);

    // ---- Flight, hits and explosions
    virtual void Shoot();
    virtual void ProcessDelay(float p_seconds);  // flies so far ahead at once
    virtual BulletHitResponse CheckAndProcessHit(const Vector3& p_point, Collider& p_collider, const Collision* p_collision);
    virtual void Hit(const Vector3& p_point);
    virtual void Trigger();                                         // is removed once its effect has played
    virtual void Trigger(float p_removeTime, bool p_activeHitVFX);  // a negative time leaves it in the scene
    virtual void Dead(bool p_remove);
    void RemoveThis(float p_delay);
    virtual void RemoveThis();
    virtual void CallDestroy();

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override { ProcessDelay(Clock::delta()); }
    void OnLateFrame() override;
    void OnTriggerBegin(Collider& p_other) override { CheckAndProcessHit(object().position(), p_other, nullptr); }
    void OnCollisionBegin(const Collision& p_collision) override;

protected:
    virtual void Launch();
    virtual void ShootInitForce();
    virtual void ReloadTarget();
    virtual void ReloadRotation();
    virtual void UpdateMovement(float p_step);
    virtual Vector3 GetNewPosition(float p_step) const;
    virtual void UpdateMoveCheckHit(const Vector3& p_from, const Vector3& p_to);
    virtual void UpdateTriggerDead();
    virtual void ProcessAreaDamage();
    virtual void ProcessExplodeForce(const Ref<RigidBody>& p_body, float p_distance);
    virtual float ActiveHitEffect();  // gives its duration in seconds

    Ref<ParticleSystem> impactParticles;  // once it has gone off
    bool isInit = false;

private:
    bool isHoming() const { return move.type == BulletMoveType::TARGET && move.followTarget; }
    void ShowFlight(bool p_show);
    void TakeMaterialOf(const Collider& p_surface);
    Ref<SceneObject> ShowImpact(const ImpactVFXData* p_row) const;
};

// A tank's shell: its owner moves it, and its blast pushes nothing.
class BattleTankBulletController : public BulletController {
    EXPOSE(BattleTankBulletController, BulletController)
public:
    float maxAreaDamage = 0;  // the template's

    void Init() override;
    float CalculateDamage(const Vector3& p_targetPosition) const;

    void OnLateFrame() override {}  // the next physics step tests the whole way since the last one

protected:
    void Launch() override { move.direction = {}; }
    void UpdateMovement(float p_step) override;
    void ProcessExplodeForce(const Ref<RigidBody>&, float) override {}
    float ActiveHitEffect() override;
};

}  // namespace game
