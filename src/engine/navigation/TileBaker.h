#pragma once

#include <vector>

#include "engine/maths/Bounds.h"

namespace engine {

// Bakes one tile of the navigation mesh with Recast.
struct TileBaker {
    static constexpr float TILE_SIZE = 16, CELL_SIZE = 0.25f, CELL_HEIGHT = 0.1f;

    float radius, height, stepHeight, steepest;  // the size and abilities of those who walk there

    float border() const { return radius + 4 * CELL_SIZE; }  // metres around the tile whose surfaces affect it

    // Bakes the triangles, given by three corners each, in the box of the tile and its border. Detour frees the result, which is empty when nobody
    // can walk there.
    struct Data {
        unsigned char* bytes = nullptr;
        int size = 0;
    };
    Data Bake(const std::vector<Vector3>& p_corners, const Bounds& p_tile, int p_x, int p_z) const;
};

}  // namespace engine
