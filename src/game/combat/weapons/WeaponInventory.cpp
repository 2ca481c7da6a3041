/*
 * Keeps a character's weapons apart from their ammunition, which is pooled by type, so weapons of
 * the same type draw on the same rounds. Searches go through FindSlot and SlotAt, where -1 turns
 * into null, so a failed search reaches the caller without a special case. Switching weapons ends
 * in Select, which sets the index, the weapon and its ammunition together before it reports them.
 * Changes made through an ammunition slot's methods come back through OnAmmoSlotChange, which Init
 * or AddAmmoSlot connects.
 */
#include "game/combat/weapons/WeaponInventory.h"

#include <algorithm>
#include <utility>

#include "engine/object/Register.h"

namespace game {

REGISTER(WeaponInventorySlot)
REGISTER(AmmoInventorySlot)
REGISTER(WeaponInventory)

template <class Slot, class Condition> static int FindSlot(const std::vector<Shared<Slot>>& p_slots, const Condition& p_condition) {
    // Null entries are skipped here, so the conditions passed in may dereference their slot
    // without a test.
    const auto found = std::ranges::find_if(p_slots, [&](const Shared<Slot>& p_slot) { return p_slot && p_condition(p_slot); });
    return found == p_slots.end() ? -1 : static_cast<int>(found - p_slots.begin());
}

template <class Slot> static Shared<Slot> SlotAt(const std::vector<Shared<Slot>>& p_slots, int p_index) {
    return p_index >= 0 && p_index < std::ssize(p_slots) ? p_slots[static_cast<std::size_t>(p_index)] : nullptr;
}

void AmmoInventorySlot::AddInventoryAmmo(int p_amount) {
    inventoryAmmo += p_amount;
    EventChange(*this);
}

void AmmoInventorySlot::RemoveInventoryAmmo(int p_amount) {
    // Stops at zero: removing 8 from a reserve of 5 leaves 0. The magazine is not touched.
    inventoryAmmo = std::max(0, inventoryAmmo - p_amount);
    EventChange(*this);
}

void AmmoInventorySlot::ReduceRemainAmmo(int p_amount) {
    if (p_amount < 1) return;
    remainAmmo = std::max(0, remainAmmo - p_amount);
    EventChange(*this);
}

void AmmoInventorySlot::Reload(int p_magazineAmmo) {
    // With a magazine size of 30 and 12 in reserve, the magazine gets 12 and the reserve drops to
    // 0. An unlimited slot gets a full magazine and keeps its reserve as it is.
    remainAmmo = isUnlimited ? p_magazineAmmo : std::min(p_magazineAmmo, inventoryAmmo);
    if (!isUnlimited) inventoryAmmo -= remainAmmo;
    EventChange(*this);
}

void WeaponInventory::Init() {
    // A second call must not select the weapon again and repeat its event.
    if (std::exchange(isInited, true)) return;
    // Covers the slots that are already in the list. Those added later are connected in
    // AddAmmoSlot.
    for (const Shared<AmmoInventorySlot>& ammo : ammoSlots) ammo->EventChange = Call<&WeaponInventory::OnAmmoSlotChange>(this);
    // The force flag is needed because the index equals currentIndex, which would otherwise count
    // as no change and leave currentWeapon and currentAmmo unset. An index of -1 selects nothing
    // and sends no event.
    ChangeWeapon(currentIndex, true);
}

// ---- Weapons

Shared<WeaponInventorySlot> WeaponInventory::AddWeapon(const Shared<WeaponVO>& p_weapon, const std::string& p_slotId) {
    // A weapon that is already carried keeps its slot and slot id, and p_slotId is ignored. Only
    // its ammunition grows.
    if (!p_weapon) return nullptr;
    Shared<WeaponInventorySlot> slot = GetSlotFromWeapon(p_weapon->id);
    if (!slot) {
        slot = slots.emplace_back(std::make_shared<WeaponInventorySlot>());
        slot->id = p_slotId.empty() ? p_weapon->id : p_slotId;
        slot->weapon = p_weapon;
    }
    AddAmmoFromWeapon(p_weapon, -1);
    return slot;
}

void WeaponInventory::RemoveWeapon(const Shared<WeaponVO>& p_weapon) {
    // The ammunition slot stays, as it belongs to the type and not to the weapon.
    if (const int index = p_weapon ? GetSlotIndexFromWeapon(p_weapon->id) : -1; index >= 0) slots.erase(slots.begin() + index);
}

// Weapons that share a type of ammunition differ in their magazines.
void WeaponInventory::SetWeapon(int p_index, const Shared<WeaponVO>& p_weapon) {
    const Shared<WeaponInventorySlot> slot = GetSlotAt(p_index);
    slot->weapon = p_weapon;
    const Shared<AmmoInventorySlot> ammo = GetAmmo(slot);
    if (!ammo) return;
    // The loaded rounds go back to the reserve first, because Reload overwrites the magazine. With
    // 10 loaded, 25 in reserve and a new magazine of 30, the reserve becomes 35, then 30 are
    // loaded and 5 remain. Writing the field directly leaves Reload to send the one change event.
    ammo->inventoryAmmo += ammo->remainAmmo;
    ammo->Reload(slot->magazineAmmo());
}

bool WeaponInventory::ChangeWeapon(int p_index, bool p_force) {
    const Shared<WeaponInventorySlot> slot = GetSlotAt(p_index);
    if ((p_index == currentIndex && !p_force) || !slot || !slot->weapon) return false;
    // A weapon without a setting is refused here too: it counts as needing ammunition, and its
    // type NONE has no rounds.
    if (slot->isNotAllowToChangeWhenZero() && !HasRounds(slot)) return false;
    Select(p_index);
    return true;
}

bool WeaponInventory::CheckAutoChangeAvailableWeapon() {
    if (!currentWeapon || !currentWeapon->isNotAllowToChangeWhenZero() || HasRounds(currentWeapon)) return false;
    // Prefers the first slot with rounds, then the first weapon that may be held empty. Slots
    // without a weapon fail both searches. If both find nothing, index is -1 and Select leaves the
    // hands empty.
    int index = FindSlot(slots, [this](const auto& p_slot) { return HasRounds(p_slot); });
    if (index < 0) index = FindSlot(slots, [](const auto& p_slot) { return !p_slot->isNotAllowToChangeWhenZero(); });
    Select(index);
    return true;
}

bool WeaponInventory::HasRounds(const Shared<WeaponInventorySlot>& p_slot) const {
    const Shared<AmmoInventorySlot> ammo = GetAmmo(p_slot);
    // An unlimited slot passes even when both of its counts are 0, since totalAmmo gives a fixed
    // positive number for it.
    return ammo && ammo->totalAmmo() > 0;
}

void WeaponInventory::Select(int p_index) {
    // All three fields are set before the event, so a listener that reads the inventory sees the
    // new weapon.
    currentIndex = p_index;
    currentWeapon = GetSlotAt(p_index);
    currentAmmo = GetAmmo(currentWeapon);
    EventChangeWeapon(*this, currentWeapon, currentIndex, currentAmmo);
}

int WeaponInventory::GetSlotIndex(std::string_view p_slotId) const {
    return p_slotId.empty() ? -1 : FindSlot(slots, [&](const auto& p_slot) { return p_slot->id == p_slotId; });
}

int WeaponInventory::GetSlotIndexFromWeapon(std::string_view p_weaponId) const {
    return p_weaponId.empty() ? -1 : FindSlot(slots, [&](const auto& p_slot) { return p_slot->weapon && p_slot->weapon->id == p_weaponId; });
}

Shared<WeaponInventorySlot> WeaponInventory::GetSlotAt(int p_index) const { return SlotAt(slots, p_index); }

// If several weapons share the type, the first slot in the list is returned.
Shared<WeaponInventorySlot> WeaponInventory::GetSlot(AmmoType p_type) const {
    return p_type == AmmoType::NONE ? nullptr : GetSlotAt(FindSlot(slots, [&](const auto& p_slot) { return p_slot->ammoType() == p_type; }));
}

// ---- Ammunition

int WeaponInventory::GetAmmoIndex(AmmoType p_type) const {
    return p_type == AmmoType::NONE ? -1 : FindSlot(ammoSlots, [&](const auto& p_ammo) { return p_ammo->type == p_type; });
}

Shared<AmmoInventorySlot> WeaponInventory::GetAmmo(AmmoType p_type) const { return SlotAt(ammoSlots, GetAmmoIndex(p_type)); }

Shared<AmmoInventorySlot> WeaponInventory::GetAmmo(const Shared<WeaponVO>& p_weapon) const {
    return p_weapon && p_weapon->weaponSetting ? GetAmmo(p_weapon->weaponSetting->ammoType()) : nullptr;
}

// The first rounds of a type go to the reserve of a new slot and leave its magazine at 0, so they
// must be loaded by a reload.
void WeaponInventory::AddAmmo(AmmoType p_type, int p_amount) {
    if (p_amount < 1) return;
    if (const Shared<AmmoInventorySlot> ammo = GetAmmo(p_type)) ammo->AddInventoryAmmo(p_amount);
    else AddAmmoSlot(p_type, p_amount, 0);
}

void WeaponInventory::AddCurrentAmmo(int p_amount) {
    if (p_amount >= 1 && currentAmmo) currentAmmo->AddInventoryAmmo(p_amount);
}

void WeaponInventory::AddAmmoMagazies(AmmoType p_type, int p_magazines) {
    constexpr int DEFAULT_MAGAZINE = 30;
    const Shared<WeaponInventorySlot> slot = GetSlot(p_type);
    // Three magazines of a carried weapon that holds 12 add 36 rounds. If no carried weapon uses
    // the type, the default gives 90.
    if (p_magazines >= 1) AddAmmo(p_type, p_magazines * (slot ? slot->magazineAmmo() : DEFAULT_MAGAZINE));
}

void WeaponInventory::AddCurrentAmmoMagazines(int p_magazines) {
    // Select looks up currentAmmo from currentWeapon, so when there is ammunition there is also a
    // weapon to ask for its magazine size.
    if (p_magazines >= 1 && currentAmmo) currentAmmo->AddInventoryAmmo(p_magazines * currentWeapon->magazineAmmo());
}

void WeaponInventory::AddAmmoFromWeapon(const Shared<WeaponVO>& p_weapon, int p_amount) {
    if (!p_weapon || !p_weapon->weaponSetting) return;
    const int amount = p_amount < 0 ? p_weapon->weaponSetting->magazineAmmo() : p_amount;
    // A type that is already known gets the rounds in reserve. For a new type they go straight
    // into the magazine, so a first weapon comes loaded.
    if (const Shared<AmmoInventorySlot> ammo = GetAmmo(p_weapon)) ammo->AddInventoryAmmo(amount);
    else AddAmmoSlot(p_weapon->weaponSetting->ammoType(), 0, amount);
}

void WeaponInventory::RemoveAmmo(AmmoType p_type, int p_amount) {
    if (const Shared<AmmoInventorySlot> ammo = GetAmmo(p_type); ammo && p_amount >= 1) ammo->RemoveInventoryAmmo(p_amount);
}

void WeaponInventory::AddAmmoSlot(AmmoType p_type, int p_inReserve, int p_inMagazine) {
    if (p_type == AmmoType::NONE) return;  // weapons without ammunition never look for a slot
    AmmoInventorySlot& ammo = *ammoSlots.emplace_back(std::make_shared<AmmoInventorySlot>());
    ammo.type = p_type;
    ammo.inventoryAmmo = p_inReserve;
    ammo.remainAmmo = p_inMagazine;
    // The fields above were written directly, which sends no event, so the new slot is reported by
    // hand.
    ammo.EventChange = Call<&WeaponInventory::OnAmmoSlotChange>(this);
    OnAmmoSlotChange(ammo);
}

}  // namespace game
