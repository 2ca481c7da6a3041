#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "game/Engine.h"

namespace game {

// The ground at one position: runs of solid ground and of air, from the bottom to the top. Each run is one number, which contains the height in
// hundredths at which it ends, and its material; the height of air is negative. There is at least one run, and the topmost one is always solid. A
// terrain has hundreds of thousands of columns, so up to three runs are stored in the column itself.
class VoxelTerrainDataColumn {
public:
    struct Cell {
        int density = 0;   // the depth inside the ground, in hundredths, at most 100; negative in the air
        int material = 0;  // 1 to 31; 0 for none

        bool operator==(const Cell&) const = default;
    };
    struct Ground {
        float height = 0;
        int material = 0;
    };

    static int ConvertDensitiveData(int p_rawHeight, int p_material);
    static float ConvertHeightData(int p_run);                    // negative for air
    static int CompareDensitiveHeight(int p_one, int p_another);  // of the heights: 1, 0 or -1

    explicit VoxelTerrainDataColumn(float p_height = 0, int p_material = 1);
    VoxelTerrainDataColumn(const VoxelTerrainDataColumn& p_other) { Hold(p_other.data()); }
    VoxelTerrainDataColumn(VoxelTerrainDataColumn&&) = default;
    VoxelTerrainDataColumn& operator=(VoxelTerrainDataColumn&&) = default;

    std::span<const int> data() const { return {many ? many.get() : few.data(), dataLength}; }
    void SetData(std::span<const int> p_runs);  // removes air on top, and merges air at the bottom
    bool AddData(int p_run);                    // adds solid ground on top; returns false if it is not higher than the present top
    bool IsAscending() const;                   // false only for damaged files

    float maxHeight() const { return ConvertHeightData(data().back()); }  // the top of the ground
    float minHeight() const;                                              // the bottom of the ground if there is air below it, otherwise 0
    int GetTopMaterial() const;

    Cell GetDensityMaterial(float p_height) const;
    int GetMaterial(float p_height) const { return GetDensityMaterial(p_height).material; }
    int GetDensity(float p_height) const { return GetDensityMaterial(p_height).density; }
    bool IsGroundSolid(float p_height) const { return GetDensity(p_height) >= 0; }

    // Finds the ground below a height. Inside the ground it returns the surface above if that is nearer than a distance, and otherwise the height
    // itself, or with p_onlyFindGroundSurface the next surface below.
    Ground GetGround(float p_targetY, bool p_onlyFindGroundSurface, int p_topSurfaceAllowDistance) const;

    // Cuts the ground off at a height, or raises it to that height.
    void FlattenHeight(float p_height);

    // The column as cells of one unit in height, starting at p_startHeight, for terraforming in all directions. The surface lies between two
    // neighbours whose densities have different signs, at the point where the interpolated density is 0.
    std::vector<Cell> ExportDensitive(int p_startHeight, int p_count) const;
    void ApplyDensitiveChange(int p_startHeight, std::span<const Cell> p_cells);

private:
    void Hold(std::span<const int> p_runs);

    std::array<int, 3> few{};
    std::uint32_t dataLength = 1;
    std::unique_ptr<int[]> many;  // all runs, if they are more than fit into few
};

}  // namespace game
