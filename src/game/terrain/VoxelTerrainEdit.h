#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Vector.h"
#include "game/terrain/VoxelTerrainConfig.h"

namespace game {

class TerraformActionDAO;
class VoxelTerrainData;

enum class VoxelTerrainEditMode { NONE, DIG, ADD, FLATTEN, SMOOTH, REPLACE, LOWER, RAISE };

// A terraforming stroke: its brush, strength and position.
struct VoxelTerrainEditParams {
    VoxelTerrainEditMode editMode = VoxelTerrainEditMode::NONE;
    Vector3 position;                 // the center of the brush, in world space
    float size = 2, strength = 1;     // the radius of the brush, and the effect of one stroke
    float power = 0;                  // the strength as a change of height, below 0 to dig
    std::optional<float> flatHeight;  // the height for FLATTEN; if it is empty, it is derived from the ground below the brush
    int material = 1;                 // the material of the ground that EditChunk_Terraform adds or changes
    bool isMarkChangedChunk = true;   // marks the changed chunks for saving; false for strokes of other players, whose clients save them
    int number = 0;                   // the sequence number from the server; 0 before that

    // Sets the default brush of a mode.
    void SetBrush(VoxelTerrainEditMode p_mode);
    void UpdatePower();  // derives the power from the strength
    // Converts a stroke of another player, and limits it to what the controls allow.
    static VoxelTerrainEditParams Of(const TerraformActionDAO& p_stroke);
};

// Terraforming with a round brush whose strength falls off towards its rim.
class VoxelTerrainEdit {
public:
    // Applies a stroke to the chunk below the brush and to its neighbours, except to chunks that contain it already. Returns the chunks that have to
    // be rendered again, starting with the one below the brush, or none if nothing has changed.
    static std::vector<ChunkPosition> EditTerrain(VoxelTerrainData& p_terrain, VoxelTerrainEditParams p_params, bool p_editNearbyChunks = true);
    static bool EditChunk(VoxelTerrainData& p_terrain, ChunkPosition p_chunk, const VoxelTerrainEditParams& p_params);  // only this chunk
    // Finds the chunks whose data or look a stroke may change, starting with the one below the brush; none if there is no chunk below it.
    static std::vector<ChunkPosition> FindChunks(const VoxelTerrainData& p_terrain, const VoxelTerrainEditParams& p_params);

    // Digs or adds ground within a sphere, in one chunk. Returns false if nothing has changed. The game does not use it, since only the tops of
    // columns are rendered.
    static bool EditChunk_Terraform(VoxelTerrainData& p_terrain, ChunkPosition p_chunk, const VoxelTerrainEditParams& p_params);

    // Both return true if the shapes only touch.
    static bool BoxIntersectsSphere(const Vector3& p_min, const Vector3& p_max, const Vector3& p_center, float p_radius);
    static bool ChunkIntersectsSphere(ChunkPosition p_chunk, int p_chunkSize, float p_minHeight, float p_maxHeight, const Vector3& p_center,
                                      float p_radius);
};

}  // namespace game
