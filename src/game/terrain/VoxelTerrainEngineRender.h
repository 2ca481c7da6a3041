#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class VoxelTerrainControl;
class VoxelTerrainData;

// Renders a whole terrain as one static object, for scenes that only show it. VoxelTerrainControl uses it if isEngineTerrain is set.
class VoxelTerrainEngineRender {
public:
    struct Tree {
        Vector3 position;  // relative to the size of the terrain
        Vector3 scale;
        float turn = 0;  // in degrees
        int kind = 0;    // the index of the template
    };
    // The terrain on a grid with a point for every second column. The values of a point have the index x + z * resolution.
    struct TerrainData {
        int resolution = 0;
        Vector3 size;
        std::vector<float> heights;  // relative to the size
        std::vector<Tree> trees;
        std::vector<std::vector<int>> details;  // the numbers of details at each point, by foliage template and then by prop template
    };

    static TerrainData ConvertDataToTerrainData(VoxelTerrainData& p_terrain, bool p_convertTreeAndDetail);
    static SceneObject& Render(VoxelTerrainControl& p_control, bool p_renderTreeAndDetail);
};

}  // namespace game
