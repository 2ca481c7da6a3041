/*
 * Fires a weapon through simulated frames and checks where its bullets fly, whom they hit and when
 * they vanish. The fixture holds one weapon whose slot process gets its setting from a toy's
 * record; a test changes that setting, the aim or the event handlers, and then fires. Fire() hands
 * back the newest bullet of the BulletManager, and further frames let it move. Tests that expect a
 * bullet to disappear hold it by Ref, which becomes false when the object is gone.
 */
#include <gtest/gtest.h>

#include "engine/Frame.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"
#include "game/character/PlayerDataController.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/LayerHelper.h"
#include "support/Bodies.h"

namespace game::shooting_test {

// A weapon 1 m above the origin, which points along z.
class ShootingTest : public testing::Test {
protected:
    ShootingTest() {
        Use("Popper");
        Run(1);  // the first fire interval counts from time 0
    }
    void Use(const std::string& p_toy) {
        // The setting is copied, because tests write to process.setting and the record in the
        // assets must not change with it.
        process.Init(std::make_shared<WeaponSlotSetting>(*Assets::Find<WeaponSlotVO>("Data/WeaponSlotVO/" + p_toy)->setting));
    }
    static void Run(float p_seconds) {
        // Time starts at half a step, so that rounding in the sum can't add or lose a frame: 0.1 s
        // gives 0.01, 0.03, 0.05, 0.07 and 0.09, which is five frames.
        for (float time = 0.01f; time < p_seconds; time += 0.02f) Frame::Run(0.02f);
    }
    BulletController& Fire() {
        weapon.Shoot();
        // If the shot is still in progress, its bullet may come as late as timeAnimTriggerShoot;
        // one more frame makes sure that this moment has passed.
        if (process.isShooting) Run(process.setting->timeAnimTriggerShoot + 0.02f);
        // back() needs at least one bullet, so call Fire() only when the weapon can shoot.
        return *BulletManager::bullets().back();
    }
    // Returns the name of the last collider the weapon was asked about during 0.1 s of flight, or
    // an empty string if it was not asked.
    std::string HitByNextShot() {
        std::string name;
        weapon.EventBulletHit = [&name](auto, BulletController&, const Vector3&, Collider& p_hit, const Collision*) {
            name = p_hit.object().name;
            return BulletHitResponse::HIT;
        };
        Fire();
        Run(0.1f);
        // The handler refers to the local name, so it has to go before this function returns.
        weapon.EventBulletHit = {};
        return name;
    }

