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
    std::vector<int> templates;  // which of the terrain's it can be
    float distance = 8;          // how large the squares are
    float part = 1;              // of them that have one
    float smallest = 0.8f, largest = 1.2f;
    float above = -1000, below = 1000;  // the heights between which it is found
    float steepest = 0.8f;              // metres up for each metre forward

    // Deterministic: the same plants grow at every visit, as long as the surface is unchanged.
    static VoxelTerrainProps::List Grow(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk);
};

}  // namespace game
