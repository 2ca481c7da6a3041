/*
 * Fills the player's inventory from the item definitions or from the server's list, and reports
 * changed amounts as PlayerManager events. The single instance is created and reset on first use,
 * and Load replaces its content at each call.
 */
#include "game/data/PlayerInventory.h"

#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSVariable.h"
#include "game/pets/PetManager.h"

namespace game {

void PlayerInventoryItem::Load(const Table& p_table) {
    BasicInventoryItem::Load(p_table);
    // Anything but a table under this key, or no key at all, leaves data untouched.
    if (p_table.Find(Key::DATA).Is<Table>()) data = p_table.Get<Table>(Key::DATA);
}

PlayerInventory& PlayerInventory::instance() {
    static PlayerInventory& inventory = *[] {
        DbLog::Log("===== INITIALISE PlayerInventory =====");
        auto* made = new PlayerInventory;
        // The reset goes through the pointer, because calling instance() again during its own
        // initialisation is undefined behaviour.
        made->Reset(true);
        return made;
    }();
    return inventory;
}

void PlayerInventory::LoadDefault() {
    for (const Shared<ItemVO>& item : ItemManager::items.all())
        if (item->defaultInventoryAmount > 0) AddItem(item, item->defaultInventoryAmount);
}

void PlayerInventory::Load(const Value::List& p_entries) {
    Reset(false);
    for (const Value& loaded : p_entries) {
        const auto entry = std::make_shared<PlayerInventoryItem>();
        entry->Load(loaded.As<Table>());
        AddItem(Shared<PlayerInventoryItem>(entry));
        // An entry with a unique id is also handed to PetManager, with the data read by
        // entry->Load above.
        if (!entry->uniqueId.empty()) PetManager::LoadEntry(entry->itemId, entry->uniqueId, entry->data);
    }
}

void PlayerInventory::NotifyItemAmountChanged(const PlayerInventoryItem& p_entry) {
    EventManager::DispatchEvent(PlayerManager::EVENT_INVENTORY_ITEM_UPDATE, p_entry.itemVO(), p_entry.amount);
}

}  // namespace game
