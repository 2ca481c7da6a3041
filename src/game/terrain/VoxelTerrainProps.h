#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/terrain/ChangeMark.h"
#include "game/terrain/WorldPropInfo.h"

namespace game {

// The props of one chunk, or the global props of a terrain. Each list has its own file, which is read at the first access.
class VoxelTerrainProps {
public:
    using List = std::vector<Shared<WorldPropInfo>>;
    enum class Kind { CHUNK, GLOBAL };

    VoxelTerrainProps(std::string p_fileName, Kind p_kind) : fileName(std::move(p_fileName)), kind(p_kind) {}

    const List& list();
    List GetProps(WorldPropType p_type);
    void SetProps(List p_props);
    void AddProp(const Shared<WorldPropInfo>& p_prop);
    bool RemoveProp(const Shared<WorldPropInfo>& p_prop);  // returns false if it is not in the list
    bool RemovePropAt(int p_index);
    void ClearAllProps(WorldPropType p_type = WorldPropType::ALL);
    void ClearAllPropsContainData(const std::string& p_text);

    // Convert the list to and from the text of its file. Loading returns false and changes nothing if the text is invalid.
    std::string SaveProps();
    bool LoadProps(const std::string& p_text);

    ChangeMark change;                             // also set by code that changes a prop
    std::optional<std::string> SavePropsToFile();  // returns the written text, or nothing if there were no changes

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
