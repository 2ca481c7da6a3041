/*
 * Builds a chunk of equal columns, caches its lowest and highest ground, and turns it into bytes
 * and back. Save and Load have to agree on the layout, and AssetIndexOf reads the version from the
 * same header without parsing columns. The cached heights do not follow changes to the columns by
 * themselves, so the constructor and Load both refresh them at the end.
 */
#include "game/terrain/VoxelTerrainDataChunk.h"

#include <algorithm>

#include "engine/data/Binary.h"

namespace game {

// The size must be at least 1, since ReloadMinMaxHeight reads the first column unchecked.
VoxelTerrainDataChunk::VoxelTerrainDataChunk(const std::string& p_terrainId, ChunkPosition p_position, int p_size, float p_height, int p_material)
    : position(p_position), size(p_size), props(VoxelTerrainConfig::GetChunkPropFileName(p_terrainId, p_position), VoxelTerrainProps::Kind::CHUNK) {
    columns.reserve(static_cast<std::size_t>(size * size));
    for (int i = 0; i < size * size; ++i) columns.emplace_back(p_height, p_material);
    ReloadMinMaxHeight();
}

// Checks each coordinate by itself, since a wrong one can still give a valid index: with a size of
// 16, (0, 16) would be the column (1, 0).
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

// ---- As bytes

static constexpr std::size_t NUMBER = 4;

std::uint32_t VoxelTerrainDataChunk::AssetIndexOf(std::string_view p_bytes) {
    return p_bytes.size() < HEADER_BYTES ? 0 : ReadNumber<std::uint32_t>(p_bytes.data() + NUMBER);
}

std::string VoxelTerrainDataChunk::Save() const {
    std::size_t numbers = 0;
    for (const VoxelTerrainDataColumn& column : columns) numbers += 1 + column.data().size();
    std::string bytes;
    // A column with one run takes 8 bytes, so a flat chunk of 2 x 2 columns has 20 + 4 * 8 = 52.
    bytes.reserve(HEADER_BYTES + numbers * NUMBER);
    for (const std::uint32_t number : {0u, assetIndex, 0u, 0u, 0u}) AppendNumber(bytes, number);
    for (const VoxelTerrainDataColumn& column : columns) {
        AppendNumber(bytes, static_cast<int>(column.data().size()));
        for (const int run : column.data()) AppendNumber(bytes, run);
    }
    return bytes;
}

// Where a crash has left zeros in a file there are columns without a single run, and more bytes than these need.
bool VoxelTerrainDataChunk::Load(std::string_view p_bytes) {
    if (p_bytes.size() < HEADER_BYTES) return false;
    std::string_view rest = p_bytes.substr(HEADER_BYTES);
    // Filled aside, so that a failure halfway leaves the present columns alone.
    std::vector<VoxelTerrainDataColumn> loaded(columns.size());
    std::vector<int> runs;
    bool isHollow = false;
    for (VoxelTerrainDataColumn& column : loaded) {
        if (rest.size() < NUMBER) return false;
        const auto count = ReadNumber<std::uint32_t>(rest.data());
        rest.remove_prefix(NUMBER);
        // Dividing the rest, instead of multiplying the count, cannot overflow.
        if (count > rest.size() / NUMBER) return false;
        runs.clear();
        for (std::size_t i = 0; i < count; ++i) runs.push_back(ReadNumber<int>(rest.data() + i * NUMBER));
        rest.remove_prefix(count * NUMBER);
        column.SetData(runs);
        isHollow |= count == 0;
    }
    // For 2 x 2 columns, zeros alone pass only if there are exactly 36 bytes.
    if (isHollow && !rest.empty()) return false;
    assetIndex = AssetIndexOf(p_bytes);
    columns = std::move(loaded);
    ReloadMinMaxHeight();
    return true;
}

}  // namespace game
