#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "game/combat/weapons/WeaponVO.h"

namespace game {

// A slot for one weapon.
struct WeaponInventorySlot : Record {
    EXPOSE(WeaponInventorySlot, Record, id, type, weapon)
public:
    std::string id;
    int type = 0;  // defined by its owner
    Shared<WeaponVO> weapon;

    AmmoType ammoType() const { return hasSetting() ? weapon->weaponSetting->ammoType() : AmmoType::NONE; }
    int magazineAmmo() const { return hasSetting() ? weapon->weaponSetting->magazineAmmo() : 0; }
    bool isNotAllowToChangeWhenZero() const { return !hasSetting() || weapon->weaponSetting->isNotAllowToChangeWhenZero; }

private:
    bool hasSetting() const { return weapon && weapon->weaponSetting; }
};

// The rounds of one type of ammunition: those in the magazine and those in reserve.
struct AmmoInventorySlot : Record {
    EXPOSE(AmmoInventorySlot, Record, id, type, isUnlimited, inventoryAmmo, remainAmmo)
public:
    Callback<void(AmmoInventorySlot&)> EventChange;

    std::string id;
    AmmoType type = AmmoType::NONE;
    bool isUnlimited = false;
    int inventoryAmmo = 0;  // in reserve
    int remainAmmo = 0;     // in the magazine

    int totalAmmo() const { return isUnlimited ? 999 : inventoryAmmo + remainAmmo; }

    void AddInventoryAmmo(int p_amount);
    void RemoveInventoryAmmo(int p_amount);
    void ReduceRemainAmmo(int p_amount);
    void Reload(int p_magazineAmmo);  // replaces the magazine; the rounds that were left in it are lost
};

// The weapons that a character carries, and their ammunition. One weapon is in hand. Lookups return -1 or null if nothing is found.
class WeaponInventory : public Component {
    EXPOSE(WeaponInventory, Component, owner, slots, ammoSlots, currentIndex)
public:
    static constexpr int PRIMARY = 0, SECONDARY = 1, PROJECTILE = 2;  // the slots that the shooter controls select

    // The arguments are the new slot, its index and its ammunition, or null, -1 and null when the weapon is unloaded.
    Callback<void(WeaponInventory&, const Shared<WeaponInventorySlot>&, int, const Shared<AmmoInventorySlot>&)> EventChangeWeapon;
    Callback<void(WeaponInventory&, AmmoInventorySlot&, bool p_isCurrent)> EventChangeAmmo;

    std::string owner;
    std::vector<Shared<WeaponInventorySlot>> slots;
    std::vector<Shared<AmmoInventorySlot>> ammoSlots;  // one for each type
    int currentIndex = -1;
    Shared<WeaponInventorySlot> currentWeapon;
    Shared<AmmoInventorySlot> currentAmmo;

    virtual void Init();
    virtual void SetOwner(const std::string& p_owner) { owner = p_owner; }
    virtual void CallDestroy() { EventChangeWeapon = nullptr; }

    // ---- Weapons
    Shared<WeaponInventorySlot> AddWeapon(const Shared<WeaponVO>& p_weapon, const std::string& p_slotId = "");  // also adds a magazine
    void RemoveWeapon(const Shared<WeaponVO>& p_weapon);
    void SetWeapon(int p_index, const Shared<WeaponVO>& p_weapon);  // fills its magazine from the rounds that there are

    // Return false if the slot is empty, lacks the ammunition that it needs, or is already current and p_force is not set.
    bool ChangeWeapon(int p_index, bool p_force);
    bool ChangeWeapon(std::string_view p_slotId, bool p_force) { return ChangeWeapon(GetSlotIndex(p_slotId), p_force); }
    bool ChangeToWeapon(std::string_view p_weaponId, bool p_force) { return ChangeWeapon(GetSlotIndexFromWeapon(p_weaponId), p_force); }
    void UnloadWeapon() { Select(-1); }
    bool CheckAutoChangeAvailableWeapon();  // puts away an empty weapon that must not be held without ammunition; returns whether it did

    int GetSlotIndex(std::string_view p_slotId) const;
    int GetSlotIndexFromWeapon(std::string_view p_weaponId) const;
    Shared<WeaponInventorySlot> GetSlotAt(int p_index) const;
    Shared<WeaponInventorySlot> GetSlot(std::string_view p_slotId) const { return GetSlotAt(GetSlotIndex(p_slotId)); }
    Shared<WeaponInventorySlot> GetSlot(AmmoType p_type) const;
    Shared<WeaponInventorySlot> GetSlotFromWeapon(std::string_view p_weaponId) const { return GetSlotAt(GetSlotIndexFromWeapon(p_weaponId)); }

    // ---- Ammunition
    int GetAmmoIndex(AmmoType p_type) const;
    Shared<AmmoInventorySlot> GetAmmo(AmmoType p_type) const;
    Shared<AmmoInventorySlot> GetAmmo(const Shared<WeaponInventorySlot>& p_slot) const { return p_slot ? GetAmmo(p_slot->ammoType()) : nullptr; }
    Shared<AmmoInventorySlot> GetAmmo(const Shared<WeaponVO>& p_weapon) const;

    virtual void AddAmmo(AmmoType p_type, int p_amount);
    virtual void AddCurrentAmmo(int p_amount);
    virtual void AddAmmoMagazies(AmmoType p_type, int p_magazines);
    virtual void AddCurrentAmmoMagazines(int p_magazines);
    virtual void AddAmmoFromWeapon(const Shared<WeaponVO>& p_weapon, int p_amount);  // a negative amount adds one magazine
    virtual void RemoveAmmo(AmmoType p_type, int p_amount);

    void OnCreate() override { Init(); }
    void OnDestroy() override { CallDestroy(); }

protected:
    virtual void OnAmmoSlotChange(AmmoInventorySlot& p_slot) { EventChangeAmmo(*this, p_slot, &p_slot == currentAmmo.get()); }

private:
    bool HasRounds(const Shared<WeaponInventorySlot>& p_slot) const;
    void Select(int p_index);
    void AddAmmoSlot(AmmoType p_type, int p_inReserve, int p_inMagazine);

    bool isInited = false;
};

}  // namespace game
