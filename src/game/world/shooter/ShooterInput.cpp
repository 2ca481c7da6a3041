#include "game/world/shooter/ShooterInput.h"

#include <algorithm>

#include "engine/input/PlayKeys.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/world/shooter/ShooterPlayerController.h"

namespace game {

REGISTER(ShooterInput)

void ShooterInput::Init() {
    CharacterBaseInput::Init();
    isAllowMouseTouchControl = false;
    playerController = object().Get<ShooterPlayerController>();
}

void ShooterInput::SetPlayerController(const Ref<ShooterPlayerController>& p_player) { playerController = p_player; }

void ShooterInput::ReleaseAll() {
    ReleaseWeapon();
    inputCrouch = previousAimStatus = false;
    aimTime = 0;
}

void ShooterInput::ReleaseWeapon() {
    inputAim = inputShoot = inputReload = isAiming = false;
    isAimSet = isShootSet = isReloadSet = isAutoShooting = isButtonShotDue = isKeyShotDue = false;
}

void ShooterInput::SetRaycast(LayerMask p_mask, float p_distance) {
    raycastMask = p_mask;
    if (p_distance > 0) raycastRange = p_distance;
}

void ShooterInput::OnFrame() {
    CharacterBaseInput::OnFrame();
    if (!isAllowControl()) return ReleaseWeapon();
    UpdateAiming();
    UpdateCrouching();
    UpdateWeapon();
    if (isArmed()) UpdateChangeWeapon();
}

void ShooterInput::UpdateAiming() {
    constexpr float SHOULDER_HEIGHT = 1.5f;  // metres; level with the feet, a view from above would begin behind whoever stands near
    if (!camera) return;
    ray = camera->ViewportToRay({0.5f, 0.5f});
    const Vector3 shoulder = object().position() + Vector3::UP * SHOULDER_HEIGHT;
    ray.origin = ray.At(std::max(Dot(shoulder - ray.origin, ray.direction), 0.f));  // level with the player, who may have others behind
    const Hit first = FindUnderCrosshair();
    hitInfo = IsFriend(first) ? FindBehindFriends() : first;
    if (!hitInfo) hitInfo.point = ray.At(raycastRange);
    ShootByItself(first);
    if (weapon && weapon->weaponProcess) weapon->weaponProcess->SetAimTarget(hitInfo.point);
}

bool ShooterInput::IsFriend(const Hit& p_hit) const {
    return p_hit && playerController && playerController->IsSpared(p_hit.collider->object().Get<PlayerBaseController>());
}

// The view is shifted to the side, so its ray may begin inside an enemy who stands very near.
Hit ShooterInput::FindUnderCrosshair() const {
    constexpr float POINT = 0.01f;  // metres
    for (const Ref<Collider>& around : Physics::FindInSphere(ray.origin, POINT, raycastMask, Triggers::IGNORE)) {
        const Ref<PlayerBaseController> player = around->object().Get<PlayerBaseController>();
        if (player && IsTarget(*player)) return {around->bounds().center(), -ray.direction, 0, around};
    }
    return Physics::CastRay(ray, raycastRange, raycastMask, Triggers::IGNORE);
}

// Shots pass through friends, and have to aim at what is behind them.
Hit ShooterInput::FindBehindFriends() const {
    std::vector<Hit> hits = Physics::CastRayAll(ray, raycastRange, raycastMask, Triggers::IGNORE);
    std::erase_if(hits, [this](const Hit& p_hit) { return IsFriend(p_hit); });
    return hits.empty() ? Hit() : std::ranges::min(hits, {}, &Hit::distance);
}

// Auto-fire: starts when the crosshair meets an enemy, and ends when it meets anything but a player. Behind a panel the weapon rests, as the keys do.
void ShooterInput::ShootByItself(const Hit& p_hit) {
    const Ref<PlayerBaseController> player = p_hit ? p_hit.collider->object().Get<PlayerBaseController>() : nullptr;
    if (!player || PlayKeys::areSuspended()) isAutoShooting = false;
    else if (IsTarget(*player)) isAutoShooting = true;
}

bool ShooterInput::IsTarget(const PlayerBaseController& p_player) const { return dynamic_cast<const AIEnemyController*>(&p_player) != nullptr; }

void ShooterInput::UpdateCrouching() {
    const bool isCrouching = inputCrouch || CheckCrouching();
    locomotion->SetManualCrouching(isCrouching);
    OnActionCrouch(isCrouching);
}

// On-screen buttons, keys and the crosshair trigger the same actions, and each of them ends only what it has started itself. The button on the screen
// does not fire into the sky, nor from behind a panel on which the other thumb is busy.
void ShooterInput::UpdateWeapon() {
    isButtonShotDue = hitInfo && (isButtonShotDue || (isShootSet && !PlayKeys::areSuspended()));
    isKeyShotDue = isKeyShotDue || (isArmed() && Input::IsHeld("Fire1"));
    inputShoot = isButtonShotDue || isKeyShotDue || isAutoShooting;
    inputAim = isAiming = isAimSet || (isArmed() && Input::IsHeld("Fire2"));
    inputReload = isReloadSet || (isArmed() && Input::IsHeld("Reload"));
}

void ShooterInput::UpdateChangeWeapon() {
    for (const int index : {0, 1, 2})
        if (PlayKeys::IsDown(static_cast<KeyCode>(static_cast<int>(KeyCode::DIGIT_1) + index))) ChangeWeapon(index);
}

// A throw that has begun is finished first, since its round has already been taken.
void ShooterInput::ChangeWeapon(int p_index) {
    const Shared<WeaponSlotProcess> firing = weapon ? weapon->weaponProcess : nullptr;
    if (firing && firing->isShooting && !firing->isShootTriggered) firing->ShootTrigger();
    weaponIndex = p_index;
    if (weaponInventory) weaponInventory->ChangeWeapon(p_index, false);
}

// ---- Buttons on the screen

void ShooterInput::SetShoot(bool p_shoot) {
    isShootSet = p_shoot;
    isButtonShotDue = isButtonShotDue || p_shoot;
}

void ShooterInput::ToggleSecondaryWeapon() {
    if (!isAllowControl() || !weaponInventory) return;
    if (weaponInventory->currentIndex == WeaponInventory::PRIMARY) ChangeWeaponToSecondary();
    else ChangeWeaponToPrimary();
}

void ShooterInput::ToggleProjectile() {
    if (!isAllowControl() || !weaponInventory) return;
    if (weaponInventory->currentIndex == WeaponInventory::PROJECTILE) ChangeWeaponToSecondary();
    else ChangeWeaponToProjectile();
}

void ShooterInput::ToggleAim() {
    if (isAllowControl()) SetAim(!isAiming);
}

void ShooterInput::ToggleCrouch() {
    if (isAllowControl()) SetCrouch(!locomotion->isCrouching && !locomotion->isInWater);
}

void ShooterInput::Reload() {
    if (isAllowControl() && weapon && weapon->weaponProcess && !weapon->weaponProcess->isReloading) weapon->weaponProcess->CheckReload();
}

void ShooterInput::Jump() {
    if (isAllowControl()) JumpOrStandUp();
}

// ---- In shooter mode

void ShooterInput::ProcessAim() {
    const float change = Clock::delta() / aimDuration;
    aimTime = std::clamp(aimTime + (inputShoot || inputAim ? change : -change), 0.f, 1.f);
    const bool isRaised = inputShoot || aimTime > 0.01f;
    if (characterController->modelController) characterController->modelController->SetAiming(isRaised);
    if (std::exchange(previousAimStatus, isRaised) != isRaised) OnActionAim(isRaised);
}

void ShooterInput::ProcessReload() {
    if (inputReload) Reload();
}

// Even the shortest tap fires, though the finger may be gone before the weapon is raised.
void ShooterInput::ProcessShoot() {
    constexpr float RAISED_ENOUGH = 0.2f;
    if (!inputShoot || aimTime < RAISED_ENOUGH) return;
    isButtonShotDue = isKeyShotDue = false;
    if (weapon) weapon->CheckAndShoot();
}

}  // namespace game
