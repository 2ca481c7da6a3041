#pragma once

#include <compare>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Text.h"
#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game {

// The position of a chunk in the grid of the terrain, which has one layer.
struct ChunkPosition {
    int x = 0, z = 0;

    auto operator<=>(const ChunkPosition&) const = default;
    friend std::string ToText(ChunkPosition p_chunk) { return engine::Text(p_chunk.x, "_0_", p_chunk.z); }  // the 0 stands for the layer
};

// The conventions of the terrain: the encoding of heights, the positions of chunks, and the names of the files. Chunks that players have changed are
// stored in the folder of the profile with the ending ".datax". The original files are in "TerrainData".
class VoxelTerrainConfig {
public:
    static constexpr int DENSITIVE_HIGH = 100, DENSITIVE_LOW = -100;  // wholly solid, wholly empty
    static constexpr float HEIGHT_TO_DENSITIVE = 100, DENSITIVE_TO_HEIGHT = 0.01f;
    static constexpr int MATERIAL_BIT = 5, MATERIAL_BIT_MASK = 31;
    static constexpr const char* FILE_EXTENSION = "data";

    // Rounds towards zero, so that positions slightly beyond the edge still belong to the first chunk.
    static ChunkPosition GetChunkPosition(const Vector3& p_position, int p_chunkSize);
    // The position relative to the corner of the chunk; the height is kept.
    static Vector3 GetChunkDataPosition(const Vector3& p_position, ChunkPosition p_chunk, int p_chunkSize);
    static std::vector<ChunkPosition> AllChunks(int p_terrainSize, int p_chunkSize);  // all that fit into the terrain

    // File names, without folder and ending.
    static std::string GetTerrainFileName(const std::string& p_terrainId);
    static std::string GetTerrainPropFileName(const std::string& p_terrainId);
    static std::string GetTerrainStrokesFileName(const std::string& p_terrainId);
    static std::string GetChunkFileName(const std::string& p_terrainId, ChunkPosition p_chunk);
    static std::string GetChunkPropFileName(const std::string& p_terrainId, ChunkPosition p_chunk);
    static std::string GetChunkDraftFileName(const std::string& p_terrainId, ChunkPosition p_chunk);

    static std::string GetResourcePath(const std::string& p_fileName);  // the path of an original file

    // ---- Files changed by the player
    static std::string terrainDataPath();  // the folder of these files
    static std::string GetUpdatedPath(const std::string& p_fileName);
    static std::optional<std::string> ReadUpdatedData(const std::string& p_fileName);  // none if the file is missing or cannot be read
    static void DeleteChunkUpdatedData(const std::string& p_terrainId, ChunkPosition p_chunk);
    static void DeleteUpdatedChunks(const std::string& p_terrainId);  // deletes chunks, drafts and strokes; props have no other copy, and are kept
    static void DeleteTerrainUpdatedData(const std::string& p_terrainId);
    static void DeleteAllUpdatedData();

private:
    static void DeleteFilesOfChunks(const std::string& p_terrainId, const std::string& p_ending);
};

}  // namespace game
