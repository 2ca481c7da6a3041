/*
 * Carries one projectile from its setup through flight and hits to its removal. The settings come
 * first, as applying them clears the flight data, then the start position, then the aim, which is
 * measured from the start, and then Shoot. Each physics step steers, moves, checks the stretch
 * just covered and tests the lifetime. A confirmed hit moves the projectile to the hit point and
 * triggers the explosion, which deals with the blast, marks the projectile as dead and has
 * BulletManager remove it. The flags isShooting and isDead guard this path, so that it neither
 * starts early nor runs on after the end.
 */
#include "game/combat/weapons/BulletController.h"

#include <algorithm>
#include <utility>

#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Ribbons.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/combat/weapons/RangeWeaponController.h"

namespace game {

REGISTER(BulletMoveProcess)
REGISTER(BulletController)

void BulletMoveProcess::Clear() {
    passTime = 0;
    start = target = direction = {};
    followTarget = nullptr;
}

// ---- Configuration

void BulletController::Init() {
    // Both BulletManager and OnCreate call this. If OnCreate only runs when Shoot activates the
    // object, a second pass would reset the start and aim that were set in between.
    if (std::exchange(isInit, true)) return;
    if (!rigid) rigid = object().Get<RigidBody>();
    if (!collider) collider = object().Get<Collider>();
    if (!container && !object().children().empty()) container = object().children().front().get();
    Reset();
}

void BulletController::Reset() {
    // Only an effect table of its own is switched off; one elsewhere in the scene may serve
    // others.
    if (impactVFXHandler && impactVFXHandler->object().IsBelow(object())) impactVFXHandler->object().SetActive(false);
    ShowFlight(false);
    object().SetActive(false);
    if (container) container->SetActive(true);
    // Drops a pending delayed removal, which would otherwise strike the projectile after its
    // reset.
    CancelCalls();
    isShooting = isDead = false;
    move.Clear();
}

void BulletController::ShowFlight(bool p_show) {
    if (main) main->SetActive(p_show);
    if (trail) trail->enabled = p_show;
    if (trailParticle && p_show) trailParticle->Play();
    else if (trailParticle) trailParticle->Stop();
}

void BulletController::SetSetting(const BulletSetting& p_setting) {
    // Wipes start, target, direction and followed object, so these have to be set after the
    // settings.
    move.Clear();
    move.Override(p_setting);
    SetHitCheck(move.hitCheck);
}

void BulletController::SetHitCheck(BulletHitCheck p_check) {
    // Any mode but PHYSICS, AUTO included, finds its hits by line casts and needs no collider.
    if (collider) collider->enabled = p_check == BulletHitCheck::PHYSICS;
    // Fills in a mask only where it still has its default value; one that was set is kept.
    if (p_check != BulletHitCheck::PHYSICS && hitLayerMask == LayerMask()) hitLayerMask = ~LayerMask{31};
}

void BulletController::SetTag(const std::string& p_tag) {
    object().tag = p_tag;
    for (const Ref<Collider>& below : object().GetAllInChildren<Collider>()) below->object().tag = p_tag;
}

void BulletController::SetInitPosition(const Vector3& p_point) {
    // lastPos moves along, or the first hit check would sweep from wherever the projectile was
    // before.
    move.start = lastPos = p_point;
    object().SetPosition(move.start);
}

void BulletController::SetMoveDirection(const Vector3& p_direction) {
    move.direction = p_direction;
    object().SetForward(p_direction);
}

void BulletController::SetAimTarget(const Vector3& p_point) {
    move.target = p_point;
    // The direction is taken from move.start, not from the object's position, so the start has to
    // be set first. From (0, 0, 0) to (0, 0, 10) it is (0, 0, 1).
    SetMoveDirection((p_point - move.start).normalized());
}

void BulletController::SetFollowTarget(const Ref<SceneObject>& p_target) {
    // Without a target, the aim set earlier stays in force.
    if (!p_target) return;
    move.followTarget = p_target;
    SetAimTarget(p_target->position());
}

// ---- Flight

void BulletController::Shoot() {
    if (isShooting || isDead) return;
    // SetHitCheck has to run for AUTO here, in case no settings were applied: it switches the
    // collider off and fills in the mask.
    if (move.hitCheck == BulletHitCheck::AUTO) SetHitCheck(move.hitCheck);
    if (move.type == BulletMoveType::AUTO) move.type = BulletMoveType::DIRECTION;
    object().SetActive(true);
    ShowFlight(true);
    isShooting = true;
    SetInitPosition(move.start);
    Launch();
}

void BulletController::Launch() {
    // An explicit direction wins; a zero one means that none was set, and the aim point decides.
    SetMoveDirection(move.direction == Vector3() ? (move.target - move.start).normalized() : move.direction);
    if (move.shootForce > 0) ShootInitForce();
}

// Launches a projectile that physics moves. The nearer the aim point, the lower the launch speed.
void BulletController::ShootInitForce() {
    // With a shootForce of 20, an aim point 8 away gives a speed of 8, one 50 away gives 20, and
    // one at the projectile itself gives 0.1, so that it still moves.
    const float speed = std::min(std::max(Distance(object().position(), move.target), 0.1f), move.shootForce);
    if (rigid) rigid->AddForce(move.direction.normalized() * speed, ForceMode::VELOCITY_CHANGE);
}

void BulletController::ProcessDelay(float p_seconds) {
    if (!isShooting || isDead || p_seconds <= 0) return;
    ReloadTarget();
    ReloadRotation();
    UpdateMovement(p_seconds);
    // The movement may have ended in a hit. Without this check, a projectile whose time is also up
    // could explode twice.
    if (!isDead) UpdateTriggerDead();
}

void BulletController::ReloadTarget() {
    // If the followed object is gone, the last target and direction stay, and the projectile flies
    // on.
    if (!isHoming()) return;
    move.target = move.followTarget->position();
    const Vector3 wanted = (move.target - object().position()).normalized();
    // A rotationSpeed of 0 or less turns at once. Otherwise a speed of 5 with a delta of 0.02 s
    // moves the direction 0.1 of the way to the wanted one.
    move.direction = move.rotationSpeed > 0 ? Lerp(move.direction, wanted, move.rotationSpeed * Clock::delta()) : wanted;
}

void BulletController::ReloadRotation() {
    if (isHoming()) object().SetForward(move.direction);
}

void BulletController::UpdateMovement(float p_step) {
    // Counted before the move, as GetNewPosition uses the time at the end of the step.
    move.passTime += p_step;
    if (move.type != BulletMoveType::PHYSICS) object().SetPosition(GetNewPosition(p_step));
    UpdateMoveCheckHit(lastPos, object().position());
    // The next check begins where this one ended, which leaves no gap between the two.
    lastPos = object().position();
}

Vector3 BulletController::GetNewPosition(float p_step) const {
    // The factor reaches 1 at lifeTime, which puts the projectile on the target. It applies to the
    // way still left: with a lifeTime of 1 and steps of 0.25, the first step covers 0.25 of the
    // way, and the second half of the rest, which makes 0.625.
    if (move.time == BulletTimeType::HIT_TIME) return Lerp(object().position(), move.target, move.passTime / move.lifeTime);
    return object().position() + move.direction * move.speed * p_step;
}

// Checks everything on the way, since some targets let the projectile pass. The first step may be long, as it makes up for the latency.
void BulletController::UpdateMoveCheckHit(const Vector3& p_from, const Vector3& p_to) {
    if (move.hitCheck == BulletHitCheck::PHYSICS) return;
    std::vector<engine::Hit> hits = Physics::CastRayAll({p_from, p_to - p_from}, Distance(p_from, p_to), hitLayerMask, Triggers::IGNORE);
    // Nearest first, so that a wall behind a target cannot stop the projectile before the target
    // is asked about.
    std::ranges::sort(hits, {}, &engine::Hit::distance);
    raycastHit = {};
    for (const engine::Hit& hit : hits) {
        if (!hit.collider) continue;  // the answer to an earlier hit may have destroyed it
        raycastHit = hit;
        if (CheckAndProcessHit(hit.point, *hit.collider, nullptr) == BulletHitResponse::HIT) return;
    }
}

void BulletController::UpdateTriggerDead() {
    if (move.time == BulletTimeType::NONE || move.passTime < move.lifeTime) return;
    // Only TRIGGER_TIME explodes when the time is up; the other timed kinds vanish without a
    // blast. With a lifeTime of 3, this happens on the first step that brings passTime to 3 or
    // more.
    if (move.time == BulletTimeType::TRIGGER_TIME) Trigger();
    else Dead(true);
}

void BulletController::OnLateFrame() {
    if (!isDead) lastPos = object().position();
}

// ---- Hits and explosions

void BulletController::OnCollisionBegin(const Collision& p_collision) { CheckAndProcessHit(p_collision.point, p_collision.other, &p_collision); }

BulletHitResponse BulletController::CheckAndProcessHit(const Vector3& p_point, Collider& p_collider, const Collision* p_collision) {
    // Several contacts can arrive before the object is gone; this keeps the later ones from
    // setting off another explosion.
    if (isDead) return BulletHitResponse::PASS;
    if (move.damage <= 0) return BulletHitResponse::CONTINUE;
    // Without a listener, every contact counts as a hit.
    const BulletHitResponse response = EventHitObject ? EventHitObject(nullptr, *this, p_point, p_collider, p_collision) : BulletHitResponse::HIT;
    if (response != BulletHitResponse::HIT) return response;
    // Has to happen before Hit, which already picks the effect by this material. A material set
    // beforehand is left as it is.
    if (impactVFXMaterial == ImpactVFXMaterial::DEFAULT) TakeMaterialOf(p_collider);
    Hit(p_point);
    return response;
}

// Uses the material of the surface that was hit, if the table has an effect for this type of projectile on it. Otherwise the projectile's default
// effect is kept.
void BulletController::TakeMaterialOf(const Collider& p_surface) {
    const ImpactVFXMaterial material = ImpactVFXHandler::MaterialOf(p_surface);
    if (impactVFXHandler && impactVFXHandler->GetImpactVFX(impactHitterType, material, false)) impactVFXMaterial = material;
}

void BulletController::Hit(const Vector3& p_point) {
    // The blast is centred on the object's position, so the object has to be at the hit point
    // first.
    object().SetPosition(p_point);
    Trigger();
}

// The effect is started here because its duration decides when the object is removed; false keeps
// it from being started again.
void BulletController::Trigger() { Trigger(ActiveHitEffect(), false); }

void BulletController::Trigger(float p_removeTime, bool p_activeHitVFX) {
    if (container) container->SetActive(false);
    if (EventTrigger && EventTrigger(nullptr, *this) == BulletHitResponse::PASS) return;
    ProcessAreaDamage();
    if (p_activeHitVFX) ActiveHitEffect();
    Dead(false);
    // With 0 the object goes at once, and with 1.5 it stays for 1.5 s so that the effect can
    // finish.
    if (p_removeTime == 0) RemoveThis();
    else if (p_removeTime > 0) RemoveThis(p_removeTime);
}

float BulletController::AreaDamageAt(float p_distance) const {
    constexpr float LEAST = 0.5f;
    // Falls off evenly towards the edge and needs a positive areaRadius. With a damage of 100 and
    // a radius of 5, a distance of 2.5 gives 50, while 4.98 gives 0.4, which is below the least
    // amount and becomes 0. Beyond the radius the result is negative and becomes 0 as well.
    const float damage = move.areaDamage * (1 - p_distance / move.areaRadius);
    return damage > LEAST ? damage : 0;
}

void BulletController::ProcessAreaDamage() {
    if (move.areaRadius <= 0) return;
    const Vector3 center = object().position();
    for (const Ref<Collider>& found : Physics::FindInSphere(center, move.areaRadius, hitLayerMask, Triggers::IGNORE)) {
        if (!found) continue;  // the answer to an earlier event may have destroyed it
        // Measured to the object's origin, not its surface. A large object can touch the sphere
        // and still be farther away than the radius.
        const float distance = Distance(found->object().position(), center);
        // Fetched before the question is asked, since the answer may destroy the collider.
        const Ref<RigidBody> body = found->body();
        if (!EventAreaHitObject || EventAreaHitObject(nullptr, *this, center, *found, distance) == BulletHitResponse::HIT)
            ProcessExplodeForce(body, distance);
    }
}

void BulletController::ProcessExplodeForce(const Ref<RigidBody>& p_body, float p_distance) {
    constexpr float UPWARDS = 1;
    // The push has its own radius, but only reaches bodies found within areaRadius.
    if (hasExplosionForce && p_body && p_distance <= move.explosionRadius)
        p_body->AddExplosion(move.explosionForce, object().position(), move.explosionRadius, UPWARDS);
}

float BulletController::ActiveHitEffect() {
    constexpr float DEFAULT_DURATION = 1;
    // A duration of 0 makes Trigger() remove the projectile at once, as there is nothing to wait
    // for.
    if (!impactVFXHandler) return 0;
    const Ref<SceneObject> effect = ShowImpact(impactVFXHandler->GetImpactVFX(impactHitterType, impactVFXMaterial, true));
    if (!effect) return 0;
    effect->SetParent(&object());
    impactParticles = effect->Get<ParticleSystem>();
    return impactParticles ? impactParticles->duration : DEFAULT_DURATION;
}

Ref<SceneObject> BulletController::ShowImpact(const ImpactVFXData* p_row) const {
    const bool isOwnTable = impactVFXHandler->object().IsBelow(object());
    // Reset has switched its own table off, so it has to be active again before it can show an
    // effect.
    if (isOwnTable) impactVFXHandler->object().SetActive(true);
    if (move.hitCheck == BulletHitCheck::RAYCAST) return impactVFXHandler->ShowEffect(p_row, object().position(), raycastHit.normal);
    return isOwnTable ? impactVFXHandler->ShowEffect(p_row) : impactVFXHandler->ShowEffect(p_row, object().position(), {});
}

// Ends the flight. The object stays where it exploded while the effect plays, without a collider.
void BulletController::Dead(bool p_remove) {
    isDead = true;
    ShowFlight(false);
    // Keeps physics from carrying the body away while a delayed removal is pending.
    if (rigid) rigid->isKinematic = true;
    if (collider) collider->enabled = false;
    if (p_remove) RemoveThis();
}

void BulletController::RemoveThis(float p_delay) {
    CallLater(p_delay, {this, [this] { RemoveThis(); }});
}

// Goes through the manager, so that the list of live projectiles loses its entry before the object
// is destroyed.
void BulletController::RemoveThis() { BulletManager::RemoveBullet(this); }

void BulletController::CallDestroy() {
    isDead = true;
    // The callbacks are dropped first, so that nothing that still happens during the destruction
    // reaches the owner.
    EventHitObject = nullptr;
    EventAreaHitObject = nullptr;
    EventTrigger = nullptr;
    object().Destroy();
}

}  // namespace game
