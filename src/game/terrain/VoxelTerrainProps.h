#pragma once

#include <cstdint>
#include <functional>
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

    ChangeMark change;       // also set by whoever changes one of them
    void SavePropsToFile();  // when they have changed

private:
    void Clear(const std::function<bool(const WorldPropInfo&)>& p_isMeant);
    void LoadPropsFromFile();
    bool LoadProps(const std::string& p_text);  // false when that is no such file
    std::string SaveProps() const;

    const std::string fileName;
    const Kind kind;
    List props;
    bool isLoadedProp = false;
    std::uint32_t propAssetIndex = 0;  // the first line of a chunk's file
};

}  // namespace game
