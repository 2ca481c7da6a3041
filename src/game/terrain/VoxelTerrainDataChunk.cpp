#include "game/terrain/VoxelTerrainDataChunk.h"

#include <algorithm>

namespace game {

VoxelTerrainDataChunk::VoxelTerrainDataChunk(VoxelTerrainData& p_terrain, ChunkPosition p_position, int p_size, float p_height, int p_material)
    : position(p_position), size(p_size), terrain(p_terrain) {
    columns.reserve(static_cast<std::size_t>(size * size));
    for (int i = 0; i < size * size; ++i) columns.emplace_back(p_height, p_material);
    ReloadMinMaxHeight();
}

VoxelTerrainDataChunk::~VoxelTerrainDataChunk() = default;

const VoxelTerrainDataColumn* VoxelTerrainDataChunk::GetColumn(int p_x, int p_z) const {
    return p_x >= 0 && p_z >= 0 && p_x < size && p_z < size ? &column(p_x, p_z) : nullptr;
}

void VoxelTerrainDataChunk::ReloadMinMaxHeight() {
    highest = columns[0].maxHeight();
    lowest = columns[0].minHeight();
    for (const VoxelTerrainDataColumn& column : columns) {
        highest = std::max(highest, column.maxHeight());
        lowest = std::min(lowest, column.minHeight());
    }
}

}  // namespace game
