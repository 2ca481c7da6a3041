#pragma once

#include "game/combat/WeaponVO.h"

namespace game {

// Stands on what is seen of a weapon, and makes it work.
class WeaponController : public Component {
    EXPOSE(WeaponController, Component)
public:
    Shared<WeaponVO> weapon;

    virtual void SetWeaponSlot(const Shared<WeaponVO>& p_weapon) { weapon = p_weapon; }
    virtual int GetWeaponIdForAnim() const { return 0; }  // how it is held
};

}  // namespace game
