/*
 * Connects a player's weapon with their input, animations and sounds, and passes shots, aiming and
 * hits on to listeners. TakeWeapon wires a new weapon to the handlers here and hands it to the
 * ShooterInput, if there is one. UpdateAim then drives the player's own weapon: it turns the body,
 * moves the weapon's target and lets the input aim, reload and shoot. Remote players have no such
 * step; their aiming is set by ShowAim and by the shots of their weapon.
 */
#include "game/world/shooter/ShooterPlayerController.h"

#include "engine/animation/Constraints.h"
#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/combat/agents/AICombatant.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/net/sync/SFSSyncActionShoot.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/shooter/ShooterInput.h"
#include "game/world/shooter/WorldShooterAvatar.h"

namespace game {

REGISTER(ShooterPlayerController)

void ShooterPlayerController::OnCreate() {
    if (!weaponInventory) weaponInventory = object().Get<WeaponInventory>();
}

// Null when the input is of another kind, so callers have to check.
Ref<ShooterInput> ShooterPlayerController::shooterInput() const { return input().As<ShooterInput>(); }

void ShooterPlayerController::ListenTo(ShooterInput& p_input) {
    p_input.OnActionAim = Call<&ShooterPlayerController::OnAim>(this);
    p_input.OnActionCrouch = Call<&ShooterPlayerController::OnCrouch>(this);
}

// ---- The weapon

void ShooterPlayerController::TakeWeapon(const Shared<WeaponVO>& p_weapon, const Shared<WeaponSlotVO>& p_slot, LayerMask p_hitMask) {
    const auto taken = character->AddWeapon(p_weapon).As<RangeWeaponController>();
    // If the new weapon is not a ranged one, the old one stays in use.
    if (!taken) return;
    if (weapon) weapon->CallDestroy();
    weapon = taken;
    if (p_slot) weapon->SetWeaponSlot(p_slot);
    weapon->weaponProcess->weaponId = p_weapon->id;
    weapon->weaponProcess->SetHitLayerMask(p_hitMask);
    // Only the player's own weapon draws on the inventory's ammo.
    if (isMe() && weaponInventory) weapon->weaponProcess->SetInventoryAmmo(weaponInventory->GetAmmo(p_weapon));
    weapon->SetOwner(userData->username);
    weapon->SetSyncShoot(AddSyncData<SFSSyncActionShoot>(userData->username, isMe(), !isMe()));

    weapon->EventAnimShoot = Call<&ShooterPlayerController::OnAimShoot>(this);
    weapon->EventAnimReload = Call<&ShooterPlayerController::OnReload>(this);
    weapon->EventBulletHit = Call<&ShooterPlayerController::OnHitTarget>(this);
    weapon->EventBulletAreaHit = Call<&ShooterPlayerController::OnAreaHitTarget>(this);
    // The same rule as in OnHitTarget and in the crosshair search of ShooterInput, so that aiming
    // and bullets agree on who is passed through.
    weapon->EventCheckPass = {this, [this](const Collider& p_collider) { return IsSpared(p_collider.object().Get<PlayerBaseController>()); }};
    // Remote shots are animated through EventAnimShoot, but are not reported as actions of this
    // player.
    if (isMe()) weapon->EventShoot = Call<&ShooterPlayerController::OnShoot>(this);
    if (const Ref<ShooterInput> controls = shooterInput()) {
        controls->SetWeapon(weapon);
        controls->SetWeaponInventory(weaponInventory);
    }
}

void ShooterPlayerController::OnShoot(RangeWeaponController&, WeaponSlotProcess&, ShootPhase p_phase) {
    // Comes before the report, so listeners already find the inventory after a possible change of
    // weapon.
    if (p_phase == ShootPhase::COMPLETED && weaponInventory) weaponInventory->CheckAutoChangeAvailableWeapon();
    OnActionShoot(*this);
}

void ShooterPlayerController::OnAimShoot() {
    if (isOutOfPlay()) return;
    OnAim(true);
    AnimateShoot();
    // Each shot restarts the wait: after shots at 0 and 0.5 seconds, the weapon is lowered at 1.5
    // seconds at the earliest.
    StopRoutine("StopAimingAnimation");
    StartRoutine(StopAimingAnimation());
}

void ShooterPlayerController::AnimateShoot() {
    const bool isThrown = weapon && weapon->weaponType == RangeWeaponType::HAND_THROW;
    Audio::Play(isThrown ? "dari_lasertag_throwprojectile" : "dari_shoot_option", &object());
    if (isThrown) character->modelController->Throw();
    else character->modelController->WeaponShoot();
}

void ShooterPlayerController::OnReload() {
    if (isOutOfPlay()) return;
    character->modelController->WeaponReload();
    Audio::Play("dari_lasertag_recharge", &object());
    OnActionReload(*this);
}

// ---- Aiming

void ShooterPlayerController::OnAim(bool p_isAiming) {
    if (p_isAiming && isOutOfPlay()) return;  // the end of aiming is still shown
    if (isModelLoaded()) character->modelController->SetAiming(p_isAiming);
    OnActionAim(*this, p_isAiming);
}

void ShooterPlayerController::ShowAim(bool p_isAiming) {
    // Kept for StopAimingAnimation, which has no input to ask for a remote player. OnActionAim is
    // not called, so a reported state is not reported again.
    isAimReported = p_isAiming;
    if (isModelLoaded()) character->modelController->SetAiming(p_isAiming);
}

void ShooterPlayerController::OnCrouch(bool p_isCrouching) {
    // As with aiming, the end of crouching gets through even when the player is out of play.
    if (!p_isCrouching || !isOutOfPlay()) OnActionCrouch(*this, p_isCrouching);
}

Routine ShooterPlayerController::StopAimingAnimation() {
    co_await Seconds(1);
    const Ref<ShooterInput> controls = shooterInput();
    // If the player still aims or shoots after the second, the weapon stays up, and ProcessAim
    // reports the end later.
    if (!(controls ? controls->inputAim || controls->inputShoot : isAimReported)) OnAim(false);
}

void ShooterPlayerController::AddAimConstraint() {
    const Ref<SceneObject> spine = isModelLoaded() ? character->modelController->GetBone(HumanBone::SPINE) : nullptr;
    // Made before the check below, so that the target exists even without a loaded model.
    SceneObject& target = GetWeaponTarget();
    if (!spine || spine->children().empty()) return;
    // Reuses a constraint that is already there, so this may be called again; the sources are
    // replaced, not added to.
    aimConstraint = &spine->children().front()->GetOrAdd<AimConstraint>();
    aimConstraint->enabled = true;
    // Holds only until UpdateAim runs, which sets the offset for standing or crouching.
    aimConstraint->rotationOffset = {0, -60, -100};
    aimConstraint->sources = {{.target = &target}};
}

// Returns the object at which the weapon aims, at first straight ahead. For a remote player it stays there until their first record arrives.
SceneObject& ShooterPlayerController::GetWeaponTarget() {
    if (!weaponTarget) {
        weaponTarget = &SceneObject::Make("weaponTarget", object());
        weaponTarget->SetLocalPosition({0, 1.5f, 20});
    }
    return *weaponTarget;
}

void ShooterPlayerController::UpdateAim(const Ref<Camera>& p_camera) {
    // Done for remote players too, since their spine follows a target as well.
    if (aimConstraint) aimConstraint->rotationOffset = locomotion()->isCrouching ? Vector3{30, 40, 185} : Vector3{15, 20, 185};
    if (!isMe()) return;
    if (p_camera && !character->isLockPosition()) TurnTowards(*p_camera);
    // Must come before ProcessShoot, so that the weapon points at the current target when it
    // fires.
    if (weaponTarget && aimTarget) weaponTarget->SetPosition(aimTarget->position());
    const Ref<ShooterInput> controls = shooterInput();
    if (!controls || !controls->isAllowControl()) return;
    // Aiming goes first because ProcessShoot waits until aimTime reaches 0.2. With an aimDuration
    // of 0.2 seconds and frames of 1/60 second, aimTime grows by 0.083 per frame, so a shot from
    // rest leaves in the third frame.
    controls->ProcessAim();
    controls->ProcessReload();
    controls->ProcessShoot();
}

void ShooterPlayerController::TurnTowards(const Camera& p_camera) {
    RigidBody& body = *locomotion()->rigid;
    // Only the yaw is taken, so looking up or down does not tilt the body.
    const Quaternion heading = Quaternion::FromEuler({0, p_camera.object().rotation().euler().y, 0});
    // Covers a share of the remaining angle: with a turnSpeed of 10 and a frame of 0.02 seconds,
    // 90 degrees off become 72.
    body.TurnTo(Slerp(body.rotation(), heading, turnSpeed * Clock::delta()));
}

// ---- Hits

BulletHitResponse ShooterPlayerController::OnHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider,
                                                       const Collision*) {
    const Ref<PlayerBaseController> target = p_collider.object().Get<PlayerBaseController>();
    // The shooter's own colliders let the bullet pass. A wall has no player, so it counts as a hit
    // and is reported with a null target.
    if (p_bullet.isDead || target.Get() == this || IsSpared(target)) return BulletHitResponse::PASS;
    p_bullet.impactVFXMaterial = ImpactVFXMaterial::DEFAULT;
    if (target) ShowHit(*target);
    OnActionHitTarget(*this, target, p_bullet, p_bullet.move.damage);
    return BulletHitResponse::HIT;
}

