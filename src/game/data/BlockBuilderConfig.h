#pragma once

#include <string>

#include "engine/data/Text.h"
#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game {

// The place of a chunk of blocks on its realm's grid of cubes.
struct BlockChunkPosition {
    int x = 0, y = 0, z = 0;

    // Towards zero, as the server counts: the chunks around the middle are twice as wide.
    static BlockChunkPosition Of(const Vector3& p_position, int p_chunkSize) {
        const Vector3 place = p_position / static_cast<float>(p_chunkSize);
        return {Truncate(place.x), Truncate(place.y), Truncate(place.z)};
    }
    auto operator<=>(const BlockChunkPosition&) const = default;
};

// The files in which this device keeps what was built in a realm, in the folder of the profile: "PW_ann_1_builder.bd" lists the chunks, and each has
// a file such as "PW_ann_1_3_0_-4_builder.bd".
class BlockBuilderConfig {
public:
    static std::string dataPath();
    static std::string GetMainFile(const std::string& p_worldId);  // with its path, as the next
    static std::string GetChunkFile(const std::string& p_worldId, const BlockChunkPosition& p_chunk);

    static void DeleteChunkUpdatedData(const std::string& p_worldId, const BlockChunkPosition& p_chunk);
    static void DeleteUpdatedData(const std::string& p_worldId);
    static void DeleteAllUpdatedData();
};

}  // namespace game
