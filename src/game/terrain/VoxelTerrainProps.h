#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/terrain/ChangeMark.h"
#include "game/terrain/WorldPropInfo.h"

namespace game {

// What stands on one chunk, or on no chunk in particular: a list with a file of its own, which is read when somebody first asks for it.
class VoxelTerrainProps {
public:
    using List = std::vector<Shared<WorldPropInfo>>;
    enum class Kind { CHUNK, GLOBAL };

    VoxelTerrainProps(std::string p_fileName, Kind p_kind) : fileName(std::move(p_fileName)), kind(p_kind) {}

    const List& list();
    List GetProps(WorldPropType p_type);
    void SetProps(List p_props);
    void AddProp(const Shared<WorldPropInfo>& p_prop);
    bool RemoveProp(const Shared<WorldPropInfo>& p_prop);  // false when it is none of them
    bool RemovePropAt(int p_index);
    void ClearAllProps(WorldPropType p_type = WorldPropType::ALL);
    void ClearAllPropsContainData(const std::string& p_text);

    // All of them as the text of their file. Loading gives false, and changes nothing, when that is no such text.
    std::string SaveProps();
    bool LoadProps(const std::string& p_text);

    ChangeMark change;                             // also set by whoever changes one of them
    std::optional<std::string> SavePropsToFile();  // what it has written; nothing when they haven't changed

private:
    void Clear(const std::function<bool(const WorldPropInfo&)>& p_isMeant);
    void LoadPropsFromFile();

    const std::string fileName;
    const Kind kind;
    List props;
    bool isLoadedProp = false;
    std::uint32_t propAssetIndex = 0;  // the first line of a chunk's file
};

}  // namespace game
