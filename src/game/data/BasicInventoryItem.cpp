/*
 * Keeps the amount of one item in step with the list of data that some of its units carry. The
 * list may be shorter than the amount, the rest being plain units. New data goes to the front, and
 * reading and removing start there as well.
 */
#include "game/data/BasicInventoryItem.h"

#include "game/net/SFSVariable.h"

#include <algorithm>

namespace game {

void BasicInventoryItem::AddItem(const Table& p_data) {
    ++amount;
    if (!itemsData) itemsData.emplace();
    itemsData->insert(itemsData->begin(), p_data);
}

InventoryActionStatus BasicInventoryItem::Remove(int p_amount, bool p_removeDataFirst) {
    if (amount < p_amount) return InventoryActionStatus::FAIL_NOT_ENOUGH;
    amount -= p_amount;
    if (itemsData) {
        // The amount is already reduced here. With 5 units, 2 of them with data, removing 4 leaves
        // 1: by default 2 - 1 = 1 data entry goes, while with data first both go, as the clamp
        // cuts 4 to 2.
        const int size = static_cast<int>(itemsData->size());
        itemsData->erase(itemsData->begin(), itemsData->begin() + std::clamp(p_removeDataFirst ? p_amount : size - amount, 0, size));
    }
    return InventoryActionStatus::SUCCESS;
}

InventoryActionStatus BasicInventoryItem::GetItem(Table& p_data, bool p_removeItem) {
    if (amount <= 0) return p_removeItem ? InventoryActionStatus::FAIL_NOT_ENOUGH : InventoryActionStatus::FAIL_NOT_FOUND;
    if (itemsData && !itemsData->empty()) p_data = itemsData->front();
    // Removing with data first drops the same front entry that was just copied.
    return p_removeItem ? Remove(1, true) : InventoryActionStatus::SUCCESS;
}

void BasicInventoryItem::ClearItem() {
    amount = 0;
    if (itemsData) itemsData->clear();
}

Table BasicInventoryItem::Save() const {
    Table table{{Key::ITEM_ID, itemId}, {Key::AMOUNT, amount}};
    if (!uniqueId.empty()) table[Key::UNIQUE_ID] = uniqueId;
    if (itemsData) table[Key::DATA] = Value::List(itemsData->begin(), itemsData->end());
    return table;
}

void BasicInventoryItem::Load(const Table& p_table) {
    itemId = p_table.Get<std::string>(Key::ITEM_ID);
    amount = p_table.Get<int>(Key::AMOUNT);
    uniqueId = p_table.Get(Key::UNIQUE_ID, uniqueId);
    if (p_table.Find(Key::DATA).Is<Value::List>()) itemsData = p_table.Get<std::vector<Table>>(Key::DATA);
}

}  // namespace game
