/*
 * Stores a column of ground as runs from bottom to top, each an int with the material in its low
 * bits and the height of its upper end above them, negative for air. A run begins where the one
 * below ends. Editing goes through cells of one unit: ExportDensitive derives them from the runs,
 * and ApplyDensitiveChange exports them again to find the changed ones. GetTopMaterial and
 * minHeight need at least one run, which SetData ensures even for empty input.
 */
#include "game/terrain/VoxelTerrainDataColumn.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdlib>

#include "engine/maths/Vector.h"
#include "game/terrain/VoxelTerrainConfig.h"

namespace game {

static constexpr int UNIT = 100;  // the number of height steps in one unit

static bool IsAir(int p_run) { return p_run < 0; }
// The shift drops the material and keeps the sign, so air up to 250 comes out as -250 before its
// sign is removed.
static int HeightOf(int p_run) { return std::abs(p_run >> VoxelTerrainConfig::MATERIAL_BIT); }
static int MaterialOf(int p_run) { return p_run & VoxelTerrainConfig::MATERIAL_BIT_MASK; }
static int ToRun(int p_rawHeight, int p_material) { return p_rawHeight * (VoxelTerrainConfig::MATERIAL_BIT_MASK + 1) | p_material; }

// Converts a height to hundredths. It rounds towards zero, but compensates for floating-point errors.
static int ToHundredths(float p_height) { return Truncate(p_height * UNIT + std::copysign(0.005f, p_height)); }

int VoxelTerrainDataColumn::ConvertDensitiveData(int p_rawHeight, int p_material) { return ToRun(p_rawHeight, p_material); }
float VoxelTerrainDataColumn::ConvertHeightData(int p_run) {
    return static_cast<float>(p_run >> VoxelTerrainConfig::MATERIAL_BIT) * VoxelTerrainConfig::DENSITIVE_TO_HEIGHT;
}
// Signs count here, so air up to 500 is lower than ground up to 100.
int VoxelTerrainDataColumn::CompareDensitiveHeight(int p_one, int p_another) {
    const int one = p_one >> VoxelTerrainConfig::MATERIAL_BIT, another = p_another >> VoxelTerrainConfig::MATERIAL_BIT;
    return (one > another) - (one < another);
}

// ---- Runs

VoxelTerrainDataColumn::VoxelTerrainDataColumn(float p_height, int p_material) : few{ToRun(ToHundredths(p_height), p_material)} {}

// Air at the top is dropped, and of several air runs at the bottom only the last remains: -200,
// -500, 700 becomes -500, 700.
void VoxelTerrainDataColumn::SetData(std::span<const int> p_runs) {
    while (!p_runs.empty() && IsAir(p_runs.back())) p_runs = p_runs.first(p_runs.size() - 1);
    while (p_runs.size() > 1 && IsAir(p_runs[0]) && IsAir(p_runs[1])) p_runs = p_runs.subspan(1);
    static constexpr int NOTHING[] = {1};  // a flat column of height 0
    Hold(p_runs.empty() ? NOTHING : p_runs);
}

bool VoxelTerrainDataColumn::AddData(int p_run) {
    if (ConvertHeightData(p_run) <= maxHeight()) return false;
    std::vector<int> longer(data().begin(), data().end());
    longer.push_back(p_run);
    Hold(longer);
    return true;
}

bool VoxelTerrainDataColumn::IsAscending() const { return std::ranges::is_sorted(data(), {}, HeightOf); }

void VoxelTerrainDataColumn::Hold(std::span<const int> p_runs) {
    std::unique_ptr<int[]> longer;  // assigned after the copy, since p_runs may refer to the old runs
    if (p_runs.size() > few.size()) longer = std::make_unique<int[]>(p_runs.size());
    std::ranges::copy(p_runs, longer ? longer.get() : few.data());
    dataLength = static_cast<std::uint32_t>(p_runs.size());
    many = std::move(longer);
}

// If the lowest run is air, the ground begins at its upper end.
float VoxelTerrainDataColumn::minHeight() const { return IsAir(data()[0]) ? -ConvertHeightData(data()[0]) : 0; }
int VoxelTerrainDataColumn::GetTopMaterial() const { return MaterialOf(data().back()); }

void VoxelTerrainDataColumn::FlattenHeight(float p_height) {
    if (p_height == maxHeight()) return;
    const int height = ToHundredths(p_height);
    std::vector<int> changed(data().begin(), data().end());
    // With ground up to 200 and 500, a height of 300 shortens the second run and one of 700
    // stretches it. If the height lies within air, that run becomes ground of its own material.
    auto last = std::ranges::find_if(changed, [height](int p_run) { return HeightOf(p_run) >= height; });
    const bool isCut = last != changed.end();
    if (!isCut) --last;
    const int material = MaterialOf(*last);
    // Joins the remaining part of the cut run with the one below, if both are of the same kind.
    if (isCut && last != changed.begin() && last[-1] == ToRun(HeightOf(last[-1]), material)) --last;
    *last = ToRun(height, material);
    changed.erase(last + 1, changed.end());
    Hold(changed);
}

// ---- Density at a height

// Returns density and material at a height. Above the ground, the material is that of the topmost run.
VoxelTerrainDataColumn::Cell VoxelTerrainDataColumn::GetDensityMaterial(float p_height) const {
    const int height = ToHundredths(p_height);
    // With ground up to 250, the density is 100 at height 100, 50 at 200 and, from the line after
    // the loop, -50 at 300.
    for (const int run : data())
        if (HeightOf(run) >= height) return {std::min(HeightOf(run) - height, UNIT) * (IsAir(run) ? -1 : 1), MaterialOf(run)};
    return {std::max(HeightOf(data().back()) - height, -UNIT), GetTopMaterial()};
}

// Take ground up to 200, air up to 500 and ground up to 900. A target of 300 is in the air and
// gives the ground at 200. A target of 600 gives the surface at 900 if that is less than the
// allowed distance above, otherwise the target itself, or with p_onlyFindGroundSurface the height
// 200 with the upper material.
VoxelTerrainDataColumn::Ground VoxelTerrainDataColumn::GetGround(float p_targetY, bool p_onlyFindGroundSurface, int p_topSurfaceAllowDistance) const {
    const int target = Truncate(Round(p_targetY * UNIT));
    Ground below;
    for (const int run : data()) {
        const Ground surface{ConvertHeightData(run), MaterialOf(run)};
        if (HeightOf(run) < target) {
            if (run > 0) below = surface;
            continue;
        }
        if (run <= 0) break;
        if (HeightOf(run) - target < p_topSurfaceAllowDistance * UNIT) return surface;
        if (!p_onlyFindGroundSurface) return {p_targetY, surface.material};
        return below.height != 0 || below.material != 0 ? Ground{below.height, surface.material} : surface;
    }
    return below;
}

// ---- Cells

static VoxelTerrainDataColumn::Cell Next(const VoxelTerrainDataColumn::Cell& p_last, int p_step, int p_material) {
    const int density = p_last.density + p_step;
    return {density != 0 ? density : p_step / UNIT, p_material};  // a density of 0 would be neither ground nor air
}

// Five cells from height 0, with ground up to 230, are 100, 100, 30, -70, -100: the third is
// filled to 30, and the fourth continues from it by a step of -100.
std::vector<VoxelTerrainDataColumn::Cell> VoxelTerrainDataColumn::ExportDensitive(int p_startHeight, int p_count) const {
    const auto wanted = static_cast<std::size_t>(p_count);
    std::vector<Cell> cells;
    cells.reserve(wanted + 1);
    const auto reached = [&] { return (p_startHeight + static_cast<int>(cells.size())) * UNIT; };
    bool wasAir = false;
    for (const int run : data()) {
        if (cells.size() >= wanted) break;
        const int density = IsAir(run) ? -UNIT : UNIT, end = (HeightOf(run) + UNIT - 1) / UNIT * UNIT, rest = HeightOf(run) % UNIT;
        if (!cells.empty() && IsAir(run) != wasAir) cells.push_back(Next(cells.back(), density, MaterialOf(run)));
        while (reached() < end && cells.size() < wanted) cells.push_back({density, MaterialOf(run)});
        if (reached() == end && rest != 0 && !cells.empty()) cells.back().density = IsAir(run) ? -rest : rest;
        wasAir = IsAir(run);
    }
    if (!cells.empty() && cells.size() < wanted) cells.push_back(Next(cells.back(), -UNIT, GetTopMaterial()));
    cells.resize(wanted, {-UNIT, GetTopMaterial()});
    // With a start of -2, cells 0 and 1 become full ground, and cell 2, at height 0, gets a
    // density of 1.
    if (p_startHeight < 0 && data()[0] <= VoxelTerrainConfig::MATERIAL_BIT_MASK)  // there is always ground below height 0
        for (int i = 0; i <= -p_startHeight && i < p_count; ++i) cells[static_cast<std::size_t>(i)].density = i < -p_startHeight ? UNIT : 1;
    return cells;
}

// Replaces the runs of the changed cells. Unchanged cells keep their runs, which have a finer resolution than cells.
void VoxelTerrainDataColumn::ApplyDensitiveChange(int p_startHeight, std::span<const Cell> p_cells) {
    std::vector<int> changed;
    const auto add = [&](int p_end, bool p_isAir, int p_material) {
        const auto isSame = [&](int p_run) { return IsAir(p_run) == p_isAir && MaterialOf(p_run) == p_material; };
        // A run of the same kind gives way to one that reaches higher, so equal neighbours join.
        if (!changed.empty() && isSame(changed.back())) changed.pop_back();
        changed.push_back(ToRun(p_isAir ? -p_end : p_end, p_material));
    };
    const auto keep = [&](int p_from, int p_to) {
        for (const int run : data()) {
            if (HeightOf(run) > p_from) add(std::min(HeightOf(run), p_to), IsAir(run), MaterialOf(run));
            if (HeightOf(run) >= p_to) return;
        }
        // Without this air, ground added later would reach down to the old surface. INT_MAX would
        // not fit beside a material, and SetData removes air at the top anyway.
        if (p_to < INT_MAX) add(p_to, true, GetTopMaterial());  // air above the ground
    };
    const std::vector<Cell> before = ExportDensitive(p_startHeight, static_cast<int>(p_cells.size()));
    int height = p_startHeight * UNIT;
    if (height > 0) keep(0, height);
    for (std::size_t i = 0; i < p_cells.size(); ++i, height += UNIT) {
        if (height < 0) continue;  // runs cannot end below 0
        const Cell& cell = p_cells[i];
        // If the cells 100, 100, 30, -70 come back with 80 as the third, of the same material, the
        // pieces join to ground up to 280.
        if (cell == before[i]) keep(height, height + UNIT);
        else add(height + std::abs(cell.density), cell.density < 0, cell.material);
    }
    // The cells may end below 0, where no runs are kept.
    keep(std::max(height, 0), INT_MAX);
    SetData(changed);
}

}  // namespace game
