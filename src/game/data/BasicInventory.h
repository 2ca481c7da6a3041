/*
 * Keeps a map of entries by id and, beside the amounts in it, a count of occupied slots that
 * limits what can be added. Adding and removing by item id change the entry and the count together
 * and then notify the derived class, whereas setting an amount leaves the count alone. Unique
 * entries lie in two maps that share the same object, so listing and saving need to walk only the
 * main one. Loading builds entries and passes them through the overload for loaded entries, then
 * restores the stored count and slot limit over whatever the additions produced.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <map>
#include <string>
#include <vector>

#include "engine/data/Json.h"
#include "game/data/BasicInventoryItem.h"
#include "game/net/SFSVariable.h"

namespace game {

// The amounts of items, with a limited number of slots. Each change calls NotifyItemAmountChanged, in which derived inventories raise their events.
// Unique items, such as pets, have separate entries under their unique ids.
template <class T> class BasicInventory {
public:
    virtual ~BasicInventory() = default;

    const std::map<std::string, Shared<T>>& allItems() const { return items; }
    std::int64_t totalItems() const { return total; }
    // The total can exceed the limit, through loaded entries or a lowered limit, so equality would
    // not be enough here.
    bool isFull() const { return total >= maxSlots; }
    // Lowering the limit below the total removes nothing; it only makes the adding methods that
    // check for room refuse until enough units are gone.
    void SetMaxSlots(int p_max) { maxSlots = p_max; }

    // The slot limit survives a reset. Clearing sends no notification of its own, so a derived
    // class that shows amounts has to refresh them itself.
    void Reset(bool p_loadDefaultItems) {
        items.clear();
        uniqueItems.clear();
        total = 0;
        if (p_loadDefaultItems) LoadDefault();
    }

    // ---- Changes. Setting an amount does not change the total.
    InventoryActionStatus SetItem(const std::string& p_itemId, int p_amount);
    InventoryActionStatus SetItem(const Shared<ItemVO>& p_item, int p_amount) { return SetItem(IdOf(p_item), p_amount); }
    InventoryActionStatus AddItem(const std::string& p_itemId, int p_amount, bool p_autoReduceAmountToFit);
    InventoryActionStatus AddItem(const Shared<ItemVO>& p_item, int p_amount) { return AddItem(IdOf(p_item), p_amount, true); }
    InventoryActionStatus AddItem(const std::string& p_itemId, const Table& p_data);  // a unit with data of its own
    void AddItem(const Shared<T>& p_entry);                                           // adds a loaded entry, even beyond the number of slots
    // Adds one unit per id, so an id listed twice counts twice. Statuses are dropped: once the
    // slots run out, the remaining ids are skipped without a sign to the caller.
    void AddItems(const std::vector<std::string>& p_itemIds) {
        for (const std::string& id : p_itemIds) AddItem(id, 1, true);
    }
    InventoryActionStatus RemoveItem(const std::string& p_itemId, int p_amount, bool p_removeEntityIfZero);
    InventoryActionStatus RemoveItem(const Shared<ItemVO>& p_item, int p_amount, bool p_removeEntityIfZero) {
        return RemoveItem(IdOf(p_item), p_amount, p_removeEntityIfZero);
    }
    InventoryActionStatus RemoveUniqueItem(const std::string& p_uniqueId);
    void RemoveItems(const std::vector<std::string>& p_itemIds, bool p_removeEntityIfZero) {
        for (const std::string& id : p_itemIds) RemoveItem(id, 1, p_removeEntityIfZero);
    }
    void ClearItem(const std::string& p_itemId, bool p_removeEntity);

    // Reads the data of one unit, or removes the unit as well.
    InventoryActionStatus GetItem(const std::string& p_itemId, Table& p_data, bool p_removeItem, bool p_removeEntityIfZero);

    // ---- Queries
    int GetItemAmount(const std::string& p_itemId) const {
        // Uses find instead of the index operator, which would insert a null entry for an unknown
        // id and is not available on a const map.
        const auto found = items.find(p_itemId);
        return found == items.end() ? 0 : found->second->amount;
    }
    int GetItemAmount(const Shared<ItemVO>& p_item) const { return GetItemAmount(IdOf(p_item)); }
    int GetItemAmount(ItemType p_type) const {
        int amount = 0;
        for (const Shared<T>& entry : GetListItemAmount({p_type}, false)) amount += entry->amount;
        return amount;
    }
    // A missing entry counts as zero, so asking for an amount of 0 succeeds even for an item that
    // was never added.
    bool HasItem(const std::string& p_itemId, int p_amount) const { return GetItemAmount(p_itemId) >= p_amount; }
    bool HasItem(const Shared<ItemVO>& p_item, int p_amount) const { return p_item && HasItem(p_item->id, p_amount); }
    // The two lists run in parallel. A shorter list of amounts throws std::out_of_range once its
    // end is reached, unless an earlier item was already lacking; an empty list of ids gives true.
    bool HasItems(const std::vector<std::string>& p_itemIds, const std::vector<int>& p_amounts) const {
        for (std::size_t i = 0; i < p_itemIds.size(); ++i)
            if (!HasItem(p_itemIds[i], p_amounts.at(i))) return false;
        return true;
    }
    std::vector<Shared<ItemVO>> GetListItem(const std::vector<ItemType>& p_types, bool p_includeZeroEntity) const {
        std::vector<Shared<ItemVO>> found;
        for (const Shared<T>& entry : GetListItemAmount(p_types, p_includeZeroEntity)) found.push_back(entry->itemVO());
        return found;
    }
    std::vector<Shared<T>> GetListItemAmount(const std::vector<ItemType>& p_types, bool p_includeZeroEntity) const;

    // ---- The stored form
    Table Save() const;
    std::string SaveString() const { return ToJson(Save()); }
    void Load(const Table& p_table);
    // Empty text means nothing was stored and leaves the inventory as it is.
    void Load(const std::string& p_text) {
        if (!p_text.empty()) Load(ParseJson(p_text).template As<Table>());
    }

protected:
    virtual void LoadDefault() {}
    // Called after the amount has changed. On removal the entry may already be gone from the map,
    // so overrides should read the argument and not look it up again.
    virtual void NotifyItemAmountChanged(const T&) {}

private:
    // A null item becomes an empty id, which SetItem and AddItem refuse with FAIL_NOT_FOUND.
    static std::string IdOf(const Shared<ItemVO>& p_item) { return p_item ? p_item->id : ""; }
    // Creates the entry with amount 0 on first use. Callers check for an empty id beforehand, or
    // an entry without an id would be stored and saved.
    T& Entry(const std::string& p_itemId) {
        Shared<T>& entry = items[p_itemId];
        if (!entry) (entry = std::make_shared<T>())->itemId = p_itemId;
        return *entry;
    }
    // Zero or negative when the inventory is full or overfilled, so callers compare with 1 and not
    // with 0 for equality.
    std::int64_t room() const { return maxSlots - total; }

    std::map<std::string, Shared<T>> items;  // by item id, or by unique id
    std::map<std::string, Shared<T>> uniqueItems;
    std::int64_t total = 0;  // the units that occupy slots
    // In effect unlimited until SetMaxSlots or Load sets a limit. Being 64 bits wide, the total
    // can pass this value without overflowing.
    std::int64_t maxSlots = std::numeric_limits<int>::max();
};

template <class T> InventoryActionStatus BasicInventory<T>::SetItem(const std::string& p_itemId, int p_amount) {
    if (p_itemId.empty() || p_amount < 0) return InventoryActionStatus::FAIL_NOT_FOUND;
    T& entry = Entry(p_itemId);
    entry.amount = p_amount;
    NotifyItemAmountChanged(entry);
    return InventoryActionStatus::SUCCESS;
}

// With 10 slots and a total of 7 there is room for 3. A request for 5 adds 3 and returns SUCCESS
// if it may be reduced, else it returns FAIL_FULL and changes nothing. A caller that needs to know
// how many units went in has to compare the amounts before and after.
template <class T> InventoryActionStatus BasicInventory<T>::AddItem(const std::string& p_itemId, int p_amount, bool p_autoReduceAmountToFit) {
    if (p_itemId.empty()) return InventoryActionStatus::FAIL_NOT_FOUND;
    const Shared<ItemVO> item = ItemManager::GetItem(p_itemId);
    const bool isUnlimited = item && item->isUnlimitedAmount;
    // Comes before the check for room, so an unlimited item that is already owned succeeds even in
    // a full inventory, without using another slot.
    if (isUnlimited && GetItemAmount(p_itemId) > 0) return InventoryActionStatus::SUCCESS;
    if (room() < 1 || (p_amount > room() && !p_autoReduceAmountToFit && !isUnlimited)) return InventoryActionStatus::FAIL_FULL;
    const int amount = static_cast<int>(std::min<std::int64_t>(p_amount, room()));
    total += amount;
    T& entry = Entry(p_itemId);
    entry.AddItem(amount);
    NotifyItemAmountChanged(entry);
    return InventoryActionStatus::SUCCESS;
}

template <class T> InventoryActionStatus BasicInventory<T>::AddItem(const std::string& p_itemId, const Table& p_data) {
    if (p_itemId.empty()) return InventoryActionStatus::FAIL_NOT_FOUND;
    if (room() < 1) return InventoryActionStatus::FAIL_FULL;
    ++total;
    T& entry = Entry(p_itemId);
    entry.AddItem(p_data);
    NotifyItemAmountChanged(entry);
    return InventoryActionStatus::SUCCESS;
}

// The entry itself is stored, not a copy, so later changes through the caller's pointer show in
// the inventory. Only entries without a unique id are notified.
template <class T> void BasicInventory<T>::AddItem(const Shared<T>& p_entry) {
    if (!p_entry) return;
    total += p_entry->amount;
    if (p_entry->uniqueId.empty()) {
        items[p_entry->itemId] = p_entry;
        NotifyItemAmountChanged(*p_entry);
    } else {
        items[p_entry->uniqueId] = uniqueItems[p_entry->uniqueId] = p_entry;
    }
}

// All or nothing: with 2 units held, a request for 3 fails and leaves the amount at 2. The total
// and the notification follow only on success.
template <class T> InventoryActionStatus BasicInventory<T>::RemoveItem(const std::string& p_itemId, int p_amount, bool p_removeEntityIfZero) {
    const Shared<ItemVO> item = ItemManager::GetItem(p_itemId);
    if (!item) return InventoryActionStatus::FAIL_NOT_FOUND;
    if (item->isUnlimitedAmount) return InventoryActionStatus::NONE;
    const auto found = items.find(p_itemId);
    if (found == items.end()) return InventoryActionStatus::FAIL_NOT_ENOUGH;
    // Shares ownership, since the erase below would otherwise destroy the entry before its amount
    // is used and notified.
    const Shared<T> entry = found->second;
    const InventoryActionStatus status = entry->Remove(p_amount, false);
    // Runs whatever the status was, so a leftover entry with amount 0 is also dropped when the
    // removal fails.
    if (p_removeEntityIfZero && entry->amount < 1) items.erase(found);
    if (status == InventoryActionStatus::SUCCESS) {
        total -= p_amount;
        NotifyItemAmountChanged(*entry);
    }
    return status;
}

// A unique item frees exactly one slot. Both maps must lose it, or it would still be listed and
// saved; no notification is sent.
template <class T> InventoryActionStatus BasicInventory<T>::RemoveUniqueItem(const std::string& p_uniqueId) {
    if (p_uniqueId.empty()) return InventoryActionStatus::FAIL_NOT_FOUND;
    if (uniqueItems.erase(p_uniqueId) == 0) return InventoryActionStatus::FAIL_NOT_ENOUGH;
    items.erase(p_uniqueId);
    --total;
    return InventoryActionStatus::SUCCESS;
}

template <class T> void BasicInventory<T>::ClearItem(const std::string& p_itemId, bool p_removeEntity) {
    const auto found = items.find(p_itemId);
    if (found == items.end()) return;
    // Keeps the entry alive for the notification, which comes after the erase.
    const Shared<T> entry = found->second;
    entry->ClearItem();
    if (p_removeEntity) items.erase(found);
    NotifyItemAmountChanged(*entry);
}

template <class T>
InventoryActionStatus BasicInventory<T>::GetItem(const std::string& p_itemId, Table& p_data, bool p_removeItem, bool p_removeEntityIfZero) {
    // Emptied first, so the caller gets no leftovers from an earlier call when the item is missing
    // or its unit has no data.
    p_data = {};
    const auto found = items.find(p_itemId);
    if (found == items.end()) return InventoryActionStatus::FAIL_NOT_ENOUGH;
    const InventoryActionStatus status = found->second->GetItem(p_data, p_removeItem);
    if (p_removeItem && p_removeEntityIfZero && found->second->amount < 1) items.erase(found);
    return status;
}

// Entries whose item is not known to ItemManager are left out. The result follows the order of the
// map keys and holds the inventory's own entries, so changing one changes the inventory.
template <class T> std::vector<Shared<T>> BasicInventory<T>::GetListItemAmount(const std::vector<ItemType>& p_types, bool p_includeZeroEntity) const {
    std::vector<Shared<T>> found;
    for (const auto& [id, entry] : items) {
        const Shared<ItemVO> item = entry->itemVO();
        const bool isFitting = item && Contains(p_types, item->itemType);
        if (isFitting && (entry->amount != 0 || p_includeZeroEntity)) found.push_back(entry);
    }
    return found;
}

// Entries with amount 0 are written too. The total is stored because it cannot be recomputed from
// the amounts: SetItem changes an amount without it.
template <class T> Table BasicInventory<T>::Save() const {
    Value::List entries;
    for (const auto& [id, entry] : items) entries.push_back(entry->Save());
    return {{"items", entries}, {Key::INVENTORY_TOTAL, total}, {Key::INVENTORY_SLOTS, maxSlots}};
}

// Adds to what is already there; call Reset first to replace the contents. Notifications go out
// during the loop, before the final total and limit are in place.
template <class T> void BasicInventory<T>::Load(const Table& p_table) {
    for (const Value& stored : p_table.Get<Value::List>("items", Value::List())) {
        const auto entry = std::make_shared<T>();
        entry->Load(stored.As<Table>());
        AddItem(Shared<T>(entry));
    }
    // Replaces the sum that AddItem built up. If SetItem had put 5 units in an otherwise empty
    // inventory, the stored total is 0: the loop counts 5 and this line returns it to 0. Without a
    // stored total, the sum stays.
    total = p_table.Get(Key::INVENTORY_TOTAL, total);
    maxSlots = p_table.Get(Key::INVENTORY_SLOTS, maxSlots);
}

}  // namespace game
