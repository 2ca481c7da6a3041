#include "game/avatar/AvatarData.h"

#include <algorithm>
#include <cmath>

#include "engine/data/Json.h"
#include "game/data/ItemManager.h"

namespace game {

template <class T> static std::string IdOf(const Shared<T>& p_item) { return p_item ? p_item->id : ""; }

// Colors travel as 0xRRGGBB.
static int ToNumber(const Color& p_color) {
    const auto part = [](float p_part) { return static_cast<int>(std::nearbyint(std::clamp(p_part, 0.f, 1.f) * 255)); };
    return part(p_color.r) << 16 | part(p_color.g) << 8 | part(p_color.b);
}
Table AvatarCustomData::ToTable() const {
    return {{"s", IdOf(skin)},          {"f", IdOf(facePaint)},   {"b", bodyType}, {"h", ToNumber(hairColor)}, {"eb", ToNumber(eyebrowColor)},
            {"e", ToNumber(eyesColor)}, {"l", ToNumber(lipColor)}};
}

void AvatarCustomData::Load(const Table& p_table) {
    if (p_table.Has("s")) skin = ItemManager::GetItem<AvatarSkinVO>(p_table.Get<std::string>("s"));
    if (p_table.Has("f")) facePaint = ItemManager::GetItem<AvatarSkinVO>(p_table.Get<std::string>("f"));
    bodyType = p_table.Get("b", bodyType);
    const auto read = [&](const char* p_key, Color& p_color) {
        if (p_table.Has(p_key)) p_color = Color::FromRGB(p_table.Get<int>(p_key));
    };
    read("h", hairColor);
    read("eb", eyebrowColor);
    read("e", eyesColor);
    read("l", lipColor);
}

Table AvatarData::ToSFSObject() const {
    Table table{{"c", IdOf(character)}, {"z", customization.ToTable()}};
    if (!items) return table;
    Value::List ids;
    for (const auto& item : *items) ids.push_back(item->id);
    table["i"] = std::move(ids);
    return table;
}

std::string AvatarData::SaveString() const { return ToJson(ToSFSObject()); }

void AvatarData::Load(const Table& p_table) {
    character = ItemManager::GetItem<CharacterVO>(p_table.Get<std::string>("c"));
    customization.skin = customization.facePaint = nullptr;
    if (p_table.Has("z")) customization.Load(p_table.Get<Table>("z"));
    items.reset();
    const Value& ids = p_table.Find("i");
    if (!ids.Is<Value::List>() || ids.As<Value::List>().empty()) return;
    items.emplace();
    for (const Value& id : ids.As<Value::List>())
        if (const auto item = ItemManager::GetItem<AccessoriesVO>(id.As<std::string>())) items->push_back(item);
}

void AvatarData::Load(const std::string& p_text) {
    if (!p_text.empty()) Load(ParseJson(p_text).As<Table>());
}

}  // namespace game
