#pragma once

#include "engine/object/SceneObject.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

enum class AmmoType { NONE, PISTOL, RIFLE, SHOTGUN, SNIPER, RPG, GRENADE = 10 };

// TARGET homes in on a followed object, PHYSICS uses a rigid body, and all others fly straight.
enum class BulletMoveType { AUTO, DIRECTION, TARGET, PHYSICS, CUSTOM };
// What happens at the end of the life time: the projectile vanishes (LIFE_TIME), has reached its aim point and vanishes (HIT_TIME), or explodes
// (TRIGGER_TIME).
enum class BulletTimeType { NONE, LIFE_TIME, HIT_TIME, TRIGGER_TIME };
// PHYSICS detects hits with the projectile's collider, the others with a line cast along its path.
enum class BulletHitCheck { AUTO, RAYCAST, PHYSICS };

// How a projectile flies and what it does. In a weapon's setting, the first value of an enum or a negative number means that the value of the
// projectile's template applies.
struct BulletSetting : Record {
    EXPOSE(BulletSetting, Record, type, time, hitCheck, lifeTime, speed, rotationSpeed, damage, areaDamage, areaRadius, shootForce, explosionForce,
           explosionRadius)
public:
    BulletMoveType type = BulletMoveType::AUTO;
    BulletTimeType time = BulletTimeType::NONE;
    BulletHitCheck hitCheck = BulletHitCheck::AUTO;
    float lifeTime = 0;       // seconds
    float speed = 0;          // metres per second
    float rotationSpeed = 0;  // for homing: blend factor per second; 0 turns at once
    float damage = 0;         // of a direct hit; at 0 contacts are ignored
    float areaDamage = 0;     // at the center of the blast
    float areaRadius = 0;
    float shootForce = 0;  // the highest launch speed of a projectile with a rigid body
    float explosionForce = 0, explosionRadius = 0;

    void Override(const BulletSetting& p_setting);  // takes over the values that p_setting defines
};

// The settings of one type of weapon.
struct WeaponSlotSetting : BulletSetting {
    EXPOSE(WeaponSlotSetting, BulletSetting, bullet, magazineAmmo, ammoType, timeAnimTriggerShoot, timeAnimShoot, timeShoot, timeReload)
public:
    Ref<SceneObject> bullet;  // the projectile's template
    int magazineAmmo = 0;     // 0: unlimited, without a magazine
    AmmoType ammoType = AmmoType::NONE;

    // In seconds. The first three count from the start of a shot.
    float timeAnimTriggerShoot = 0;  // until the projectiles leave
    float timeAnimShoot = 0;         // until the shot is complete
    float timeShoot = 0;             // until the next shot may start
    float timeReload = 0;

    float fireRate() const { return Round(100 / timeShoot) / 100; }  // shots per second

    // Copies all but hitCheck, ammoType and timeAnimTriggerShoot. With p_checkBullet it keeps the projectile if p_source has none.
    void Copy(const WeaponSlotSetting& p_source, bool p_checkBullet);
};

}  // namespace game
