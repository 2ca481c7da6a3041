#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class VoxelTerrainControl;
class VoxelTerrainData;

// Shows a whole terrain as one object that never changes, for scenes where it is only looked at. VoxelTerrainControl does so when it is
// told to.
class VoxelTerrainEngineRender {
public:
    struct Tree {
        Vector3 position;  // as parts of the terrain's size
        Vector3 scale;
        float turn = 0;  // in degrees
        int kind = 0;    // which of the tree templates
    };
    // The terrain on a grid with a point for every second column. What belongs to a point stands at x + z * resolution.
    struct TerrainData {
        int resolution = 0;
        Vector3 size;
        std::vector<float> heights;  // as parts of the size
        std::vector<Tree> trees;
        std::vector<std::vector<int>> details;  // how many there are, for each of the foliage templates and then of the prop templates
    };

    static TerrainData ConvertDataToTerrainData(VoxelTerrainData& p_terrain, bool p_convertTreeAndDetail);
    static SceneObject& Render(VoxelTerrainControl& p_control, bool p_renderTreeAndDetail);
};

}  // namespace game
