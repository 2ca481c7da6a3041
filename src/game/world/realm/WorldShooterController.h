#pragma once

#include "engine/object/Component.h"
#include "game/combat/weapons/WeaponVO.h"

namespace game {

// Keeps the weapons that the player has chosen in the avatar editor, for playing with them in a realm.
class WorldShooterController : public Component {
    EXPOSE(WorldShooterController, Component)
public:
    Shared<WeaponVO> primaryWeapon, secondaryWeapon, projectileWeapon;  // none where he has chosen none

    virtual void SetPrimaryWeapon(const Shared<WeaponVO>& p_weapon) { primaryWeapon = p_weapon; }
    virtual void SetSecondaryWeapon(const Shared<WeaponVO>& p_weapon) { secondaryWeapon = p_weapon; }
    virtual void SetProjectileWeapon(const Shared<WeaponVO>& p_weapon) { projectileWeapon = p_weapon; }
};

}  // namespace game
