#pragma once

#include <string>
#include <vector>

#include "game/data/BlockBuilderConfig.h"
#include "game/data/BlockDAO.h"

namespace game {

// The blocks in one cube of a realm, as the server sends them and as this device keeps them in a file.
struct BlockBuilderChunkData {
    BlockChunkPosition position;
    std::vector<Shared<BlockDAO>> blocks;

    static BlockBuilderChunkData Load(const Table& p_chunk);  // blocks without an id are left out
    static BlockBuilderChunkData LoadStoredData(const std::string& p_worldId, const BlockChunkPosition& p_position);
    void StoreData(const std::string& p_worldId) const;  // in the background
};

}  // namespace game
