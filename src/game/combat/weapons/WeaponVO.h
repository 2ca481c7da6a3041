#pragma once

#include "game/avatar/AvatarItems.h"
#include "game/combat/weapons/WeaponSlotSetting.h"

namespace game {

// How a type of weapon works. The records are in Data/WeaponSlotVO.
class WeaponSlotVO : public Asset {
    EXPOSE(WeaponSlotVO, Asset, setting, isNotAllowToChangeWhenZero)
public:
    Shared<WeaponSlotSetting> setting;
    bool isNotAllowToChangeWhenZero = false;  // the weapon cannot be held without ammunition

    AmmoType ammoType() const { return setting ? setting->ammoType : AmmoType::NONE; }
    int magazineAmmo() const { return setting ? setting->magazineAmmo : 0; }
};

// A weapon in the item catalogue.
class WeaponVO : public AccessoriesVO {
    EXPOSE(WeaponVO, AccessoriesVO, weaponSetting, defaultWeapon)
public:
    Shared<WeaponSlotVO> weaponSetting;
    Shared<ItemVO> defaultWeapon;
};

}  // namespace game
