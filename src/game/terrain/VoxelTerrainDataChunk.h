#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Object.h"
#include "engine/object/Shared.h"
#include "game/terrain/VoxelTerrainConfig.h"
#include "game/terrain/VoxelTerrainDataColumn.h"

namespace game {

class VoxelTerrainData;
class WorldPropInfo;
enum class WorldPropType;

// A square of columns with the props that stand on it: the unit in which the ground is kept in files, travels to the server and is shown.
class VoxelTerrainDataChunk : public Object {
public:
    using Props = std::vector<Shared<WorldPropInfo>>;  // their positions are relative to the chunk's corner, but for the height

    VoxelTerrainDataChunk(VoxelTerrainData& p_terrain, ChunkPosition p_position, int p_size, float p_height, int p_material);
    ~VoxelTerrainDataChunk() override;

    const ChunkPosition position;
    const int size;             // columns along each side
    bool isBlankChunk = false;  // stands in where there is none, and is never changed

    VoxelTerrainDataColumn& column(int p_x, int p_z) { return columns[p_x * size + p_z]; }
    const VoxelTerrainDataColumn& column(int p_x, int p_z) const { return columns[p_x * size + p_z]; }
    float maxHeight() const { return highest; }  // of all columns
    float minHeight() const { return lowest; }
    void ReloadMinMaxHeight();  // after columns have changed

    const VoxelTerrainDataColumn* GetColumn(int p_x, int p_z) const;  // none beyond the chunk

    // ---- The chunk's file: five numbers, of which the second counts its versions, and the columns with the number of their runs each.
    std::string Save() const;
    bool Load(std::string_view p_bytes);  // false, and nothing has changed, when these are no whole chunk of this size

    // ---- What has changed since it was last written
    void MarkChangedData();
    void MarkChangedProp();
    bool isDataChanged() const { return dataChanged; }
    bool isPropChanged() const { return propChanged; }
    void SaveToFile();
    void SavePropsToFile();

    // ---- Props. They are read when somebody first asks for them.
    const Props& props();
    Props GetProps(WorldPropType p_type);
    void AddProp(const Shared<WorldPropInfo>& p_prop);
    bool RemoveProp(const Shared<WorldPropInfo>& p_prop);  // false when it is none of them
    void SetProps(Props p_props);
    void ClearAllProps(WorldPropType p_type);
    void ClearAllPropsContainData(const std::string& p_text);

private:
    VoxelTerrainData& terrain;
    std::vector<VoxelTerrainDataColumn> columns;
    float highest = 0, lowest = 0;
    std::uint32_t assetIndex = 0, propAssetIndex = 0;
    bool dataChanged = false, propChanged = false;
    std::optional<Props> ownProps;
};

}  // namespace game
