/*
 * Switches between filled weapon slots and notifies listeners after the index has changed.
 */
#include "game/combat/WeaponInventory.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WeaponInventory)

bool WeaponInventory::ChangeWeapon(int p_index, bool p_force) {
    if (p_index < 0 || p_index >= static_cast<int>(slots.size()) || !slots[static_cast<std::size_t>(p_index)]) return false;
    // Forcing repeats the event for the current slot.
    if (p_index == currentIndex && !p_force) return false;
    currentIndex = p_index;
    EventChangeWeapon(*this, p_index);
    return true;
}

}  // namespace game
