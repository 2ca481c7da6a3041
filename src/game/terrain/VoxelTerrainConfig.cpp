/*
 * Computes chunk positions and file names for the terrain, and reads and deletes the files that
 * hold the player's changes. The names grow from GetTerrainFileName by adding a chunk position or
 * an ending, and the deleting methods rely on that pattern to find the files of one terrain. They
 * first let FileWriter finish, so that a pending write cannot bring a deleted file back.
 */
#include "game/terrain/VoxelTerrainConfig.h"

#include "engine/data/DataError.h"
#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "game/core/DbLog.h"
#include "game/core/StorageManager.h"

namespace game {

ChunkPosition VoxelTerrainConfig::GetChunkPosition(const Vector3& p_position, int p_chunkSize) {
    const auto size = static_cast<float>(p_chunkSize);
    // With a chunk size of 16, x = 40 gives 2.5 and thus chunk 2, while x = -3 gives about -0.19
    // and thus chunk 0.
    return {Truncate(p_position.x / size), Truncate(p_position.z / size)};
}

Vector3 VoxelTerrainConfig::GetChunkDataPosition(const Vector3& p_position, ChunkPosition p_chunk, int p_chunkSize) {
    // For x = 40 in chunk 2 of size 16 this gives 8. Slightly beyond the edge it is negative: x =
    // -3 in chunk 0 stays -3.
    return p_position - Vector3{static_cast<float>(p_chunk.x), 0, static_cast<float>(p_chunk.z)} * static_cast<float>(p_chunkSize);
}

std::vector<ChunkPosition> VoxelTerrainConfig::AllChunks(int p_terrainSize, int p_chunkSize) {
    std::vector<ChunkPosition> all;
    // A remainder gets no chunk: a terrain of 100 with chunks of 16 has 6 per side, 36 in all. A
    // chunk size of zero gives an empty list.
    const int limit = p_chunkSize > 0 ? p_terrainSize / p_chunkSize : 0;
    for (int x = 0; x < limit; ++x)
        for (int z = 0; z < limit; ++z) all.push_back({x, z});
    return all;
}

std::string VoxelTerrainConfig::GetTerrainFileName(const std::string& p_terrainId) { return Files::SafeName(p_terrainId); }
std::string VoxelTerrainConfig::GetTerrainPropFileName(const std::string& p_terrainId) { return GetTerrainFileName(p_terrainId) + "_props"; }
std::string VoxelTerrainConfig::GetTerrainStrokesFileName(const std::string& p_terrainId) { return GetTerrainFileName(p_terrainId) + "_strokes"; }
std::string VoxelTerrainConfig::GetChunkFileName(const std::string& p_terrainId, ChunkPosition p_chunk) {
    return Text(GetTerrainFileName(p_terrainId), "_", p_chunk);
}
std::string VoxelTerrainConfig::GetChunkPropFileName(const std::string& p_terrainId, ChunkPosition p_chunk) {
    return GetChunkFileName(p_terrainId, p_chunk) + "_props";
}
std::string VoxelTerrainConfig::GetChunkDraftFileName(const std::string& p_terrainId, ChunkPosition p_chunk) {
    return GetChunkFileName(p_terrainId, p_chunk) + "_draft";
}

std::string VoxelTerrainConfig::GetResourcePath(const std::string& p_fileName) { return Text("TerrainData/", p_fileName, ".", FILE_EXTENSION); }

// ---- Files changed by the player

std::string VoxelTerrainConfig::terrainDataPath() { return StorageManager::GetVoxelTerrainFolder(); }

std::string VoxelTerrainConfig::GetUpdatedPath(const std::string& p_fileName) {
    // The appended x turns the ending of the original files into .datax.
    return Text(terrainDataPath(), "/", p_fileName, ".", FILE_EXTENSION, "x");
}

std::optional<std::string> VoxelTerrainConfig::ReadUpdatedData(const std::string& p_fileName) {
    const std::string path = GetUpdatedPath(p_fileName);
    try {
        if (Files::Exists(path)) return Files::Read(path);
    } catch (const DataError&) {
        DbLog::LogWarning(path + " cannot be read, and is left alone.");
    }
    return std::nullopt;
}

void VoxelTerrainConfig::DeleteChunkUpdatedData(const std::string& p_terrainId, ChunkPosition p_chunk) {
    FileWriter::Finish();  // or a queued write would create a file again
    for (const auto nameOf : {GetChunkFileName, GetChunkPropFileName, GetChunkDraftFileName})
        Files::Delete(GetUpdatedPath(nameOf(p_terrainId, p_chunk)));
}

// Deletes the chunk files with that ending. One terrain's id may be a prefix of another's, so the rest of a file name must be exactly a chunk
// position.
void VoxelTerrainConfig::DeleteFilesOfChunks(const std::string& p_terrainId, const std::string& p_ending) {
    FileWriter::Finish();
    const std::string prefix = GetTerrainFileName(p_terrainId) + "_";
    for (const std::string& path : Files::List(terrainDataPath(), prefix + "*" + p_ending)) {
        const std::size_t start = path.rfind('/') + 1 + prefix.size();
        // Three parts are a position, such as 2_0_3. For a terrain named home,
        // home_2_0_3_props.datax leaves 2_0_3_props, which has four parts, so a call with .datax
        // spares props and drafts.
        if (Split(std::string_view(path).substr(start, path.size() - start - p_ending.size()), "_").size() == 3) Files::Delete(path);
    }
}

void VoxelTerrainConfig::DeleteUpdatedChunks(const std::string& p_terrainId) {
    DeleteFilesOfChunks(p_terrainId, ".datax");
    // Drafts need a call of their own, since the one above skips them.
    DeleteFilesOfChunks(p_terrainId, "_draft.datax");
    Files::Delete(GetUpdatedPath(GetTerrainStrokesFileName(p_terrainId)));
}

void VoxelTerrainConfig::DeleteTerrainUpdatedData(const std::string& p_terrainId) {
    DeleteUpdatedChunks(p_terrainId);
    // Here the props go as well, those of the chunks and those of the whole terrain.
    DeleteFilesOfChunks(p_terrainId, "_props.datax");
    Files::Delete(GetUpdatedPath(GetTerrainPropFileName(p_terrainId)));
}

void VoxelTerrainConfig::DeleteAllUpdatedData() {
    FileWriter::Finish();
    for (const std::string& path : Files::List(terrainDataPath(), "*.datax")) Files::Delete(path);
}

}  // namespace game
