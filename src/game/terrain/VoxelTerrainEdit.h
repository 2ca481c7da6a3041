#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Vector.h"
#include "game/terrain/VoxelTerrainConfig.h"

namespace game {

class TerraformActionDAO;
class VoxelTerrainData;

enum class VoxelTerrainEditMode { NONE, DIG, ADD, FLATTEN, SMOOTH, REPLACE, LOWER, RAISE };

// How the ground is shaped: with what brush, how strongly and where.
struct VoxelTerrainEditParams {
    VoxelTerrainEditMode editMode = VoxelTerrainEditMode::NONE;
    Vector3 position;                 // of the middle of the brush, in the world
    float size = 2, strength = 1;     // the radius of the brush, and how much one stroke does
    float power = 0;                  // the same as a change of height, less than 0 to dig
    std::optional<float> flatHeight;  // what FLATTEN aims at; as long as there is none, it follows from the ground below the brush
    int material = 1;                 // of all that EditChunk_Terraform adds or adds to
    bool isMarkChangedChunk = true;   // what changes is saved and sent; not so for the strokes of others, who do it themselves
    int number = 0;                   // where the server has put it among all strokes; 0 before that

    // What the controls offer for each way of shaping the ground.
    void SetBrush(VoxelTerrainEditMode p_mode);
    void UpdatePower();  // to the strength
    // The stroke of another player, who can do no more than the controls offer.
    static VoxelTerrainEditParams Of(const TerraformActionDAO& p_stroke);
};

// Terraforming with a round brush whose strength falls off towards its rim.
class VoxelTerrainEdit {
public:
    // One stroke on the chunk below the brush and on its neighbours, except where they have it already. Returns the chunks that have to be drawn
    // again, that one first, or none when nothing has changed there.
    static std::vector<ChunkPosition> EditTerrain(VoxelTerrainData& p_terrain, VoxelTerrainEditParams p_params, bool p_editNearbyChunks = true);
    static bool EditChunk(VoxelTerrainData& p_terrain, ChunkPosition p_chunk, const VoxelTerrainEditParams& p_params);  // on one alone
    // Those that a stroke may change or let look different, the one below the brush first; none when there is none below it.
    static std::vector<ChunkPosition> FindChunks(const VoxelTerrainData& p_terrain, const VoxelTerrainEditParams& p_params);

    // Digs and builds in all directions inside of a ball, within one chunk; false when nothing has changed. No control leads here: only the
    // tops of columns are drawn.
    static bool EditChunk_Terraform(VoxelTerrainData& p_terrain, ChunkPosition p_chunk, const VoxelTerrainEditParams& p_params);

    // Touching counts.
    static bool BoxIntersectsSphere(const Vector3& p_min, const Vector3& p_max, const Vector3& p_center, float p_radius);
    static bool ChunkIntersectsSphere(ChunkPosition p_chunk, int p_chunkSize, float p_minHeight, float p_maxHeight, const Vector3& p_center,
                                      float p_radius);
};

}  // namespace game
