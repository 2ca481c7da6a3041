/*
 * Converts the record of a prop to a line of JSON and back. Fields with default values are left
 * out to keep lines short, and data holds a JSON text of its own, which is parsed only on request.
 */
#include "game/terrain/WorldPropInfo.h"

#include "engine/data/Json.h"
#include "game/net/SFSVariable.h"

namespace game {

Shared<WorldPropInfo> WorldPropInfo::Create(const std::string& p_line) {
    const auto prop = std::make_shared<WorldPropInfo>();
    prop->Load(p_line);
    return prop;
}

Table WorldPropInfo::SaveAsObject() const {
    Table line{{Key::PROP_TYPE, type}, {Key::DATA, isHasData() ? Value(data) : Value()}, {Key::POSITION, position}};
    // A scale of zero is left out like a scale of one, so a new record reads both back as one.
    if (scale != Vector3::ONE && scale != Vector3()) line[Key::SCALE] = scale;
    if (rotation != Vector3()) line[Key::ROTATION] = rotation;
    return line;
}

std::string WorldPropInfo::Save() const { return ToJson(SaveAsObject()); }

bool WorldPropInfo::Load(const std::string& p_line) {
    try {
        const Table line = ParseJson(p_line).As<Table>();
        // Reading into a copy keeps the record whole if a later field throws. Members that are not
        // in the line keep their values.
        WorldPropInfo loaded = *this;
        loaded.type = line.Get(Key::PROP_TYPE, WorldPropType::NONE);
        loaded.data = line.Find(Key::DATA).isAbsent() ? "" : line.Get<std::string>(Key::DATA);
        loaded.position = line.Get(Key::POSITION, Vector3());
        loaded.scale = line.Get(Key::SCALE, Vector3::ONE);
        loaded.rotation = line.Get(Key::ROTATION, rotation);
        *this = loaded;
        return true;
    } catch (const DataError&) {
        return false;
    }
}

std::optional<Table> WorldPropInfo::dataHashtable() const {
    try {
        // The check looks only at the first character. Text such as "{abc" passes it, fails in the
        // parser and gives no table.
        if (isHastableData()) return ParseJson(data).As<Table>();
    } catch (const DataError&) {  // the text is not valid JSON
    }
    return std::nullopt;
}

}  // namespace game
