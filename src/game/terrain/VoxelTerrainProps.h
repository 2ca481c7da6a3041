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
    List Get(WorldPropType p_type);
    void Add(const Shared<WorldPropInfo>& p_prop);
    bool Remove(const Shared<WorldPropInfo>& p_prop);  // false when it is none of them
    void ClearAll(WorldPropType p_type);
    void ClearAllContaining(const std::string& p_text);  // in their data

    ChangeMark change;  // also set by whoever changes one of them
    void SaveToFile();

private:
    void Load();
    bool Load(const std::string& p_text);
    std::string Save() const;
    void Clear(const std::function<bool(const WorldPropInfo&)>& p_isMeant);

    std::string fileName;
    Kind kind;
    List props;
    bool isLoaded = false;
    std::uint32_t assetIndex = 0;  // the first line of a chunk's file
};

}  // namespace game
