#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "game/combat/WeaponVO.h"

namespace game {

// The weapons that somebody carries, one of which is in his hand.
class WeaponInventory : public Component {
    EXPOSE(WeaponInventory, Component, slots)
public:
    Callback<void(WeaponInventory&, int)> EventChangeWeapon;

    std::vector<Shared<WeaponVO>> slots;  // primary, secondary, projectile
    int currentIndex = -1;                // none

    bool ChangeWeapon(int p_index, bool p_force);  // false when there is none, or when he has it already and it is not forced
};

}  // namespace game
