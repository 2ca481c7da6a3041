#include "game/avatar/AvatarData.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "game/data/ItemManager.h"

namespace game {

void AvatarData::Reset() {
    character = nullptr;
    items.reset();
    customization.Reset();
}

// ---- Putting on and taking off

bool AvatarData::HasItem(const Shared<AccessoriesVO>& p_item) const {
    return p_item && items && std::find(items->begin(), items->end(), p_item) != items->end();
}

bool AvatarData::AddItem(const Shared<AccessoriesVO>& p_item, Items& p_removed) {
    p_removed.clear();
    if (!p_item || HasItem(p_item)) return false;
    if (!items) items.emplace();
    const auto isInTheWay = [&](const Shared<AccessoriesVO>& p_worn) {
        return std::any_of(p_worn->partTypes.begin(), p_worn->partTypes.end(), [&](ModelPartType p_part) { return p_item->IsHasPart(p_part); });
    };
    std::copy_if(items->begin(), items->end(), std::back_inserter(p_removed), isInTheWay);
    for (const auto& removed : p_removed) RemoveItem(removed);
    items->push_back(p_item);
    return true;
}

bool AvatarData::RemoveItem(const Shared<AccessoriesVO>& p_item) {
    if (!p_item || !items || items->empty()) return false;
    customization.RemovePartColor(p_item->partTypes);
    return std::erase(*items, p_item) > 0;
}

Shared<AccessoriesVO> AvatarData::GetAddedPart(ModelPartType p_part) const {
    if (!items) return nullptr;
    const auto found = std::find_if(items->begin(), items->end(), [&](const auto& p_item) { return p_item->IsHasPart(p_part); });
    return found == items->end() ? nullptr : *found;
}

Shared<AccessoriesVO> AvatarData::RemovePart(ModelPartType p_part) {
    const Shared<AccessoriesVO> item = GetAddedPart(p_part);
    if (item) std::erase(*items, item);
    return item;
}

// ---- Its form

Table AvatarData::ToSFSObject() const {
    Table table{{"c", character ? character->id : ""}, {"z", customization.ToTable()}};
    if (!items) return table;
    Value::List ids;
    for (const auto& item : *items) ids.push_back(item->id);
    table["i"] = std::move(ids);
    return table;
}

std::string AvatarData::SaveString() const {
    Table table = ToSFSObject();
    if (!character) table["c"] = nullptr;
    if (!items) table["i"] = nullptr;
    return ToJson(table);
}

void AvatarData::Load(const Table& p_table) {
    Reset();
    character = ItemManager::GetItem<CharacterVO>(p_table.Get<std::string>("c"));
    if (p_table.Has("z")) customization.Load(p_table.Get<Table>("z"));
    const Value& ids = p_table.Find("i");
    if (!ids.Is<Value::List>() || ids.As<Value::List>().empty()) return;
    items.emplace();
    for (const Value& id : ids.As<Value::List>())
        if (const auto item = ItemManager::GetItem<AccessoriesVO>(id.As<std::string>())) items->push_back(item);
}

void AvatarData::Load(const std::string& p_text) {
    if (p_text.empty()) return;
    Reset();  // also when it is no avatar
    Load(ParseJson(p_text).As<Table>());
}

}  // namespace game