    RangeWeaponController& weapon =
        Make<RangeWeaponController>(R"({ "at": [0, 1, 0], "RangeWeaponController": { "weaponProcess": { "shootPoints": [{ "holder": "." }] } } })");
    // Declared after weapon, since members are initialised in this order and this one reads from
    // it. Both exist before the constructor's body calls Use().
    WeaponSlotProcess& process = *weapon.weaponProcess;
};

TEST_F(ShootingTest, AShotRunsThroughItsPhasesAndTheLastOneReloads) {
    using enum ShootReadiness;
    Use("Pie");
    const Shared<AmmoInventorySlot> ammo = std::make_shared<AmmoInventorySlot>();
    // One round is loaded and one is in reserve. The first shot starts a reload that takes the
    // reserve, and the second shot leaves nothing.
    ammo->remainAmmo = ammo->inventoryAmmo = 1;
    process.SetInventoryAmmo(ammo);
    ASSERT_TRUE(weapon.CheckAndShoot());
    Run(0.2f);
    EXPECT_TRUE(BulletManager::bullets().empty()) << "the arm is still on its way";
    Run(0.2f);
    EXPECT_EQ(BulletManager::bullets().size(), 1u);
    EXPECT_FALSE(process.isReloading) << "not before the shot is complete";
    EXPECT_EQ(process.IsShootReady(), BUSY);
    Run(0.6f);
    EXPECT_EQ(process.IsShootReady(), RELOADING);
    Run(3);
    weapon.EventCheckAllowShoot = [](RangeWeaponController&, WeaponSlotProcess&) { return false; };
    EXPECT_EQ(process.CheckAndShoot(), VETOED);
    // Shoot() fires although the handler still returns false. That spends the last round, and
    // EMPTY then takes precedence over VETOED.
    weapon.Shoot();
    Run(5);
    EXPECT_EQ(process.CheckAndShoot(), EMPTY) << "the reserve is used up";
}

TEST_F(ShootingTest, ASettingWithoutAProjectileKeepsTheWeaponsAndLeavesItsRecordAlone) {
    const auto record = Assets::Find<WeaponSlotVO>("Data/WeaponSlotVO/Popper");
    const float damage = record->setting->damage;
    // Apart from its damage this setting has default values, so Fire() gets a bullet only if
    // SetConfig() keeps the projectile the weapon had.
    const Shared<WeaponSlotSetting> stronger = std::make_shared<WeaponSlotSetting>();
    stronger->damage = 99;
    // Here the record itself goes to Init(), not a copy as in Use(). If SetConfig() wrote into the
    // setting in use, the record's damage would become 99.
    process.Init(record);
    process.SetConfig(stronger);
    EXPECT_EQ(Fire().move.damage, 99);
    EXPECT_EQ(record->setting->damage, damage);
}

TEST_F(ShootingTest, AWeaponMayBeDroppedInTheMiddleOfItsShot) {
    weapon.EventAnimReload = [&] { weapon.CallDestroy(); };
    // Firing the only round leads to a reload, whose event destroys the weapon from within its own
    // code. The second call comes before another frame has run and must be refused.
    process.remainAmmo = 1;
    const Ref<RangeWeaponController> dropped = &weapon;
    weapon.CheckAndShoot();
    EXPECT_FALSE(weapon.CheckAndShoot());
    Run(0.1f);
    EXPECT_FALSE(dropped);
    EXPECT_EQ(BulletManager::bullets().size(), 1u) << "it flies on";
}

TEST_F(ShootingTest, AProjectileGoesOffWhereItsShooterSaysItHit) {
    MakeBox("Volume", {0, 1, 2}, {2, 2, 0.1f}).isTrigger = true;
    MakeBox("Friend", {0, 1, 4}, {2, 2, 0.1f});
    MakeBox("Crate", {0, 1, 4.5f}, {2, 2, 0.1f}).object().layer = LayerHelper::LAYER_OBJECT;
    std::vector<std::string> asked;
    weapon.EventBulletHit = [&](auto, BulletController&, const Vector3&, Collider& p_hit, const Collision*) {
        // emplace_back() returns the new element, so this line notes the name and compares it at
        // once. The trigger volume at z = 2 never gets here: bullets pass it without asking.
        return asked.emplace_back(p_hit.object().name) == "Friend" ? BulletHitResponse::PASS : BulletHitResponse::HIT;
    };
    const Ref<BulletController> bullet = &Fire();
    Run(0.4f);
    EXPECT_EQ(asked, (std::vector<std::string>{"Friend", "Crate"}));
    // The crate's near face is at 4.5 - 0.1 / 2 = 4.45.
    EXPECT_NEAR(bullet->object().position().z, 4.45f, 0.02f) << "in the step in which it has passed the friend";
    EXPECT_LT(bullet->object().Find("Splinters(Clone)")->forward().z, -0.99f) << "the effect for wood, off the surface";
    Run(1);
    EXPECT_FALSE(bullet);
    EXPECT_TRUE(BulletManager::bullets().empty());
}

// The spider reaches from z = -0.5 to 0.5, so the muzzle at 0 is already inside it and the bullet
// meets no near face on its way. The shooter ends at -0.6 and does not touch the spider.
TEST_F(ShootingTest, HitsWhoeverStandsAtTheMuzzle) {
    weapon.object().SetParent(&MakeBox("Shooter", {0, 1, -0.9f}, {0.6f, 1.8f, 0.6f}).object());
    MakeBox("Spider", {0, 1, 0}, Vector3::ONE);
    EXPECT_EQ(HitByNextShot(), "Spider");
}

// Now the shooter reaches from z = -0.7 to -0.1 and overlaps the box around the muzzle, which
// begins at -0.5. The component on that box decides: the companion is passed and the wall behind
// is hit, while the enemy is hit itself.
TEST_F(ShootingTest, OfThoseWhomTheShooterStandsInsideOnlyEnemiesAreHit) {
    weapon.object().SetParent(&MakeBox("Shooter", {0, 1, -0.4f}, {0.6f, 1.8f, 0.6f}).object());
    SceneObject& companion = MakeBox("Friend", {0, 1, 0}, Vector3::ONE).object();
    companion.Add<PlayerDataController>();
    MakeBox("Wall", {0, 1, 0.8f}, {4, 4, 0.4f});
    EXPECT_EQ(HitByNextShot(), "Wall");
    companion.SetActive(false);
    MakeBox("Spider", {0, 1, 0}, Vector3::ONE).object().Add<AIEnemyController>();
    EXPECT_EQ(HitByNextShot(), "Spider");
}

TEST_F(ShootingTest, AWallBesideTheShooterStopsNoShots) {
    weapon.object().SetParent(&MakeBox("Shooter", {-0.5f, 1, 0}, {0.6f, 1.8f, 0.6f}).object());
    // The wall covers x from -0.2 to 0.8 and z from -2 to 2, so the muzzle is inside it. On the
    // direct line to the aim point the bullet is at x = -0.11 when z is 2, still within the wall,
    // and must come out at the far end.
    MakeBox("Wall", {0.3f, 1, 0}, {1, 2, 4});
    process.SetAimTarget({-0.5f, 1, 9});
    const Ref<BulletController> bullet = &Fire();
    Run(0.1f);
    EXPECT_GT(bullet->object().position().z, 3);
}

TEST_F(ShootingTest, AProjectileWithAMarkOfItsOwnKeepsItOnAnySurface) {
    MakeBox("Wall", {0, 1, 3}, {2, 2, 0.1f});
    Use("Bubbler");
    BulletController& bullet = Fire();
    Run(0.3f);
    EXPECT_TRUE(bullet.object().Find("Foam(Clone)"));
}

TEST_F(ShootingTest, FliesByItsRules) {
    using enum BulletMoveType;
    using enum BulletTimeType;
    // At speed 10 a bullet covers 9 m in 0.9 s, along z or towards the prey's new place on the x
    // axis. With HIT_TIME it has reached the aim point 20 m away by then, which that speed would
    // not allow.
    const struct {
        BulletMoveType type;
        BulletTimeType time;
        Vector3 expected;
    } CASES[] = {{DIRECTION, LIFE_TIME, {0, 1, 9}}, {TARGET, LIFE_TIME, {9, 1, 0}}, {DIRECTION, HIT_TIME, {0, 1, 20}}};
    process.setting->speed = 10;
    process.setting->lifeTime = 1;
    for (const auto& [type, time, expected] : CASES) {
        process.setting->type = type;
        process.setting->time = time;
        SceneObject& prey = MakeAt("Prey", {0, 1, 20});
        process.SetAimTarget(prey);
        const Ref<BulletController> bullet = &Fire();
        // The prey moves after the shot, so a bullet that follows it can be told from one that
        // keeps its first aim.
        prey.SetPosition({20, 1, 0});
        Run(0.9f);
        EXPECT_LT(Distance(bullet->object().position(), expected), 0.3f) << Describe(bullet->object().position());
        Run(0.2f);
        EXPECT_FALSE(bullet);
    }
}

TEST_F(ShootingTest, WhatIsThrownBouncesAndBurstsNearItsAimPoint) {
    MakeFloor();
    SceneObject& crate = MakeBox("Crate", {1.5f, 0.5f, 10}, Vector3::ONE).object();
    crate.Add<RigidBody>().mass = 20;
    MakeBox("Far", {9, 0.5f, 10}, Vector3::ONE);
    Use("Pie");
    process.SetHitLayerMask({LAYER_DEFAULT});
    process.SetAimTarget({0, 0, 10});
    std::vector<std::string> caught;
    // Collects whatever the blast catches. The box "Far" at x = 9 is out of its reach and must not
    // be in the list.
    weapon.EventBulletAreaHit = [&](auto, BulletController&, const Vector3&, Collider& p_hit, float) {
        caught.push_back(p_hit.object().name);
        return BulletHitResponse::HIT;
    };
    BulletController& pie = Fire();
    Run(0.9f);
    EXPECT_FALSE(pie.isDead) << "the floor does not set it off";
    Run(0.4f);
    const Vector3 burst = pie.object().position();
    Run(0.4f);
    EXPECT_NEAR(burst.z, 10, 1.5f);
    EXPECT_EQ(pie.object().position(), burst) << "its effect does not roll away";
    EXPECT_EQ(caught, (std::vector<std::string>{"Floor", "Crate"}));
    // The crate began at x = 1.5, and its RigidBody lets the blast push it away.
    EXPECT_GT(crate.position().x, 2);
}

}  // namespace game::shooting_test
