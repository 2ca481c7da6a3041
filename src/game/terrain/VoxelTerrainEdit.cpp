/*
 * Changes the ground with a round brush, in two ways. EditTerrain collects the chunks within
 * reach, fixes one height for flattening, and passes each chunk that lacks the stroke to
 * EditChunk, which moves the tops of the columns with a function chosen by mode.
 * EditChunk_Terraform instead changes densities inside a sphere, on cells exported from the
 * columns and written back. Both reach the columns through Brush, then reload the height range of
 * the chunk and, if asked, mark it for saving. They read the power and not the strength, so
 * UpdatePower has to run before them.
 */
#include "game/terrain/VoxelTerrainEdit.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>
#include <utility>

#include "game/data/ActionRecords.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/terrain/VoxelTerrainRender.h"

namespace game {

// ---- Brushes

void VoxelTerrainEditParams::SetBrush(VoxelTerrainEditMode p_mode) {
    using enum VoxelTerrainEditMode;
    const auto set = [this](float p_size, float p_strength) {
        size = p_size;
        strength = p_strength;
    };
    editMode = p_mode;
    // The remaining modes keep the present size and strength.
    if (p_mode == DIG) set(4, 10);
    else if (p_mode == ADD || p_mode == LOWER || p_mode == RAISE) set(5, 25);  // these modes have the same effect
    else if (p_mode == FLATTEN) set(8, 30);
}

// Only DIG gets a negative power: its default strength of 10 gives -0.3, while the 25 of ADD gives
// 0.75.
void VoxelTerrainEditParams::UpdatePower() { power = (editMode == VoxelTerrainEditMode::DIG ? -1.f : 1.f) * strength * 0.03f; }

VoxelTerrainEditParams VoxelTerrainEditParams::Of(const TerraformActionDAO& p_stroke) {
    // Size and strength start at 0, so a mode for which SetBrush sets nothing is limited to size
    // 0, and the size checks of the edits then drop the stroke.
    VoxelTerrainEditParams params{.size = 0, .strength = 0, .isMarkChangedChunk = false};
    params.SetBrush(p_stroke.editMode);
    params.position = p_stroke.position;
    // The defaults that SetBrush has just set are the upper limits: a DIG stroke of size 9 is cut
    // to 4.
    params.size = std::clamp(p_stroke.size, 0.f, params.size);
    params.strength = std::clamp(p_stroke.strength, 0.f, params.strength);
    params.number = p_stroke.number;
    params.UpdatePower();
    return params;
}

// ---- Heightmap edits

namespace {

// The terraforming brush in the local space of a chunk.
class Brush {
public:
    Brush(VoxelTerrainDataChunk& p_chunk, const VoxelTerrainEditParams& p_params) : chunk(p_chunk), radius(p_params.size) {
        const auto corner = [&](int p_index) { return static_cast<float>(p_index * chunk.size); };
        // Only x and z become local; y stays a world height. For a neighbour of the chunk below
        // the brush, the middle lies outside the chunk.
        middle = p_params.position - Vector3{corner(chunk.position.x), 0, corner(chunk.position.z)};
    }

    // Calls a function for each column in the square around the brush, with its distance from the center; 1 is the rim.
    using Function = std::function<void(VoxelTerrainDataColumn& p_column, float p_distance)>;
    void ForEachAround(const Function& p_function) const {
        // The square is cut to the chunk, and its upper end is exclusive: a middle of 10.5 and a
        // radius of 4 give the columns 6 to 13. The radius must be above 0, since the distances
        // are divided by it.
        const auto from = [&](float p_middle) { return std::max(0, Truncate(std::floor(p_middle - radius))); };
        const auto end = [&](float p_middle) { return std::min(chunk.size, Truncate(std::floor(p_middle + radius))); };
        for (int x = from(middle.x); x < end(middle.x); ++x)
            for (int z = from(middle.z); z < end(middle.z); ++z)
                p_function(chunk.column(x, z), std::hypot(static_cast<float>(x) - middle.x, static_cast<float>(z) - middle.z) / radius);
    }
    void ForEachBelow(const Function& p_function) const {
        ForEachAround([&](VoxelTerrainDataColumn& p_column, float p_distance) {
            if (p_distance <= 1) p_function(p_column, p_distance);
        });
    }

