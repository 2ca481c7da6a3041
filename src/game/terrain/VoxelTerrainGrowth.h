#pragma once

#include <vector>

#include "game/terrain/VoxelTerrainProps.h"

namespace game {

class VoxelTerrainData;
class VoxelTerrainDataChunk;

// Scatters props on a surface: one in each cell of a jittered grid, with some probability.
struct VoxelTerrainGrowthVO {
    EXPOSE(VoxelTerrainGrowthVO, void, type, templates, distance, part, smallest, largest, above, below, steepest)
public:
    WorldPropType type = WorldPropType::TREE;
    std::vector<int> templates;  // the indexes of its possible templates
    float distance = 8;          // the size of the grid cells
    float part = 1;              // the part of the cells that contain a prop
    float smallest = 0.8f, largest = 1.2f;
    float above = -1000, below = 1000;  // the range of heights where it grows
    float steepest = 0.8f;              // the steepest slope, as metres up per metre forward

    // Whether a plant can be at a place, on the surface of the given material. One that stands there goes by the same rule as one that would grow.
    bool HasRoomAt(const VoxelTerrainData& p_terrain, const Vector3& p_place, int p_material) const;

    // Deterministic: the same plants grow at every visit if the surface has not changed.
    static VoxelTerrainProps::List Grow(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk);
};

}  // namespace game
