#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Object.h"
#include "game/terrain/VoxelTerrainConfig.h"
#include "game/terrain/VoxelTerrainDataColumn.h"
#include "game/terrain/VoxelTerrainProps.h"

namespace game {

// A square of columns with the props that stand on it: the unit in which the ground is kept in files, travels to the server and is shown.
class VoxelTerrainDataChunk : public Object {
public:
    VoxelTerrainDataChunk(const std::string& p_terrainId, ChunkPosition p_position, int p_size, float p_height, int p_material);

    ChunkPosition position;
    const int size;                // columns along each side
    bool isBlankChunk = false;     // stands in where there is none, and is never changed
    std::uint32_t assetIndex = 0;  // grows with each version that is saved

    VoxelTerrainDataColumn& column(int p_x, int p_z) { return columns[static_cast<std::size_t>(p_x * size + p_z)]; }
    const VoxelTerrainDataColumn& column(int p_x, int p_z) const { return columns[static_cast<std::size_t>(p_x * size + p_z)]; }
    const VoxelTerrainDataColumn* GetColumn(int p_x, int p_z) const;  // none beyond the chunk
    float maxHeight() const { return highest; }                       // of all columns
    float minHeight() const { return lowest; }
    void ReloadMinMaxHeight();  // after columns have changed

    // ---- The chunk as bytes, in files and on the wire: five numbers, the second being the asset index, and for each column how many runs
    // it has, and these. All numbers have four bytes, the lowest first.
    static constexpr std::size_t HEADER_BYTES = 20;
    static std::uint32_t AssetIndexOf(std::string_view p_bytes);
    std::string Save() const;
    bool Load(std::string_view p_bytes);  // false, and nothing has changed, when these are no whole chunk of this size

    ChangeMark change;        // of the columns
    VoxelTerrainProps props;  // they stand relative to the chunk's corner, but for their height
    void MarkChangedData() { change.Set(); }
    void MarkChangedProp() { props.change.Set(); }

private:
    std::vector<VoxelTerrainDataColumn> columns;
    float highest = 0, lowest = 0;
};

}  // namespace game
