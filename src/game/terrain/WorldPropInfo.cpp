#include "game/terrain/WorldPropInfo.h"

#include "engine/data/Json.h"

namespace game {

Shared<WorldPropInfo> WorldPropInfo::Create(const std::string& p_line) {
    const auto prop = std::make_shared<WorldPropInfo>();
    prop->Load(p_line);
    return prop;
}

Table WorldPropInfo::SaveAsObject() const {
    Table line{{"t", type}, {"d", isHasData() ? Value(data) : Value()}, {"p", position}};
    if (scale != Vector3::ONE && scale != Vector3()) line["s"] = scale;
    if (rotation != Vector3()) line["r"] = rotation;
    return line;
}

std::string WorldPropInfo::Save() const { return ToJson(SaveAsObject()); }

bool WorldPropInfo::Load(const std::string& p_line) {
    try {
        const Table line = ParseJson(p_line).As<Table>();
        WorldPropInfo loaded = *this;
        loaded.type = line.Get("t", WorldPropType::NONE);
        loaded.data = line.Find("d").isAbsent() ? "" : line.Get<std::string>("d");
        loaded.position = line.Get("p", Vector3());
        loaded.scale = line.Get("s", Vector3::ONE);
        loaded.rotation = line.Get("r", rotation);
        *this = loaded;
        return true;
    } catch (const DataError&) {
        return false;
    }
}

std::optional<Table> WorldPropInfo::dataHashtable() const {
    try {
        if (isHastableData()) return ParseJson(data).As<Table>();
    } catch (const DataError&) {  // the text is not valid JSON
    }
    return std::nullopt;
}

}  // namespace game
