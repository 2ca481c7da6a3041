/*
 * Passes a request to shoot on to the weapon's slot process, and returns false while none is
 * assigned.
 */
#pragma once

#include "game/combat/WeaponController.h"
#include "game/combat/WeaponSlotProcess.h"

namespace game {

// A weapon that shoots.
class RangeWeaponController : public WeaponController {
    EXPOSE(RangeWeaponController, WeaponController)
public:
    Shared<WeaponSlotProcess> weaponProcess;

    bool CheckAndShoot() { return weaponProcess && weaponProcess->CheckAndShoot(); }
};

}  // namespace game
