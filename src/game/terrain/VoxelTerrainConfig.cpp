#include "game/terrain/VoxelTerrainConfig.h"

#include "engine/FileWriter.h"
#include "engine/data/Files.h"
#include "game/core/StorageManager.h"

namespace game {

ChunkPosition VoxelTerrainConfig::GetChunkPosition(const Vector3& p_position, int p_chunkSize) {
    const auto size = static_cast<float>(p_chunkSize);
    return {Truncate(p_position.x / size), Truncate(p_position.z / size)};
}

Vector3 VoxelTerrainConfig::GetChunkDataPosition(const Vector3& p_position, ChunkPosition p_chunk, int p_chunkSize) {
    return p_position - Vector3{static_cast<float>(p_chunk.x), 0, static_cast<float>(p_chunk.z)} * static_cast<float>(p_chunkSize);
}

std::string VoxelTerrainConfig::GetTerrainPropFileName(const std::string& p_terrainId) { return Files::SafeName(p_terrainId) + "_props"; }
std::string VoxelTerrainConfig::GetChunkFileName(const std::string& p_terrainId, ChunkPosition p_chunk) {
    return Text(Files::SafeName(p_terrainId), "_", p_chunk);
}
std::string VoxelTerrainConfig::GetChunkPropFileName(const std::string& p_terrainId, ChunkPosition p_chunk) {
    return GetChunkFileName(p_terrainId, p_chunk) + "_props";
}

std::string VoxelTerrainConfig::GetUpdatedPath(const std::string& p_fileName) {
    return Text(StorageManager::GetVoxelTerrainFolder(), "/", p_fileName, ".datax");
}
std::string VoxelTerrainConfig::GetResourcePath(const std::string& p_fileName) { return Text("TerrainData/", p_fileName, ".data"); }

// The id of one terrain may be the beginning of another's, so that the rest of the name has to be a place and no more.
void VoxelTerrainConfig::DeleteTerrainUpdatedData(const std::string& p_terrainId) {
    FileWriter::Finish();
    Files::Delete(GetUpdatedPath(GetTerrainPropFileName(p_terrainId)));
    const std::string beginning = Files::SafeName(p_terrainId) + "_";
    for (const std::string& path : Files::List(StorageManager::GetVoxelTerrainFolder(), beginning + "*.datax")) {
        const std::string_view place = std::string_view(path).substr(path.rfind('/') + 1 + beginning.size());
        if (Split(place, "_").size() == (place.ends_with("_props.datax") ? 4 : 3)) Files::Delete(path);
    }
}

}  // namespace game
