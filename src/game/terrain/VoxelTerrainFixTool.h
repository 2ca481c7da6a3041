#pragma once

#include <string>

#include "game/Engine.h"

namespace game {

class VoxelTerrainDataVO;

// Developer tools for the original terrain files.
class VoxelTerrainFixTool {
public:
    // Adds headers to the files of the first version. It reads them from the folder "TerrainData_upgrade", and writes them to "TerrainData".
    static void UpgradeTerrainDataNewVersion(const std::string& p_texts = "assets/Texts");

    static void FixTerrainDataChunkList(VoxelTerrainDataVO& p_record);  // adds all chunks that fit into the size
};

}  // namespace game
