#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "game/data/ItemManager.h"

namespace game {

enum class InventoryActionStatus {
    SUCCESS = 1,
    NONE = 0,  // the amount of the item is unlimited
    FAIL_NOT_FOUND = -1,
    FAIL_NOT_ENOUGH = -2,
    FAIL_FULL = -3,
    FAIL_UNKNOWN = -10,
};

// The amount of one item in an inventory. Units that differ from others of their kind have data of their own, newest first.
class BasicInventoryItem : public Record {
public:
    std::string uniqueId;  // for unique items; empty for items that can be stacked
    std::string itemId;
    int amount = 0;
    std::optional<std::vector<Table>> itemsData;  // none until a unit has data

    Shared<ItemVO> itemVO() const { return ItemManager::GetItem(itemId); }

    void AddItem(int p_amount) { amount += p_amount; }
    void AddItem(const Table& p_data);
    InventoryActionStatus Remove(int p_amount, bool p_removeDataFirst);  // p_removeDataFirst: removes units with data first; otherwise last
    InventoryActionStatus GetItem(Table& p_data, bool p_removeItem);
    void ClearItem();

    // "i" the item, "a" the amount, "ii" the unique id, "d" the data.
    Table Save() const;
    virtual void Load(const Table& p_table);
};

}  // namespace game
