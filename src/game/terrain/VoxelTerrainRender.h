#pragma once

#include <array>

#include "game/Engine.h"

namespace engine {
struct Mesh;
class Texture;
}  // namespace engine

namespace game {

class VoxelTerrainData;
class VoxelTerrainDataChunk;

// The LOD of a chunk, as the number of columns between two vertices.
enum class VoxelTerrainLODType { NONE = 2, LOD1 = 4, LOD2 = 16, LOD3 = 32, OUT_RANGE = 999 };

// Creates the mesh of a chunk, a heightfield from the tops of its columns.
class VoxelTerrainRender {
public:
    // The four neighbours of a chunk, and their LODs.
    enum Side { NEXT, PREV, LEFT, RIGHT };  // +z, -z, -x, +x
    using Sides = std::array<VoxelTerrainLODType, 4>;

    static constexpr int SLOPE_REACH = 2;  // the distance in columns that normals take into account, at any LOD

    // Closes the gaps at the edges to finer neighbours.
    static void RenderMesh(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk, VoxelTerrainLODType p_lod, const Sides& p_sides,
                           Mesh& p_mesh);

    // Writes the top material of each column into a texture with one pixel per column, whose red channel is the material's number. Chunks outside the
    // texture are ignored.
    static void RenderMaterials(const VoxelTerrainDataChunk& p_chunk, Texture& p_map);
};

}  // namespace game
