/*
 * Applies strokes to the terrain before the server has ordered them, and queues each one with a
 * copy of the columns as they were before it. Predict adds to the queue. Apply takes the server's
 * next stroke and either matches it with a queued one or works it in beneath the queue by undoing,
 * editing and replaying. The order of the queue is the order of the edits, which both undoing and
 * confirming rely on.
 */
#include "game/terrain/VoxelTerrainStrokes.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "game/terrain/VoxelTerrainData.h"

namespace game {

std::set<ChunkPosition> VoxelTerrainStrokes::Predict(const VoxelTerrainEditParams& p_stroke) {
    const auto changed = Replay(p_stroke);
    if (changed.empty()) predictions.pop_back();  // a stroke without effect is not sent
    return changed;
}

// Appends the stroke even if it turns out to change nothing. The copies have to be taken before
// EditTerrain, and they include the effects of the strokes queued earlier.
std::set<ChunkPosition> VoxelTerrainStrokes::Replay(const VoxelTerrainEditParams& p_stroke) {
    Prediction& prediction = predictions.emplace_back(p_stroke);
    for (const ChunkPosition place : VoxelTerrainEdit::FindChunks(terrain, p_stroke))
        prediction.before.emplace(place, terrain.GetChunkData(place)->allColumns());
    const auto changed = VoxelTerrainEdit::EditTerrain(terrain, p_stroke);
    return {changed.begin(), changed.end()};
}

std::set<ChunkPosition> VoxelTerrainStrokes::Apply(const VoxelTerrainEditParams& p_stroke) {
    // A confirmed stroke is in the terrain already, so there is nothing to render.
    if (Confirm(p_stroke)) return {};
    std::deque<Prediction> later;
    // One shared chunk is enough to undo the whole queue. Swapping also empties it, since Replay
    // fills it again below.
    if (std::ranges::any_of(VoxelTerrainEdit::FindChunks(terrain, p_stroke), [this](ChunkPosition p_chunk) { return IsPredicted(p_chunk); }))
        later.swap(predictions);
    std::set<ChunkPosition> changed = RollBack(later);
    for (const ChunkPosition place : VoxelTerrainEdit::EditTerrain(terrain, p_stroke)) changed.insert(place);
    // Replaying takes new copies, which now contain the server's stroke. Strokes that have lost
    // their effect stay queued here, so that they can still be confirmed.
    for (const Prediction& prediction : later) changed.merge(Replay(prediction.stroke));
    return changed;
}

std::set<ChunkPosition> VoxelTerrainStrokes::RollBack(const std::deque<Prediction>& p_latest) {
    std::set<ChunkPosition> changed;
    // Newest first, so that a chunk changed by two strokes ends with the older copy.
    for (const Prediction& prediction : p_latest | std::views::reverse)
        for (const auto& [place, columns] : prediction.before) {
            terrain.GetChunkData(place)->SetColumns(columns);
            changed.insert(place);
        }
    return changed;
}

// Removes the prediction that a stroke from the server confirms. The server returns a player's strokes in the order in which they were sent.
bool VoxelTerrainStrokes::Confirm(const VoxelTerrainEditParams& p_stroke) {
    if (!p_stroke.isMarkChangedChunk) return false;
    const auto isMeant = [&](const Prediction& p_prediction) {
        return p_prediction.stroke.editMode == p_stroke.editMode && p_prediction.stroke.position == p_stroke.position;
    };
    const auto found = std::ranges::find_if(predictions, isMeant);
    if (found == predictions.end()) return false;
    for (const auto& [place, columns] : found->before) terrain.GetChunkData(place)->lastStroke = p_stroke.number;
    // Strokes queued before the match go as well, since the server has passed them in its order.
    predictions.erase(predictions.begin(), found + 1);
    return true;
}

std::vector<VoxelTerrainEditParams> VoxelTerrainStrokes::predicted() const {
    const auto found = predictions | std::views::transform(&Prediction::stroke);
    return {found.begin(), found.end()};
}

VoxelTerrainStrokes::Columns VoxelTerrainStrokes::GetConfirmedColumns() const {
    Columns confirmed;
    for (const Prediction& prediction : predictions) confirmed.insert(prediction.before.begin(), prediction.before.end());  // the first ones stay
    return confirmed;
}

bool VoxelTerrainStrokes::IsPredicted(ChunkPosition p_chunk) const {
    return std::ranges::any_of(predictions, [&](const Prediction& p_prediction) { return p_prediction.before.contains(p_chunk); });
}

}  // namespace game
