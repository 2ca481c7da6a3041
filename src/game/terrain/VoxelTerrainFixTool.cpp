/*
 * Converts terrain files to a layout with a header by copying each one with the header put in
 * front of its unchanged content, and rebuilds a terrain's chunk list from its two sizes.
 */
#include "game/terrain/VoxelTerrainFixTool.h"

#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "game/terrain/VoxelTerrainDataChunk.h"
#include "game/terrain/VoxelTerrainDataVO.h"

namespace game {

void VoxelTerrainFixTool::UpgradeTerrainDataNewVersion(const std::string& p_texts) {
    WriteLog(LogLevel::INFO, "Upgrade TerrainData new version");
    for (const std::string& file : Files::List(p_texts + "/TerrainData_upgrade")) {
        const std::string name = file.substr(file.rfind('/') + 1);
        const bool isProps = name.find("props") != std::string::npos;
        // The line "0" is the asset index that a chunk's props file starts with.
        const std::string header = isProps ? "0\n" : std::string(VoxelTerrainDataChunk::HEADER_BYTES, '\0');
        Files::Write(p_texts + "/TerrainData/" + name, header + Files::Read(file));
    }
    WriteLog(LogLevel::INFO, "Done Upgrade TerrainData");
}

void VoxelTerrainFixTool::FixTerrainDataChunkList(VoxelTerrainDataVO& p_record) {
    p_record.chunkList = VoxelTerrainConfig::AllChunks(p_record.terrainSize, p_record.chunkSize);
}

}  // namespace game
