/*
 * Combines settings in two ways: Override takes over only the values that are defined, while Copy
 * replaces everything but a few fields.
 */
#include "game/combat/weapons/WeaponSlotSetting.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(BulletSetting)
REGISTER(WeaponSlotSetting)

void BulletSetting::Override(const BulletSetting& p_setting) {
    using Self = BulletSetting;
    if (p_setting.type != BulletMoveType::AUTO) type = p_setting.type;
    if (p_setting.time != BulletTimeType::NONE) time = p_setting.time;
    if (p_setting.hitCheck != BulletHitCheck::AUTO) hitCheck = p_setting.hitCheck;
    // Zero is a defined value: over a speed of 20, -1 leaves 20 but 0 gives 0.
    for (const auto number : {&Self::lifeTime, &Self::speed, &Self::rotationSpeed, &Self::damage, &Self::areaDamage, &Self::areaRadius,
                              &Self::shootForce, &Self::explosionForce, &Self::explosionRadius})
        if (p_setting.*number >= 0) this->*number = p_setting.*number;
}

void WeaponSlotSetting::Copy(const WeaponSlotSetting& p_source, bool p_checkBullet) {
    // Saved first, because the assignment below overwrites the fields that are then restored.
    const WeaponSlotSetting own = *this;
    *this = p_source;
    hitCheck = own.hitCheck;
    ammoType = own.ammoType;
    timeAnimTriggerShoot = own.timeAnimTriggerShoot;
    if (p_checkBullet && !bullet) bullet = own.bullet;
}

}  // namespace game
