#include "game/world/shooter/ShooterInput.h"

#include <algorithm>

#include "engine/input/PlayKeys.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/LayerHelper.h"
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
    isAimSet = isShootSet = isReloadSet = isAutoShooting = isShotDue = false;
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
    hitInfo = FindAimedAt();
    if (!hitInfo) hitInfo.point = ray.At(raycastRange);
    ShootByItself();
    if (weapon && weapon->weaponProcess) weapon->weaponProcess->SetAimTarget(hitInfo.point);
}

// Looks past friends, since shots pass through them. The view is shifted to the right, so its ray may begin inside an enemy who stands very near.
Hit ShooterInput::FindAimedAt() const {
    constexpr float POINT = 0.01f;  // metres
    const auto isFriend = [this](const Hit& p_hit) {
        return playerController && playerController->IsSpared(p_hit.collider->object().Get<PlayerBaseController>());
    };
    for (const Ref<Collider>& around : Physics::FindInSphere(ray.origin, POINT, raycastMask, Triggers::IGNORE)) {
        const Ref<PlayerBaseController> player = around->object().Get<PlayerBaseController>();
        if (player && IsTarget(*player)) return {around->bounds().center(), -ray.direction, 0, around};
    }
    const Hit first = Physics::CastRay(ray, raycastRange, raycastMask, Triggers::IGNORE);
    if (!first || !isFriend(first)) return first;
    std::vector<Hit> hits = Physics::CastRayAll(ray, raycastRange, raycastMask, Triggers::IGNORE);
    std::erase_if(hits, isFriend);
    return hits.empty() ? Hit() : std::ranges::min(hits, {}, &Hit::distance);
}

// Auto-fire: starts when the crosshair meets an enemy, and ends when it meets anything but a player, or somebody out of reach. The camera also sees
// past an edge that the player stands behind. Behind a panel the toy rests, as the keys do.
void ShooterInput::ShootByItself() {
    const Ref<PlayerBaseController> player = hitInfo ? hitInfo.collider->object().Get<PlayerBaseController>() : nullptr;
    const bool isFree = player && !PlayKeys::areSuspended() && IsInReach(hitInfo.distance) && !IsCovered(hitInfo, GetToyPosition());
    if (!isFree) isAutoShooting = false;
    else if (IsTarget(*player)) isAutoShooting = true;
}

// No player is in reach of what is thrown, since only its thrower knows when it is worth one of the few.
bool ShooterInput::IsInReach(float p_distance) const {
    const Shared<WeaponSlotSetting> setting = weapon && weapon->weaponProcess ? weapon->weaponProcess->setting : nullptr;
    return setting && setting->ammoType != AmmoType::GRENADE && p_distance < setting->speed * setting->lifeTime;
}

// Returns the middle of the body at the height of a raised toy, which fires over a parapet.
Vector3 ShooterInput::GetToyPosition() const {
    constexpr float ABOVE_MIDDLE = 1.3f;  // times the height of the middle, also while crouching
    const Vector3 feet = object().position();
    return feet + (object().Get<Collider>()->bounds().center() - feet) * ABOVE_MIDDLE;
}

bool ShooterInput::IsCovered(const Hit& p_target, const Vector3& p_from) const {
    LayerMask cover = raycastMask;
    cover.Remove(LayerHelper::LAYER_PLAYER);
    cover.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    const Hit first = Physics::CastLine(p_from, p_target.point, cover, Triggers::IGNORE);
    return first && first.collider != p_target.collider;
}

bool ShooterInput::IsTarget(const PlayerBaseController& p_player) const { return dynamic_cast<const AIEnemyController*>(&p_player) != nullptr; }

void ShooterInput::UpdateCrouching() {
    const bool isCrouching = inputCrouch || CheckCrouching();
    locomotion->SetManualCrouching(isCrouching);
    OnActionCrouch(isCrouching);
}

// On-screen buttons, keys and the crosshair trigger the same actions, and each of them ends only what it has started itself.
void ShooterInput::UpdateWeapon() {
    isShotDue = isShotDue || isShootSet || (isArmed() && Input::IsHeld("Fire1"));
    inputShoot = isShotDue || isAutoShooting;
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
    isShotDue = isShotDue || p_shoot;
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
    isShotDue = false;
    if (weapon) weapon->CheckAndShoot();
}

}  // namespace game
