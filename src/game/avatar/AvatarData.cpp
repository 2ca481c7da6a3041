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

// ---- Worn items

bool AvatarData::HasItem(const Shared<AccessoriesVO>& p_item) const { return p_item && items && Contains(*items, p_item); }

bool AvatarData::AddItem(const Shared<AccessoriesVO>& p_item, Items& p_removed) {
    p_removed.clear();
    if (!p_item || HasItem(p_item)) return false;
    if (!items) items.emplace();
    const auto isInTheWay = [&](const Shared<AccessoriesVO>& p_worn) {
        return std::ranges::any_of(p_worn->partTypes, [&](ModelPartType p_part) { return p_item->IsHasPart(p_part); });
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
    const auto found = std::ranges::find_if(*items, [&](const auto& p_item) { return p_item->IsHasPart(p_part); });
    return found == items->end() ? nullptr : *found;
}

Shared<AccessoriesVO> AvatarData::RemovePart(ModelPartType p_part) {
    const Shared<AccessoriesVO> item = GetAddedPart(p_part);
    if (item) std::erase(*items, item);
    return item;
}

// ---- Serialisation

Table AvatarData::ToSFSObject() const {
    Table table{{"c", character ? character->id : ""}, {"z", customization.ToSFSObject()}};
    if (!items) return table;
    Value::List ids;
    for (const auto& item : *items) ids.push_back(item->id);
    table["i"] = std::move(ids);
    return table;
}

Table AvatarData::Save() const {
    Table table = ToSFSObject();
    if (!character) table["c"] = nullptr;
    if (!items) table["i"] = nullptr;
    return table;
}

std::string AvatarData::SaveString() const { return ToJson(Save()); }

template <class T> static Shared<T> ItemNamed(const Value& p_id) {
    return p_id.Is<std::string>() ? ItemManager::GetItem<T>(p_id.As<std::string>()) : nullptr;
}

void AvatarData::Load(const Table& p_table) {
    Reset();
    character = ItemNamed<CharacterVO>(p_table.Find("c"));
    if (const Value& look = p_table.Find("z"); look.Is<Table>()) customization.Load(look.As<Table>());
    const Value& ids = p_table.Find("i");
    if (!ids.Is<Value::List>() || ids.As<Value::List>().empty()) return;
    items.emplace();
    for (const Value& id : ids.As<Value::List>())  // each item only once, since thousands would slow down every client that loads this avatar
        if (const auto item = ItemNamed<AccessoriesVO>(id); item && !HasItem(item)) items->push_back(item);
}

void AvatarData::Load(const std::string& p_text) {
    if (p_text.empty()) return;
    try {
        Load(ParseJson(p_text).As<Table>());
    } catch (const DataError&) {
        Reset();
    }
}

}  // namespace game
