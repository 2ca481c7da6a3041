/*
 * Asset types that describe a weapon: one holds settings, the other is an accessory that refers to
 * them and to an item.
 */
#pragma once

#include "game/avatar/AvatarItems.h"

namespace game {

// How a weapon works.
class WeaponSlotVO : public Asset {
    EXPOSE(WeaponSlotVO, Asset, isNotAllowToChangeWhenZero)
public:
    bool isNotAllowToChangeWhenZero = false;
};

class WeaponVO : public AccessoriesVO {
    EXPOSE(WeaponVO, AccessoriesVO, weaponSetting, defaultWeapon)
public:
    Shared<WeaponSlotVO> weaponSetting;
    Shared<ItemVO> defaultWeapon;
};

}  // namespace game
