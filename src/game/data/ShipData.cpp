/*
 * Turns a ship into a table or JSON text and back, with Write behind both ToSFSObject and Save.
 */
#include "game/data/ShipData.h"

#include "engine/data/Json.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"

namespace game {

Table ShipData::Write(bool p_isWithBlocks) const {
    Table table{{Key::SHIP_MODEL, ship ? ship->id : ""}, {Key::SHIP_DATA, data}};
    if (!items) return table;
    Value::List blocks;
    if (p_isWithBlocks)
        for (const auto& block : *items) blocks.push_back(block->ToSFSObject());
    // A ship with blocks gets this key even when they are left out, as an empty list, which Load
    // reads as no blocks.
    table[Key::ITEM] = std::move(blocks);
    return table;
}

std::string ShipData::SaveString() const { return ToJson(Save()); }

void ShipData::Load(const Table& p_table) {
    ship = ItemManager::GetItem<ShipVO>(p_table.Get<std::string>(Key::SHIP_MODEL));
    data = p_table.Get<std::string>(Key::SHIP_DATA);
    items.reset();
    const Value& blocks = p_table.Find(Key::ITEM);
    if (!blocks.Is<Value::List>() || blocks.As<Value::List>().empty()) return;
    items.emplace();
    // Blocks for which BlockDAO::Load returns null are left out, so items may end up set but
    // empty.
    for (const Value& stored : blocks.As<Value::List>())
        if (const auto block = BlockDAO::Load(stored.As<Table>())) items->push_back(block);
}

void ShipData::Load(const std::string& p_text) {
    if (!p_text.empty()) Load(ParseJson(p_text).As<Table>());
}

}  // namespace game
