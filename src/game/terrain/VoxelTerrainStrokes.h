#pragma once

#include <deque>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "game/terrain/VoxelTerrainDataColumn.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace game {

// Client-side prediction for terraforming. The effect of a stroke depends on earlier ones, so all clients apply strokes in the server's order. Only
// the player's own strokes are shown at once. If the server orders a stroke of another player before them, they are rolled back and replayed after
// it.
class VoxelTerrainStrokes {
public:
    using Columns = std::map<ChunkPosition, std::vector<VoxelTerrainDataColumn>>;

    explicit VoxelTerrainStrokes(VoxelTerrainData& p_terrain) : terrain(p_terrain) {}

    // These functions return the chunks that have to be rendered again.
    std::set<ChunkPosition> Predict(const VoxelTerrainEditParams& p_stroke);
    std::set<ChunkPosition> Apply(const VoxelTerrainEditParams& p_stroke);                              // the next stroke in the server's order
    std::set<ChunkPosition> TakeBackPredictions() { return RollBack(std::exchange(predictions, {})); }  // the server will refuse them

    std::vector<VoxelTerrainEditParams> predicted() const;  // the strokes that the server has not ordered yet
    Columns GetConfirmedColumns() const;                    // of the chunks with predictions, without those
    bool IsPredicted(ChunkPosition p_chunk) const;          // the chunk has a stroke that the server has not ordered yet
    void Clear() { predictions.clear(); }

private:
    struct Prediction {
        VoxelTerrainEditParams stroke;
        Columns before;
    };

    bool Confirm(const VoxelTerrainEditParams& p_stroke);
    std::set<ChunkPosition> RollBack(const std::deque<Prediction>& p_latest);
    std::set<ChunkPosition> Replay(const VoxelTerrainEditParams& p_stroke);

    VoxelTerrainData& terrain;
    std::deque<Prediction> predictions;
};

}  // namespace game
