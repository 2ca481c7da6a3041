#pragma once

#include <compare>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Text.h"
#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game {

// The place of a chunk on the terrain's grid of chunks, which has one layer.
struct ChunkPosition {
    int x = 0, z = 0;

    auto operator<=>(const ChunkPosition&) const = default;
    friend std::string ToText(ChunkPosition p_chunk) { return engine::Text(p_chunk.x, "_0_", p_chunk.z); }  // the 0 stands for the layer
};

// What all of the terrain agrees on: how heights are counted, where things lie, and which files hold what players have changed on this
// device. Those lie in the folder of the profile and end in ".datax"; what comes with the game is found below "TerrainData".
class VoxelTerrainConfig {
public:
    static constexpr int DENSITIVE_HIGH = 100, DENSITIVE_LOW = -100;  // wholly solid, wholly empty
    static constexpr float HEIGHT_TO_DENSITIVE = 100, DENSITIVE_TO_HEIGHT = 0.01f;
    static constexpr int MATERIAL_BIT = 5, MATERIAL_BIT_MASK = 31;
    static constexpr const char* FILE_EXTENSION = "data";

    // Towards zero, so that a little way beyond the edge still counts as the first chunk.
    static ChunkPosition GetChunkPosition(const Vector3& p_position, int p_chunkSize);
    // As seen from the corner of the chunk; the height stays.
    static Vector3 GetChunkDataPosition(const Vector3& p_position, ChunkPosition p_chunk, int p_chunkSize);
    static std::vector<ChunkPosition> AllChunks(int p_terrainSize, int p_chunkSize);  // that fit into a terrain

    // Without folder and ending.
    static std::string GetTerrainFileName(const std::string& p_terrainId);
    static std::string GetTerrainPropFileName(const std::string& p_terrainId);
    static std::string GetChunkFileName(const std::string& p_terrainId, ChunkPosition p_chunk);
    static std::string GetChunkPropFileName(const std::string& p_terrainId, ChunkPosition p_chunk);
    static std::string GetChunkDraftFileName(const std::string& p_terrainId, ChunkPosition p_chunk);

    static std::string GetResourcePath(const std::string& p_fileName);  // of the file that comes with the game

    // ---- Files changed by the player
    static std::string terrainDataPath();  // their folder
    static std::string GetUpdatedPath(const std::string& p_fileName);
    static std::optional<std::string> ReadUpdatedData(const std::string& p_fileName);  // none also when it cannot be read
    static void DeleteChunkUpdatedData(const std::string& p_terrainId, ChunkPosition p_chunk);
    static void DeleteUpdatedChunks(const std::string& p_terrainId);  // chunks and drafts; props exist nowhere else and stay
    static void DeleteTerrainUpdatedData(const std::string& p_terrainId);
    static void DeleteAllUpdatedData();

private:
    static void DeleteFilesOfChunks(const std::string& p_terrainId, const std::string& p_ending);
};

}  // namespace game
