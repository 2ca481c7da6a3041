// The queries of VoxelTerrainControl about the ground.
#include <cmath>
#include <numbers>

#include "engine/physics/Physics.h"
#include "game/core/LayerHelper.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"

namespace game {

// Every caller has to handle a null result, which GetColumn gives when the terrain has no chunk at
// that place. The height of the position plays no part in the search.
const VoxelTerrainDataColumn* VoxelTerrainControl::FindColumn(const Vector3& p_position) const {
    return terrainData->GetColumn(Truncate(p_position.x), Truncate(p_position.z));
}

// The upper edge is exclusive: with a terrainSize of 1024 the columns run from 0 to 1023. Height,
// slope and normal queries test this first and answer with flat ground when it fails.
bool VoxelTerrainControl::IsOnTerrain(int p_x, int p_z) const { return p_x >= 0 && p_z >= 0 && p_x < terrainSize && p_z < terrainSize; }

Ref<VoxelTerrainDataChunk> VoxelTerrainControl::GetChunkDataFromPosition(const Vector3& p_position) const {
    return terrainData->GetChunkData(GetChunkPosition(p_position));
}

float VoxelTerrainControl::GetTerrainHeight(const Vector3& p_position) const {
    const int x = Truncate(p_position.x), z = Truncate(p_position.z);
    return IsOnTerrain(x, z) ? terrainData->GetTerrainHeight(x, z) : terrainData->baseHeight;
}

float VoxelTerrainControl::GetTerrainExactHeight(const Vector3& p_position) const {
    // Rounds down before the conversion, so that -0.4 becomes -1 and counts as outside. Truncation
    // alone would turn it into 0, and the interpolation would run with a negative fraction.
    const bool isInside = IsOnTerrain(Truncate(std::floor(p_position.x)), Truncate(std::floor(p_position.z)));
    return isInside ? terrainData->GetTerrainExactHeight(p_position.x, p_position.z) : terrainData->baseHeight;
}

float VoxelTerrainControl::GetTerrainLowestHeight(const Vector3& p_position) const {
    return terrainData->GetTerrainLowestHeight(p_position.x, p_position.z);
}

float VoxelTerrainControl::GetMeshHeight(const Vector3& p_position) const {
    constexpr float ABOVE_COLUMNS = 10;  // metres
    const float height = GetTerrainExactHeight(p_position), top = height + ABOVE_COLUMNS;
    // The ray starts 10 metres above the column height and is as long as its start is high, so it
    // ends at height 0. For a column height of 25 it starts at 35 and covers 35 metres. If it
    // meets no terrain mesh, for example because the chunk is not built, the column height is the
    // answer.
    const Hit mesh = Physics::CastRay({{p_position.x, top, p_position.z}, -Vector3::UP}, top, {LayerHelper::LAYER_TERRAIN}, Triggers::IGNORE);
    return mesh ? mesh.point.y : height;
}

VoxelTerrainDataColumn::Ground VoxelTerrainControl::GetTerrainGround(const Vector3& p_position, bool p_onlyFindGroundSurface,
                                                                     int p_topSurfaceAllowDistance) const {
    const VoxelTerrainDataColumn* column = FindColumn(p_position);
    // The height -1 tells the caller that there is no chunk here.
    if (!column) return {-1, 0};
    return column->GetGround(p_position.y, p_onlyFindGroundSurface, p_topSurfaceAllowDistance);
}

int VoxelTerrainControl::GetTerrainMaterial(const Vector3& p_position) const {
    const VoxelTerrainDataColumn* column = FindColumn(p_position);
    return column ? column->GetMaterial(p_position.y) : 0;
}

Color VoxelTerrainControl::GetTerrainColor(const Vector3& p_position) const {
    const auto& surfaces = dataVO->surfaces;
    if (surfaces.empty()) return {};
    // Material numbers start at 1 and the list at 0. With three surfaces, material 3 takes index
    // 2, material 0 (no column) is raised to index 0, and material 7 is lowered to index 2.
    return surfaces[static_cast<std::size_t>(std::clamp(GetTerrainMaterial(p_position) - 1, 0, static_cast<int>(surfaces.size()) - 1))].color;
}

bool VoxelTerrainControl::IsGroundSolid(const Vector3& p_position) const { return terrainData->IsGroundSolid(p_position); }

float VoxelTerrainControl::GetTerrainSlope(const Vector3& p_position, int p_radius) const {
    const int x = Truncate(p_position.x), z = Truncate(p_position.z);
    // The data answers in radians, this class in degrees.
    return IsOnTerrain(x, z) ? terrainData->GetTerrainSlope(x, z, p_radius) * DEGREES : 0;
}

Vector3 VoxelTerrainControl::GetTerrainNormalV3(const Vector3& p_position) const {
    const int x = Truncate(p_position.x), z = Truncate(p_position.z);
    return IsOnTerrain(x, z) ? terrainData->GetTerrainNormalV3(x, z, 1) : Vector3::UP;
}

float VoxelTerrainControl::waterLevel() const { return terrainData->waterLevel; }

bool VoxelTerrainControl::IsNearWaterArea(const Vector3& p_position, float p_radius, float p_maxHeight, int p_samples) const {
    if (IsInWaterArea(p_position)) return true;
    // A point too high above the water is ruled out before the more expensive sampling.
    if (p_position.y - waterLevel() > p_maxHeight) return false;
    for (int i = 0; i < p_samples; ++i) {
        // The samples lie on the circle itself, at equal angles: four of them stand at 0, 90, 180
        // and 270 degrees. Water inside the circle or between two samples goes unnoticed, so a
        // large radius needs more samples.
        const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / static_cast<float>(p_samples);
        if (GetTerrainHeight(p_position + Vector3{std::cos(angle), 0, std::sin(angle)} * p_radius) < waterLevel()) return true;
    }
    return false;
}

bool VoxelTerrainControl::HasHigherAreaInMiddle(const Vector3& p_from, const Vector3& p_to, float p_higher, int p_split) const {
    // The limit is measured from the higher end. With ends at 10 and 14 and p_higher at 2, ground
    // from 16 upwards counts as higher.
    const float height = std::max(GetTerrainHeight(p_from), GetTerrainHeight(p_to)) + p_higher;
    return IsAnyInMiddle(p_from, p_to, p_split, [height](float p_ground) { return p_ground >= height; });
}

bool VoxelTerrainControl::HasWaterAreaInMiddle(const Vector3& p_from, const Vector3& p_to) const {
    // Ten parts give at most nine tested points. On a line of 200 units they are 20 apart, so a
    // narrower stream can lie between them.
    return IsAnyInMiddle(p_from, p_to, 10, [this](float p_ground) { return p_ground < waterLevel(); });
}

// Tests the heights at the points that divide the line into parts, which are at least 5 units long.
bool VoxelTerrainControl::IsAnyInMiddle(const Vector3& p_from, const Vector3& p_to, int p_split, const std::function<bool(float)>& p_isWanted) const {
    const Vector3 offset = (p_to - p_from).flat();
    // A line of 32 units with a p_split of 10 gets 6 parts, and the loop tests the 5 points
    // between them, not the ends. Below 10 units there is at most one part, so nothing is tested
    // and the answer is false.
    const int parts = std::min(p_split, Truncate(offset.length() / 5));
    for (int i = 1; i < parts; ++i)
        if (p_isWanted(GetTerrainHeight(p_from + offset * (static_cast<float>(i) / static_cast<float>(parts))))) return true;
    return false;
}

}  // namespace game
