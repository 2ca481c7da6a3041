#include "game/world/player/WorldPlayerInput.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(WorldPlayerInput)

void WorldPlayerInput::Init() {
    CharacterBaseInput::Init();
    isAllowMouseTouchControl = false;
    playerController = object().Get<WorldPlayerController>();
}

void WorldPlayerInput::SetRaycast(LayerMask p_mask, float p_distance) {
    raycastMask = p_mask;
    if (p_distance > 0) raycastRange = p_distance;
}

void WorldPlayerInput::OnFrame() {
    CharacterBaseInput::OnFrame();
    if (!isAllowControl) return;
    UpdateAiming();
    UpdateCrouching();
    if (playerController && playerController->isShooterMode) UpdateChangeWeapon();
}

void WorldPlayerInput::UpdateAiming() {
    if (!camera) return;
    ray = camera->ViewportToRay({0.5f, 0.5f});
    hitInfo = Physics::CastRay(ray, raycastRange, raycastMask);
    if (!hitInfo) hitInfo.point = ray.At(raycastRange);
    ShootByItself();
    if (weapon && weapon->weaponProcess) weapon->weaponProcess->SetAimTarget(hitInfo.point);
}

// It begins at an enemy and ends at anything that is no player.
void WorldPlayerInput::ShootByItself() {
    const Ref<PlayerBaseController> player = hitInfo ? hitInfo.collider->object().Get<PlayerBaseController>() : nullptr;
    if (player.As<AIEnemyController>()) isAutoShooting = inputShoot = true;
    else if (!player && isAutoShooting) isAutoShooting = inputShoot = false;
}

void WorldPlayerInput::UpdateCrouching() {
    const bool isCrouching = inputCrouch || CheckCrouching();
    locomotion->SetManualCrouching(isCrouching);
    OnActionCrouch(isCrouching);
}

void WorldPlayerInput::UpdateChangeWeapon() {
    if (InputController::isUsingInputText()) return;
    for (const int index : {0, 1, 2})
        if (Input::IsDown(static_cast<KeyCode>(static_cast<int>(KeyCode::DIGIT_1) + index))) ChangeWeapon(index);
}

void WorldPlayerInput::ChangeWeapon(int p_index) {
    weaponIndex = p_index;
    if (weaponInventory) weaponInventory->ChangeWeapon(p_index, false);
}

// ---- In shooter mode

void WorldPlayerInput::ProcessAim() {
    const float change = Clock::delta() / aimDuration;
    aimTime = std::clamp(aimTime + (inputShoot || inputAim ? change : -change), 0.f, 1.f);
    const bool isRaised = inputShoot || aimTime > 0.01f;
    if (characterController->modelController) characterController->modelController->SetAiming(isRaised);
    if (std::exchange(previousAimStatus, isRaised) != isRaised) OnActionAim(isRaised);
}

void WorldPlayerInput::ProcessReload() {
    if (inputReload && weapon->weaponProcess && !weapon->weaponProcess->isReloading) weapon->weaponProcess->CheckReload();
}

void WorldPlayerInput::ProcessShoot() {
    constexpr float RAISED_ENOUGH = 0.2f;
    if (inputShoot && aimTime >= RAISED_ENOUGH) weapon->CheckAndShoot();
}

}  // namespace game
