#include "game/data/ShipData.h"

#include "engine/data/Json.h"
#include "game/data/ItemManager.h"

namespace game {

Table ShipData::Write(bool p_isWithBlocks) const {
    Table table{{"s", ship ? ship->id : ""}, {"d", data}};
    if (!items) return table;
    Value::List blocks;
    if (p_isWithBlocks)
        for (const auto& block : *items) blocks.push_back(block->ToSFSObject());
    table["i"] = std::move(blocks);
    return table;
}

std::string ShipData::SaveString() const { return ToJson(Save()); }

void ShipData::Load(const Table& p_table) {
    ship = ItemManager::GetItem<ShipVO>(p_table.Get<std::string>("s"));
    data = p_table.Get<std::string>("d");
    items.reset();
    const Value& blocks = p_table.Find("i");
    if (!blocks.Is<Value::List>() || blocks.As<Value::List>().empty()) return;
    items.emplace();
    for (const Value& stored : blocks.As<Value::List>())
        if (const auto block = BlockDAO::Load(stored.As<Table>())) items->push_back(block);
}

void ShipData::Load(const std::string& p_text) {
    if (!p_text.empty()) Load(ParseJson(p_text).As<Table>());
}

}  // namespace game
