/*
 * Fills inventories with weapons built in code and checks how rounds are added, reloaded and used
 * up. MakeWeapon() builds the chain from WeaponVO to its setting, from which the inventory takes
 * the ammo type and the magazine size. Rounds are held in slots that can be asked for by weapon or
 * by ammo type.
 */
#include "game/combat/weapons/WeaponInventory.h"

#include <gtest/gtest.h>

#include "support/Make.h"

namespace game::weapon_inventory_test {

// p_needsRounds decides whether the weapon is barred from being chosen while it has no rounds.
Shared<WeaponVO> MakeWeapon(const std::string& p_id, AmmoType p_type, int p_magazine, bool p_needsRounds) {
    const Shared<WeaponVO> weapon = std::make_shared<WeaponVO>();
    weapon->id = p_id;
    weapon->weaponSetting = std::make_shared<WeaponSlotVO>();
    weapon->weaponSetting->isNotAllowToChangeWhenZero = p_needsRounds;
    weapon->weaponSetting->setting = std::make_shared<WeaponSlotSetting>();
    weapon->weaponSetting->setting->ammoType = p_type;
    weapon->weaponSetting->setting->magazineAmmo = p_magazine;
    return weapon;
}

TEST(WeaponInventoryTest, AWeaponAddedTwiceBringsASecondMagazine) {
    auto& inventory = SceneObject::Make("Player").Add<WeaponInventory>();
    const Shared<WeaponVO> rifle = MakeWeapon("rifle", AmmoType::RIFLE, 20, true);
    inventory.AddWeapon(rifle);
    inventory.AddWeapon(rifle);
    ASSERT_EQ(inventory.slots.size(), 1u);
    EXPECT_EQ(inventory.GetAmmo(rifle)->remainAmmo, 20);
    EXPECT_EQ(inventory.GetAmmo(rifle)->inventoryAmmo, 20);

    std::vector<bool> isCurrent;
    inventory.EventChangeAmmo = [&](WeaponInventory&, AmmoInventorySlot&, bool p_isCurrent) { isCurrent.push_back(p_isCurrent); };
    EXPECT_TRUE(inventory.ChangeToWeapon("rifle", false));
    // Two magazines of 20 join the 20 loaded and 20 reserve rounds, which makes 80. The rockets
    // belong to another slot than the current one, so their change is reported with false.
    inventory.AddAmmoMagazies(AmmoType::RIFLE, 2);
    inventory.AddAmmoMagazies(AmmoType::RPG, 2);
    EXPECT_EQ(inventory.currentAmmo->totalAmmo(), 80);
    EXPECT_EQ(inventory.GetAmmo(AmmoType::RPG)->totalAmmo(), 60) << "no weapon tells the size of these magazines";
    EXPECT_EQ(isCurrent, std::vector({true, false}));
}

TEST(WeaponInventoryTest, ReloadingReplacesTheMagazine) {
    // Each case starts with 5 rounds in a magazine of 30, and these are lost: a reserve of 100
    // ends at 70, not 75, and a reserve of 12 gives a magazine of 12, not 17.
    const struct {
        bool isUnlimited;
        int reserve, magazineAfter, reserveAfter;
    } CASES[] = {{false, 12, 12, 0}, {false, 100, 30, 70}, {true, 0, 30, 0}};
    for (const auto& [isUnlimited, reserve, magazineAfter, reserveAfter] : CASES) {
        AmmoInventorySlot ammo;
        ammo.isUnlimited = isUnlimited;
        ammo.inventoryAmmo = reserve;
        ammo.remainAmmo = 5;
        ammo.Reload(30);
        EXPECT_EQ(std::pair(ammo.remainAmmo, ammo.inventoryAmmo), std::pair(magazineAfter, reserveAfter));
    }
}

TEST(WeaponInventoryTest, AWeaponThatRunsDryGivesWay) {
    // The rifle at index 0 fires its one round. A launcher with a rocket is then preferred to the
    // empty pistol; without a rocket, the pistol is taken if it needs no rounds, and otherwise the
    // index becomes -1.
    const struct {
        bool pistolNeedsRounds;
        int rockets, expected;
    } CASES[] = {{false, 1, 2}, {false, 0, 1}, {true, 0, -1}};
    for (const auto& [pistolNeedsRounds, rockets, expected] : CASES) {
        auto& inventory = SceneObject::Make("Player").Add<WeaponInventory>();
        inventory.AddWeapon(MakeWeapon("rifle", AmmoType::RIFLE, 1, true));
        inventory.AddWeapon(MakeWeapon("pistol", AmmoType::PISTOL, 0, pistolNeedsRounds));
        inventory.AddWeapon(MakeWeapon("launcher", AmmoType::RPG, rockets, true));
        ASSERT_TRUE(inventory.ChangeWeapon(0, false));
        EXPECT_FALSE(inventory.CheckAutoChangeAvailableWeapon());
        inventory.currentAmmo->ReduceRemainAmmo(1);
        EXPECT_TRUE(inventory.CheckAutoChangeAvailableWeapon());
        EXPECT_EQ(inventory.currentIndex, expected);
        // The rifle needs rounds and has none, so there is no way back to it.
        EXPECT_FALSE(inventory.ChangeWeapon(0, true));
    }
}

}  // namespace game::weapon_inventory_test