bool ShooterPlayerController::IsSpared(const Ref<PlayerBaseController>& p_target) const { return bool(p_target.As<WorldShooterPlayerController>()); }

void ShooterPlayerController::ShowHit(PlayerBaseController& p_target) {
    // Only combatants run by the AI give the hit sound.
    if (dynamic_cast<AICombatant*>(&p_target)) PlaySound("dari_lasertag_hitopponent_updated", {.source = &p_target.object()});
}

BulletHitResponse ShooterPlayerController::OnAreaHitTarget(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&,
                                                           Collider& p_collider, float p_distance) {
    if (p_bullet.isDead) return BulletHitResponse::PASS;
    p_bullet.impactVFXMaterial = ImpactVFXMaterial::DEFAULT;
    const Ref<PlayerBaseController> target = p_collider.object().Get<PlayerBaseController>();
    const float damage = p_bullet.AreaDamageAt(p_distance);
    // Whoever is too far away to take damage is not reported.
    if (target && damage > 0) ReportAreaHit(target, p_bullet, damage);
    const bool isMachine(p_collider.object().GetInParents<WorldBlockGroup>());  // it weighs less than its driver, and would fly away with them
    return isMachine ? BulletHitResponse::PASS : BulletHitResponse::HIT;
}

void ShooterPlayerController::ReportAreaHit(const Ref<PlayerBaseController>& p_target, BulletController& p_bullet, float p_damage) {
    OnActionHitTarget(*this, p_target, p_bullet, p_damage);
}

}  // namespace game
