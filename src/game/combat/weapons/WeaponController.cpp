/*
 * Sets up the firing state once, advances it with each physics step and tears it down with the
 * object.
 */
#include "game/combat/weapons/WeaponController.h"

#include <utility>

#include "engine/object/Register.h"

namespace game {

REGISTER(WeaponController)

void WeaponController::Init() {
    if (!std::exchange(isInited, true)) weaponProcess->Init(weaponVO);
}

void WeaponController::SetOwner(const std::string& p_owner) { owner = weaponProcess->owner = p_owner; }

void WeaponController::SetWeaponSlot(const Shared<WeaponVO>& p_weapon) {
    if (p_weapon && p_weapon->weaponSetting) SetWeaponSlot(p_weapon->weaponSetting);
}

void WeaponController::OnPhysicsStep() {
    if (weaponProcess) process()->OnPhysicsStep();
}

void WeaponController::CallDestroy() {
    if (!weaponProcess) return;
    // The member is already null when the teardown starts, so a repeated call, such as the one
    // from OnDestroy, returns at the check above.
    std::exchange(weaponProcess, nullptr)->CallDestroy();
    weaponModel = nullptr;
    weaponVO = nullptr;
    object().Destroy();
}

}  // namespace game
