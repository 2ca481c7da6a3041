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

// How fine a chunk is shown: the columns from one vertex to the next.
enum class VoxelTerrainLODType { NONE = 2, LOD1 = 4, LOD2 = 16, LOD3 = 32, OUT_RANGE = 999 };

// Meshes a chunk as a heightfield, from the tops of its columns.
class VoxelTerrainRender {
public:
    // The chunks with which one shares its edges, and how fine they are.
    enum Side { NEXT, PREV, LEFT, RIGHT };  // towards z, against it, against x, towards x
    using Sides = std::array<VoxelTerrainLODType, 4>;

    static constexpr int SLOPE_REACH = 2;  // the columns to each side that a normal takes into account, however fine the surface is

    // Towards finer neighbours it closes the gaps that their edges would leave.
    static void RenderMesh(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk, VoxelTerrainLODType p_lod, const Sides& p_sides,
                           Mesh& p_mesh);

    // Draws the top material of each column into a texture with one pixel a column, whose red channel is the material's number. Chunks beyond the
    // texture are left out.
    static void RenderMaterials(const VoxelTerrainDataChunk& p_chunk, Texture& p_map);
};

}  // namespace game
