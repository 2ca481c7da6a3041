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

// How the shooter's owner answers a hit. Only HIT makes the projectile explode.
enum class BulletHitResponse { PASS, CONTINUE, HIT };

// The flight of one projectile.
struct BulletMoveProcess : BulletSetting {
    EXPOSE(BulletMoveProcess, BulletSetting)
public:
    float passTime = 0;  // seconds flown
    Vector3 start, target, direction;
    Ref<SceneObject> followTarget;

    void Clear();  // keeps the settings
};

// A projectile. It flies, tests for hits and asks the owner of its shooter what they mean. When it explodes, it asks about every collider within the
// blast, pushes bodies away, shows its impact effect and removes itself. It does not handle health.
class BulletController : public Component {
    EXPOSE(BulletController, Component, container, rigid, collider, hitLayerMask, main, impactVFXHandler, impactHitterType, impactVFXMaterial,
           trailParticle, trail, move, hasExplosionForce)
public:
    // The weapon is null if the projectile has outlived it. The collision is null unless a solid collider was hit.
    using HitQuestion = Callback<BulletHitResponse(Ref<RangeWeaponController>, BulletController&, const Vector3&, Collider&, const Collision*)>;
    using AreaHitQuestion = Callback<BulletHitResponse(Ref<RangeWeaponController>, BulletController&, const Vector3&, Collider&, float p_distance)>;
    using TriggerQuestion = Callback<BulletHitResponse(Ref<RangeWeaponController>, BulletController&)>;

    HitQuestion EventHitObject;
    AreaHitQuestion EventAreaHitObject;  // once for each collider in the blast
    TriggerQuestion EventTrigger;        // PASS keeps the projectile from exploding

    std::string owner;
    Ref<SceneObject> container;  // its visible body; by default the first child
    Ref<RigidBody> rigid;        // by default the one on this object; the same goes for the collider
    Ref<Collider> collider;
    LayerMask hitLayerMask;  // for line casts and blasts, which both ignore trigger volumes
    Ref<SceneObject> main;   // shown during the flight
    Ref<ImpactVFXHandler> impactVFXHandler;
    std::string impactHitterType = "bullet";
    ImpactVFXMaterial impactVFXMaterial = ImpactVFXMaterial::DEFAULT;  // DEFAULT: the material of the surface that is hit
    Ref<ParticleSystem> trailParticle;
    Ref<TrailRenderer> trail;
    BulletMoveProcess move;
    bool isShooting = false;
    bool isDead = false;  // exploded or expired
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
    virtual void SetTag(const std::string& p_tag);  // also sets it for all colliders below
    void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ACTIVE); }
    virtual void SetInitPosition(const Vector3& p_point);
    virtual void SetInitRotation(const Vector3& p_euler) { object().SetRotation(Quaternion::FromEuler(p_euler)); }
    virtual void SetMoveDirection(const Vector3& p_direction);
    virtual void SetAimTarget(const Vector3& p_point);
    virtual void SetFollowTarget(const Ref<SceneObject>& p_target);

    // ---- Flight, hits and explosions
    virtual void Shoot();
    virtual void ProcessDelay(float p_seconds);  // moves the projectile ahead by this time at once
    virtual BulletHitResponse CheckAndProcessHit(const Vector3& p_point, Collider& p_collider, const Collision* p_collision);
    virtual void Hit(const Vector3& p_point);
    virtual void Trigger();                                         // explodes, and removes the projectile once the effect has played
    virtual void Trigger(float p_removeTime, bool p_activeHitVFX);  // a negative time keeps the object in the scene
    virtual void Dead(bool p_remove);
    float AreaDamageAt(float p_distance) const;  // of its blast; 0 where next to nothing is left of it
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
    virtual float ActiveHitEffect();  // returns its duration in seconds

    Ref<ParticleSystem> impactParticles;  // set when it has exploded
    bool isInit = false;

private:
    bool isHoming() const { return move.type == BulletMoveType::TARGET && move.followTarget; }
    void ShowFlight(bool p_show);
    void TakeMaterialOf(const Collider& p_surface);
    Ref<SceneObject> ShowImpact(const ImpactVFXData* p_row) const;
};

}  // namespace game
