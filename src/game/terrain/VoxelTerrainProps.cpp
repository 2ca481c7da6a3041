#include "game/terrain/VoxelTerrainProps.h"

#include <algorithm>

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/resources/Texts.h"
#include "game/core/DbLog.h"
#include "game/terrain/VoxelTerrainConfig.h"

namespace game {

const VoxelTerrainProps::List& VoxelTerrainProps::list() {
    if (!std::exchange(isLoaded, true)) Load();
    return props;
}

VoxelTerrainProps::List VoxelTerrainProps::Get(WorldPropType p_type) {
    List found = list();
    if (p_type != WorldPropType::ALL) std::erase_if(found, [p_type](const auto& p_prop) { return p_prop->type != p_type; });
    return found;
}

void VoxelTerrainProps::Add(const Shared<WorldPropInfo>& p_prop) {
    list();
    props.push_back(p_prop);
    change.Set();
}

bool VoxelTerrainProps::Remove(const Shared<WorldPropInfo>& p_prop) {
    const auto found = std::find(list().begin(), list().end(), p_prop);
    if (found == props.end()) return false;
    props.erase(found);
    change.Set();
    return true;
}

void VoxelTerrainProps::ClearAll(WorldPropType p_type) {
    Clear([p_type](const WorldPropInfo& p_prop) { return p_type == WorldPropType::ALL || p_prop.type == p_type; });
}
void VoxelTerrainProps::ClearAllContaining(const std::string& p_text) {
    Clear([&](const WorldPropInfo& p_prop) { return p_prop.data.find(p_text) != std::string::npos; });
}
void VoxelTerrainProps::Clear(const std::function<bool(const WorldPropInfo&)>& p_isMeant) {
    list();
    if (std::erase_if(props, [&](const auto& p_prop) { return p_isMeant(*p_prop); }) > 0) change.Set();
}

// ---- The file: a line for each, below the asset index of a chunk's

void VoxelTerrainProps::Load() {
    const std::string path = VoxelTerrainConfig::GetUpdatedPath(fileName);
    if (Files::Exists(path)) {
        if (Load(Files::Read(path))) return;
        DbLog::LogWarning(path + " is damaged, and left alone.");
    }
    Load(Texts::Find(VoxelTerrainConfig::GetResourcePath(fileName)).value_or(""));
}

bool VoxelTerrainProps::Load(const std::string& p_text) {
    if (p_text.empty()) return true;
    auto lines = Split(p_text, "\n");
    if (kind == Kind::CHUNK) {
        try {
            assetIndex = static_cast<std::uint32_t>(FromText<std::int64_t>(lines.front()));
        } catch (const DataError&) {
            return false;
        }
        lines.erase(lines.begin());
    }
    for (const std::string_view line : lines) {
        props.push_back(WorldPropInfo::Create(std::string(line)));
        props.back()->isGlobalProp = kind == Kind::GLOBAL;
    }
    return true;
}

std::string VoxelTerrainProps::Save() const {
    std::vector<std::string> lines;
    if (kind == Kind::CHUNK && !props.empty()) lines.push_back(ToText(assetIndex));
    for (const auto& prop : props)
        if (!prop->isNotSaving) lines.push_back(prop->Save());
    return Join(lines, "\n");
}

void VoxelTerrainProps::SaveToFile() {
    list();  // whoever has set the mark need not have read it
    change.Save(VoxelTerrainConfig::GetUpdatedPath(fileName), Save());
}

}  // namespace game
