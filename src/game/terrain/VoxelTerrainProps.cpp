#include "game/terrain/VoxelTerrainProps.h"

#include <algorithm>
#include <charconv>

#include "engine/data/Text.h"
#include "engine/resources/Texts.h"
#include "game/core/DbLog.h"
#include "game/terrain/VoxelTerrainConfig.h"

namespace game {

const VoxelTerrainProps::List& VoxelTerrainProps::list() {
    LoadPropsFromFile();
    return props;
}

VoxelTerrainProps::List VoxelTerrainProps::GetProps(WorldPropType p_type) {
    List found = list();
    if (p_type != WorldPropType::ALL) std::erase_if(found, [p_type](const auto& p_prop) { return p_prop->type != p_type; });
    return found;
}

void VoxelTerrainProps::SetProps(List p_props) {
    if (list() == p_props) return;
    props = std::move(p_props);
    change.Set();
}

void VoxelTerrainProps::AddProp(const Shared<WorldPropInfo>& p_prop) {
    if (!p_prop) return;
    LoadPropsFromFile();
    props.push_back(p_prop);
    change.Set();
}

bool VoxelTerrainProps::RemoveProp(const Shared<WorldPropInfo>& p_prop) {
    LoadPropsFromFile();
    return RemovePropAt(static_cast<int>(std::ranges::find(props, p_prop) - props.begin()));
}

bool VoxelTerrainProps::RemovePropAt(int p_index) {
    if (p_index < 0 || p_index >= std::ssize(list())) return false;
    props.erase(props.begin() + p_index);
    change.Set();
    return true;
}

void VoxelTerrainProps::ClearAllProps(WorldPropType p_type) {
    Clear([p_type](const WorldPropInfo& p_prop) { return p_type == WorldPropType::ALL || p_prop.type == p_type; });
}
void VoxelTerrainProps::ClearAllPropsContainData(const std::string& p_text) {
    Clear([&](const WorldPropInfo& p_prop) { return p_prop.isHasData() && p_prop.data.find(p_text) != std::string::npos; });
}
void VoxelTerrainProps::Clear(const std::function<bool(const WorldPropInfo&)>& p_isMeant) {
    LoadPropsFromFile();
    if (std::erase_if(props, [&](const auto& p_prop) { return p_isMeant(*p_prop); }) > 0) change.Set();
}

// ---- The file has a line for each prop; that of a chunk begins with the asset index. An empty file means that there are no props.

void VoxelTerrainProps::LoadPropsFromFile() {
    if (std::exchange(isLoadedProp, true)) return;
    if (const auto own = VoxelTerrainConfig::ReadUpdatedData(fileName)) {
        if (LoadProps(*own)) return;
        DbLog::LogWarning(VoxelTerrainConfig::GetUpdatedPath(fileName) + " is damaged, and left alone.");
    }
    LoadProps(Texts::Find(VoxelTerrainConfig::GetResourcePath(fileName)).value_or(""));
}

// Reads the props. An invalid line only loses its own prop, which then has no type.
bool VoxelTerrainProps::LoadProps(const std::string& p_text) {
    std::vector<std::string_view> lines;
    if (!p_text.empty()) lines = Split(p_text, "\n");
    if (kind == Kind::CHUNK && !lines.empty()) {
        const std::string_view first = lines.front();
        if (std::from_chars(first.data(), first.data() + first.size(), propAssetIndex).ec != std::errc()) return false;
        lines.erase(lines.begin());
    }
    bool isKnown = kind == Kind::CHUNK || lines.empty();  // a chunk's file is recognised by its first line, a global one by any valid line
    List loaded;
    for (const std::string_view line : lines) {
        WorldPropInfo& prop = *loaded.emplace_back(std::make_shared<WorldPropInfo>());
        isKnown |= prop.Load(std::string(line));
        prop.isGlobalProp = kind == Kind::GLOBAL;
    }
    if (!isKnown) return false;
    props = std::move(loaded);
    return isLoadedProp = true;
}

std::string VoxelTerrainProps::SaveProps() {
    LoadPropsFromFile();  // loads the props that have not been read yet, or they would be lost
    std::vector<std::string> lines;
    if (kind == Kind::CHUNK && !props.empty()) lines.push_back(ToText(propAssetIndex));
    for (const auto& prop : props)
        if (kind == Kind::CHUNK || !prop->isNotSaving) lines.push_back(prop->Save());
    return Join(lines, "\n");
}

std::optional<std::string> VoxelTerrainProps::SavePropsToFile() {
    if (!change.isSet()) return std::nullopt;
    const std::string text = SaveProps();
    change.Save(VoxelTerrainConfig::GetUpdatedPath(fileName), text);
    return text;
}

}  // namespace game
