#pragma once

#include <string>

#include "game/Engine.h"

namespace game {

class VoxelTerrainDataVO;

// For whoever prepares terrains that come with the game as files.
class VoxelTerrainFixTool {
public:
    // Files of the first version had no headers. Those in the folder "TerrainData_upgrade" get them, and a place in "TerrainData".
    static void UpgradeTerrainDataNewVersion(const std::string& p_texts = "assets/Texts");

    static void FixTerrainDataChunkList(VoxelTerrainDataVO& p_record);  // all chunks that fit into its size
};

}  // namespace game
