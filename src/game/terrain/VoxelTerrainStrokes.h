#pragma once

#include <deque>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "game/terrain/VoxelTerrainDataColumn.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace game {

// Client-side prediction for terraforming. What a stroke does depends on those before it, so all players apply them in the order of the server. Only
// the player's own are seen at once: when the server has put somebody else's before them, they are rolled back and replayed after it.
class VoxelTerrainStrokes {
public:
    explicit VoxelTerrainStrokes(VoxelTerrainData& p_terrain) : terrain(p_terrain) {}

    // Each returns the chunks that have to be drawn again.
    std::set<ChunkPosition> Predict(const VoxelTerrainEditParams& p_stroke);
    std::set<ChunkPosition> Apply(const VoxelTerrainEditParams& p_stroke);                              // the next one in the server's order
    std::set<ChunkPosition> TakeBackPredictions() { return RollBack(std::exchange(predictions, {})); }  // the server will refuse them
    bool IsPredicted(ChunkPosition p_chunk) const;  // it has a stroke that the server hasn't ordered yet
    void Clear() { predictions.clear(); }

private:
    struct Prediction {
        VoxelTerrainEditParams stroke;
        std::map<ChunkPosition, std::vector<VoxelTerrainDataColumn>> before;
    };

    bool Confirm(const VoxelTerrainEditParams& p_stroke);
    std::set<ChunkPosition> RollBack(const std::deque<Prediction>& p_latest);
    std::set<ChunkPosition> Replay(const VoxelTerrainEditParams& p_stroke);

    VoxelTerrainData& terrain;
    std::deque<Prediction> predictions;
};

}  // namespace game