    VoxelTerrainDataChunk& chunk;
    const float radius;
    Vector3 middle;
};

using NewHeight = std::function<float(float p_height, float p_distance)>;  // returns the new height of a column, or p_height for no change

// Marks a stroke as applied. Returns false if the chunk contains it already.
bool TakeStroke(VoxelTerrainDataChunk& p_chunk, int p_number) {
    // A stroke without a number is applied each time and leaves lastStroke alone.
    if (p_number == 0) return true;
    // Numbers have to arrive in ascending order: after stroke 7, both 7 and 5 are refused, and 8
    // is taken.
    if (p_number <= p_chunk.lastStroke) return false;
    p_chunk.lastStroke = p_number;
    return true;
}

NewHeight EditChunk_RaiseLow(float p_power) {
    static constexpr float LOWEST = 0.1f, HIGHEST = 150;
    return [p_power](float p_height, float p_distance) {
        // The limits are tested on the old height, so raising 149.9 with a power of 0.75 still
        // gives 150.65 at the center. With a power of -0.3, a height of 10 becomes 9.7 at the
        // center and 9.85 halfway to the rim, and 0.2 stops at 0.1.
        if (p_power < 0 ? p_height < LOWEST : p_height > HIGHEST) return p_height;
        return std::max(p_height + p_power * (1 - p_distance), LOWEST);
    };
}

// Returns the height for flattening: the height that the player points at, or one closer to the surrounding ground if that is far away.
float FindFlatHeight(const Brush& p_brush) {
    const float pointed = p_brush.middle.y;
    float above = 0;
    int count = 0;
    p_brush.ForEachBelow([&](const VoxelTerrainDataColumn& p_column, float p_distance) {
        // The squared distance makes the ground near the rim count most, and the center hardly at
        // all.
        above += p_distance * p_distance * (p_column.maxHeight() - pointed);
        ++count;
    });
    const float blended = 0.3f * above / static_cast<float>(std::max(count, 1));
    // A weighted mean difference of 5 is blended to 1.5, which is below 2, so the pointed height
    // stays; a difference of 10 moves the target up by 3.
    const float target = std::abs(blended) < 2 ? pointed : pointed + blended;
    const int hundredths = target > 0 ? Truncate(target * VoxelTerrainConfig::HEIGHT_TO_DENSITIVE) : 1;
    // The result is never a whole number of units: 12 becomes 1200 hundredths, then 1201, and so
    // 12.01. A target of 0 or less gives 0.01.
    return static_cast<float>(hundredths % 100 == 0 ? hundredths + 1 : hundredths) * VoxelTerrainConfig::DENSITIVE_TO_HEIGHT;
}

NewHeight EditChunk_Flatten(float p_flatHeight, float p_power) {
    return [p_flatHeight, part = std::max(p_power, 0.1f)](float p_height, float) {
        // The distance is ignored, so the ground is levelled equally up to the rim. The snap
        // within 0.3 ends an approach that interpolation alone would draw out: with a target of 10
        // and a power of 0.9, 14 becomes 10.4, then 10.04, then 10.
        return std::abs(p_height - p_flatHeight) < 0.3f ? p_flatHeight : Lerp(p_height, p_flatHeight, part);
    };
}

NewHeight NewHeightOf(const VoxelTerrainEditParams& p_params, const Brush& p_brush) {
    switch (p_params.editMode) {
        case VoxelTerrainEditMode::DIG:
        case VoxelTerrainEditMode::ADD:
        case VoxelTerrainEditMode::LOWER:
        case VoxelTerrainEditMode::RAISE: return EditChunk_RaiseLow(p_params.power);
        case VoxelTerrainEditMode::FLATTEN:
            return EditChunk_Flatten(p_params.flatHeight ? *p_params.flatHeight : FindFlatHeight(p_brush), p_params.power);
        // The empty function tells EditChunk that this mode does not change heights.
        default: return nullptr;
    }
}

}  // namespace

std::vector<ChunkPosition> VoxelTerrainEdit::EditTerrain(VoxelTerrainData& p_terrain, VoxelTerrainEditParams p_params, bool p_editNearbyChunks) {
    std::vector<ChunkPosition> places = FindChunks(p_terrain, p_params);
    if (places.empty()) return {};
    if (!p_editNearbyChunks) places.resize(1);
    if (p_params.editMode == VoxelTerrainEditMode::FLATTEN && !p_params.flatHeight)  // determined at the center, and used for the neighbours as well
        p_params.flatHeight = FindFlatHeight(Brush(*p_terrain.GetChunkData(places.front()), p_params));
    bool isChanged = false;
    // A chunk is marked as containing the stroke even if EditChunk then changes nothing in it.
    for (const ChunkPosition place : places)
        if (TakeStroke(*p_terrain.GetChunkData(place), p_params.number)) isChanged |= EditChunk(p_terrain, place, p_params);
    // A single changed chunk keeps the whole list, including neighbours where only the look is
    // affected.
    if (!isChanged) places.clear();
    return places;
}

bool VoxelTerrainEdit::EditChunk(VoxelTerrainData& p_terrain, ChunkPosition p_chunk, const VoxelTerrainEditParams& p_params) {
    const auto chunk = p_terrain.GetChunkData(p_chunk);
    // The last condition drops a brush that does not reach above height 0.
    if (!chunk || p_params.size <= 0 || p_params.position.y + p_params.size <= 0) return false;
    // Beyond the border of the chunk below the brush, heights do not matter, or a steep hill would end there in a wall.
    const bool isBelow = p_chunk == VoxelTerrainConfig::GetChunkPosition(p_params.position, chunk->size);
    const bool isMet = ChunkIntersectsSphere(p_chunk, chunk->size, chunk->minHeight(), chunk->maxHeight(), p_params.position, p_params.size);
    if (isBelow && !isMet) return false;
    const Brush brush(*chunk, p_params);
    const NewHeight newHeight = NewHeightOf(p_params, brush);
    if (!newHeight) return false;
    bool isChanged = false;
    brush.ForEachBelow([&](VoxelTerrainDataColumn& p_column, float p_distance) {
        const float before = p_column.maxHeight();
        p_column.FlattenHeight(newHeight(before, p_distance));
        // Compares the height that the column now reports, not the requested one, so a change lost
        // in storing does not count.
        isChanged |= p_column.maxHeight() != before;
    });
    if (!isChanged) return false;
    // The sphere test of the next stroke reads this range, so it has to follow the new heights.
    chunk->ReloadMinMaxHeight();
    if (p_params.isMarkChangedChunk) chunk->MarkChangedData();
    return true;
}

std::vector<ChunkPosition> VoxelTerrainEdit::FindChunks(const VoxelTerrainData& p_terrain, const VoxelTerrainEditParams& p_params) {
    const auto placeOf = [&](const Vector3& p_position) { return VoxelTerrainConfig::GetChunkPosition(p_position, p_terrain.chunkSize); };
    const ChunkPosition middle = placeOf(p_params.position);
    if (!p_terrain.HasChunkData(middle) || p_params.size <= 0) return {};
    // The shading of a chunk also depends on the slopes beyond its edge.
    const Vector3 reach = Vector3{1, 0, 1} * (p_params.size + VoxelTerrainRender::SLOPE_REACH);
    const ChunkPosition from = placeOf(p_params.position - reach), to = placeOf(p_params.position + reach);
    // The middle goes first because EditTerrain takes the flat height from the front and may keep
    // only that entry. The loop skips it to avoid a duplicate.
    std::vector<ChunkPosition> places{middle};
    for (int x = from.x; x <= to.x; ++x)
        for (int z = from.z; z <= to.z; ++z)
            if (ChunkPosition{x, z} != middle && p_terrain.HasChunkData({x, z})) places.push_back({x, z});
    return places;
}

bool VoxelTerrainEdit::BoxIntersectsSphere(const Vector3& p_min, const Vector3& p_max, const Vector3& p_center, float p_radius) {
    // Clamping the center to the box gives the point of the box nearest to it. For a box that ends
    // at 16 and a center at 19 with radius 3, the test is 9 <= 9, a hit.
    return (Max(p_min, Min(p_max, p_center)) - p_center).squaredLength() <= p_radius * p_radius;
}

bool VoxelTerrainEdit::ChunkIntersectsSphere(ChunkPosition p_chunk, int p_chunkSize, float p_minHeight, float p_maxHeight, const Vector3& p_center,
                                             float p_radius) {
    const auto corner = [&](int p_x, float p_height, int p_z) {
        return Vector3{static_cast<float>(p_x * p_chunkSize), p_height, static_cast<float>(p_z * p_chunkSize)};
    };
    return BoxIntersectsSphere(corner(p_chunk.x, p_minHeight, p_chunk.z), corner(p_chunk.x + 1, p_maxHeight, p_chunk.z + 1), p_center, p_radius);
}

// ---- Volumetric edits

namespace {

using Cell = VoxelTerrainDataColumn::Cell;

// Returns the new density of a cell. Cells near the center change faster, and have higher limits.
int ChangeDensity(int p_density, float p_distance, float p_power) {
    const float most = std::cos(p_distance * std::numbers::pi_v<float> / 2) * VoxelTerrainConfig::DENSITIVE_HIGH;
    float density = most * p_power * 0.5f + static_cast<float>(p_density);
    // A cell already past its limit is not pulled back to it. With a DENSITIVE_HIGH of 100 and a
    // power of 0.75, a cell of -50 at the center first becomes -12.5, and then moves three
    // quarters of the way to 100, which gives 71 after truncation.
    if (p_power > 0 ? density < most : density > -most) density = Lerp(density, p_power > 0 ? most : -most, std::abs(p_power));
    const int changed = std::clamp(Truncate(density), VoxelTerrainConfig::DENSITIVE_LOW, VoxelTerrainConfig::DENSITIVE_HIGH);
    // 0 has no sign, and the surface is found between cells of different signs, so a density of 0
    // becomes barely solid ground.
    return changed != 0 ? changed : 1;
}

void RemoveFloating(std::vector<Cell>& p_cells) {
    // Turns solid cells with air directly above and below into air; two solid cells in a row stay.
    // The first and last cell are not judged, since one of their neighbours is outside the window.
    // Writing i + 1 on the left keeps an empty list from wrapping around.
    for (std::size_t i = 1; i + 1 < p_cells.size(); ++i)
        if (p_cells[i - 1].density < 0 && p_cells[i].density >= 0 && p_cells[i + 1].density < 0) p_cells[i].density = -1;
}

}  // namespace

bool VoxelTerrainEdit::EditChunk_Terraform(VoxelTerrainData& p_terrain, ChunkPosition p_chunk, const VoxelTerrainEditParams& p_params) {
    const auto chunk = p_terrain.GetChunkData(p_chunk);
    if (!chunk || p_params.size <= 0) return false;
    const Brush brush(*chunk, p_params);
    const int lowest = std::max(0, Truncate(std::floor(brush.middle.y - brush.radius)));
    // A middle of 10.5 and a radius of 4 give the cells 6 to 14, so lowest is 6 and count is 9. A
    // sphere entirely below 0 gives no cells.
    const int count = std::max(0, Truncate(std::ceil(brush.middle.y + brush.radius)) - lowest);
    std::vector<std::pair<VoxelTerrainDataColumn*, std::vector<Cell>>> window;
    bool isChanged = false;
    brush.ForEachAround([&](VoxelTerrainDataColumn& p_column, float p_distance) {
        std::vector<Cell>& cells = window.emplace_back(&p_column, p_column.ExportDensitive(lowest, count)).second;
        for (int i = 0; i < count; ++i) {
            // Combines the horizontal and vertical distances, both in radii: 0.6 and 0.9 give
            // about 1.08, so that cell is outside the sphere.
            const float distance = std::hypot(p_distance, (static_cast<float>(lowest + i) - brush.middle.y) / brush.radius);
            if (distance > 1) continue;
            Cell& cell = cells[static_cast<std::size_t>(i)];
            const int density = ChangeDensity(cell.density, distance, p_params.power);
            isChanged |= std::exchange(cell.density, density) != density;
            if (p_params.editMode == VoxelTerrainEditMode::ADD) cell.material = p_params.material;
        }
        if (p_params.editMode == VoxelTerrainEditMode::DIG) RemoveFloating(cells);
    });
    if (!isChanged) return false;
    // The columns are written only after the whole window is computed, so a stroke without effect
    // leaves them untouched.
    for (const auto& [column, cells] : window) column->ApplyDensitiveChange(lowest, cells);
    chunk->ReloadMinMaxHeight();
    if (p_params.isMarkChangedChunk) chunk->MarkChangedData();
    return true;
}

}  // namespace game
