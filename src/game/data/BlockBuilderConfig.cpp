#include "game/data/BlockBuilderConfig.h"

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "game/core/StorageManager.h"

namespace game {

static constexpr const char* ENDING = "_builder.bd";

std::string BlockBuilderConfig::dataPath() { return StorageManager::GetBlockBuilderFolder(); }

std::string BlockBuilderConfig::GetMainFile(const std::string& p_worldId) { return Text(dataPath(), "/", Files::SafeName(p_worldId), ENDING); }

std::string BlockBuilderConfig::GetChunkFile(const std::string& p_worldId, const BlockChunkPosition& p_chunk) {
    return Text(dataPath(), "/", Files::SafeName(p_worldId), "_", p_chunk.x, "_", p_chunk.y, "_", p_chunk.z, ENDING);
}

std::string BlockBuilderConfig::GetUnsentFile(const std::string& p_worldId) {
    return Text(dataPath(), "/", Files::SafeName(p_worldId), "_unsent", ENDING);
}

void BlockBuilderConfig::DeleteChunkUpdatedData(const std::string& p_worldId, const BlockChunkPosition& p_chunk) {
    FileWriter::Finish();  // or a queued write would create the file again
    Files::Delete(GetChunkFile(p_worldId, p_chunk));
}

// Deletes all files of a realm. "PW_ann_1_1" is another realm than "PW_ann_1", so the rest of a file name must be exactly a chunk position.
void BlockBuilderConfig::DeleteUpdatedData(const std::string& p_worldId) {
    FileWriter::Finish();
    Files::Delete(GetMainFile(p_worldId));
    Files::Delete(GetUnsentFile(p_worldId));
    const std::string beginning = Files::SafeName(p_worldId) + "_";
    for (const std::string& path : Files::List(dataPath(), beginning + "*" + ENDING)) {
        const std::string_view place = std::string_view(path).substr(path.rfind('/') + 1 + beginning.size());
        if (Split(place, "_").size() == 4) Files::Delete(path);
    }
}

void BlockBuilderConfig::DeleteAllUpdatedData() {
    FileWriter::Finish();
    for (const std::string& path : Files::List(dataPath(), "*.bd")) Files::Delete(path);
}

}  // namespace game
