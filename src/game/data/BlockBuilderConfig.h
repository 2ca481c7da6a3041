#pragma once

#include <string>

#include "engine/data/Text.h"
#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game {

// The position of a chunk of blocks in the grid of its realm.
struct BlockChunkPosition {
    int x = 0, y = 0, z = 0;

    // Rounds towards zero like the server, so the chunks around the origin are twice as wide.
    static BlockChunkPosition Of(const Vector3& p_position, int p_chunkSize) {
        const Vector3 place = p_position / static_cast<float>(p_chunkSize);
        return {Truncate(place.x), Truncate(place.y), Truncate(place.z)};
    }
    auto operator<=>(const BlockChunkPosition&) const = default;
};

// The files that cache the blocks of a realm on this device, in the folder of the profile: "PW_ann_1_builder.bd" lists the chunks, and each chunk has
// a file such as "PW_ann_1_3_0_-4_builder.bd". "PW_ann_1_unsent_builder.bd" has new blocks that the server has not heard of, since the line was down.
class BlockBuilderConfig {
public:
    static std::string dataPath();
    static std::string GetMainFile(const std::string& p_worldId);  // the full path, as in the others
    static std::string GetUnsentFile(const std::string& p_worldId);
    static std::string GetChunkFile(const std::string& p_worldId, const BlockChunkPosition& p_chunk);

    static void DeleteChunkUpdatedData(const std::string& p_worldId, const BlockChunkPosition& p_chunk);
    static void DeleteUpdatedData(const std::string& p_worldId);
    static void DeleteAllUpdatedData();
};

}  // namespace game
