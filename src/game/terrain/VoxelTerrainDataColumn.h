#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "game/Engine.h"

namespace game {

// The ground at one place: runs of solid ground and of air, from the bottom to the top. Each is one number, the height in hundredths at
// which the run ends and its material; air has a negative height. The topmost run is solid always, and there is one at least.
//
// A terrain has hundreds of thousands of columns, so that up to three runs lie in the column itself.
class VoxelTerrainDataColumn {
public:
    struct Cell {
        int density = 0;   // how far inside the ground, in hundredths, at most 100; negative in the air
        int material = 0;  // 1 to 31, 0 where there is none

        bool operator==(const Cell&) const = default;
    };
    struct Ground {
        float height = 0;
        int material = 0;
    };

    static int ConvertDensitiveData(int p_rawHeight, int p_material);
    static float ConvertHeightData(int p_run);                    // negative for air
    static int CompareDensitiveHeight(int p_one, int p_another);  // of these heights: 1, 0 or -1

    explicit VoxelTerrainDataColumn(float p_height = 0, int p_material = 1);
    VoxelTerrainDataColumn(const VoxelTerrainDataColumn& p_other) { Hold(p_other.data()); }
    VoxelTerrainDataColumn(VoxelTerrainDataColumn&&) = default;
    VoxelTerrainDataColumn& operator=(VoxelTerrainDataColumn&&) = default;

    std::span<const int> data() const { return {many ? many.get() : few.data(), count}; }
    void SetData(std::span<const int> p_runs);  // air on top goes, and so does all air below the ground but the last run
    bool AddData(int p_run);                    // solid ground on top; false when it is not higher than what is there
    bool IsAscending() const;                   // as the runs of every column are, unless they come from a damaged file

    float maxHeight() const { return ConvertHeightData(data().back()); }  // the top of the ground
    float minHeight() const;                                              // its bottom, when there is air below it, and 0 otherwise
    int GetTopMaterial() const;

    Cell GetDensityMaterial(float p_height) const;
    int GetMaterial(float p_height) const { return GetDensityMaterial(p_height).material; }
    int GetDensity(float p_height) const { return GetDensityMaterial(p_height).density; }
    bool IsGroundSolid(float p_height) const { return GetDensity(p_height) >= 0; }

    // The ground below a height; inside of the ground the surface above it when that is nearer than a distance, and otherwise the height
    // itself, or the next surface below it when only surfaces count.
    Ground GetGround(float p_targetY, bool p_onlyFindGroundSurface, int p_topSurfaceAllowDistance) const;

    // Cuts the ground off at a height, or raises it to there.
    void FlattenHeight(float p_height);

    // The cells from one height on, each one unit high, to shape the ground in all directions. Where the sign of two neighbours differs,
    // the surface lies as far from each as its density says.
    std::vector<Cell> ExportDensitive(int p_startHeight, int p_count) const;
    void ApplyDensitiveChange(int p_startHeight, std::span<const Cell> p_cells);

private:
    void Hold(std::span<const int> p_runs);

    std::array<int, 3> few{};
    std::uint32_t count = 1;
    std::unique_ptr<int[]> many;  // all of them, when they are more than fit above
};

}  // namespace game
