#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "game/data/ItemManager.h"

namespace game {

enum class InventoryActionStatus {
    SUCCESS = 1,
    NONE = 0,  // the item never runs out
    FAIL_NOT_FOUND = -1,
    FAIL_NOT_ENOUGH = -2,
    FAIL_FULL = -3,
    FAIL_UNKNOWN = -10,
};

// How many of one item an inventory holds. Units that differ from others of their kind have data of their own, the newest first.
class BasicInventoryItem : public Record {
public:
    std::string uniqueId;  // of something that is one of its kind; empty for all that can be stacked
    std::string itemId;
    int amount = 0;
    std::optional<std::vector<Table>> itemsData;  // none until some unit has data

    Shared<ItemVO> itemVO() const { return ItemManager::GetItem(itemId); }

    void AddItem(int p_amount) { amount += p_amount; }
    void AddItem(const Table& p_data);
    InventoryActionStatus Remove(int p_amount, bool p_removeDataFirst);  // otherwise only data that no unit is left for goes
    InventoryActionStatus GetItem(Table& p_data, bool p_removeItem);
    void ClearItem();

    // "i" the item, "a" the amount, "ii" the unique id, "d" the data.
    Table Save() const;
    virtual void Load(const Table& p_table);
};

}  // namespace game
