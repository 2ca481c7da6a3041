/*
 * Generates the columns of a chunk from noise and a list of features. Fill first picks the
 * features near the chunk, then computes a height for each column and for a border of one column
 * around them, and derives slopes from these heights. The height, the slope and the features
 * together decide the surface material, below which earth and rock are layered. Heights are
 * computed from world positions, which lets neighbouring chunks meet.
 */
#include "game/terrain/VoxelTerrainRecipe.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/Random.h"
#include "engine/maths/SmoothStep.h"
#include "engine/object/Register.h"
#include "game/terrain/VoxelTerrainDataChunk.h"

namespace game {

REGISTER(TerrainWave)
REGISTER(TerrainPlace)
REGISTER(TerrainCover)
REGISTER(VoxelTerrainRecipe)

// ---- Heights

// Smooth noise from -1 to 1.
static float WaveAt(const Vector2& p_point, float p_length, float p_shift) {
    // The shift selects another part of the noise, so that two waves of the same length, such as
    // those for both axes of the bend, differ.
    return Noise(p_point.x / p_length + p_shift, p_point.y / p_length - p_shift) * 2 - 1;
}

static float Length(const Vector2& p_vector) { return std::sqrt(p_vector.x * p_vector.x + p_vector.y * p_vector.y); }

namespace {
struct Nearest {
    float distance = 0;
    float point = 0;  // the position along the line: 1.5 is halfway between the second and the third point
};
}  // namespace

// Projects the point on each segment and keeps the closest result. The line needs at least one
// point. For the line (0,0), (10,0), (10,10) and the point (12,5), the second segment wins with
// distance 2 and position 1.5.
static Nearest FindNearest(const std::vector<Vector2>& p_line, const Vector2& p_point) {
    Nearest nearest{Length(p_point - p_line.front())};
    for (std::size_t i = 1; i < p_line.size(); ++i) {
        const Vector2 offset = p_line[i] - p_line[i - 1], rest = p_point - p_line[i - 1];
        const float part = std::clamp((offset.x * rest.x + offset.y * rest.y) / (offset.x * offset.x + offset.y * offset.y), 0.f, 1.f);
        const float distance = Length(rest - offset * part);
        if (distance < nearest.distance) nearest = {distance, static_cast<float>(i - 1) + part};
    }
    return nearest;
}

// Interpolates between the heights of a line's points: 10, 20, 40 at position 1.5 gives 30. A
// single height holds for the whole line, since the position is limited to the last index. The
// list must not be empty, or that index would wrap around.
static float HeightAt(const std::vector<float>& p_heights, float p_point) {
    const auto last = static_cast<float>(p_heights.size() - 1), point = std::min(p_point, last);
    const auto before = static_cast<std::size_t>(point), after = std::min(before + 1, p_heights.size() - 1);
    return Lerp(p_heights[before], p_heights[after], point - static_cast<float>(before));
}

// Terraces a height: it is flat for the first half of the way to the next ledge, and steep for the rest.
static float PullToLedge(float p_height, float p_ledges) {
    // With ledges of 4, a height of 13 is a quarter of the way up and becomes 12.3, while 15 is
    // already in the steep half and becomes 14.45. The end of the way maps to 1, so it joins the
    // next ledge without a step.
    const float ledge = std::floor(p_height / p_ledges), part = p_height / p_ledges - ledge;
    return (ledge + Lerp(part * 0.3f, 1, SmoothStep(0, 1, part * 2 - 1))) * p_ledges;
}

// Returns pointers into the list of places, which must not change while they are used. The test
// uses the point before bending; the bend moves it by up to its own value on each axis, which
// twice the bend covers.
VoxelTerrainRecipe::Places VoxelTerrainRecipe::FindPlacesNear(const Vector2& p_point, float p_distance) const {
    Places near;
    for (const TerrainPlace& place : places)
        if (FindNearest(place.along, p_point).distance < place.radius + place.slope + bend * 2 + p_distance) near.push_back(&place);
    return near;
}

VoxelTerrainRecipe::Spot VoxelTerrainRecipe::At(const Vector2& p_point, const Places& p_places, float p_terrainSize) const {
    // Bends only the places. The hills and the coast use the original point.
    const Vector2 point = p_point + Vector2{WaveAt(p_point, 31, 0.3f), WaveAt(p_point, 31, 50.7f)} * bend;
    float hills = 0;
    for (const TerrainWave& wave : waves) hills += WaveAt(p_point, wave.length, wave.length) * wave.height;
    Spot spot{height + hills};
    for (const TerrainPlace* place : p_places) {
        const Nearest nearest = FindNearest(place->along, point);
        // 1 within the radius, and 0 from radius plus slope on. With radius 10 and slope 20, a
        // distance of 20 gives 0.5.
        const float part = 1 - SmoothStep(0, 1, (nearest.distance - place->radius) / place->slope);
        if (!place->heights.empty()) {
            const float own = HeightAt(place->heights, nearest.point) + hills * place->waves;
            spot.height = Lerp(spot.height, own, part);
        }
        // The factor 4 gives terraces their full strength where the place has a quarter of its
        // own, so they cover much of its slope as well.
        if (place->ledges > 0) spot.height = Lerp(spot.height, PullToLedge(spot.height, place->ledges), SmoothStep(0, 1, part * 4));
        // The cover has a hard edge at the radius, unlike the height, and the last place that sets
        // one wins.
        if (place->cover != 0 && nearest.distance < place->radius) spot.cover = place->cover;
    }
    const float slope = std::min(coast, p_terrainSize / 8) * (1 + 0.8f * WaveAt(p_point, 70, 0.9f));  // varies between cliffs and beaches
    // This comes after the places, so that they too sink to the seabed at the coast, where the
    // distance is 0 or less.
    spot.height = Lerp(seabed, spot.height, SmoothStep(0, 1, DistanceToCoast(p_point, p_terrainSize) / slope));
    const float above = spot.height - sea;
    // The waterline stays where it is, as 0 remains 0. With a beach of 4, ground 2 above the sea
    // gets the factor 0.65 and ends 1.3 above it.
    spot.height = sea + above * Lerp(0.3f, 1, std::abs(above) / beach);
    return spot;
}

// Returns the distance to the coast, below 0 in the sea. The land is a square with rounded corners and coves.
float VoxelTerrainRecipe::DistanceToCoast(const Vector2& p_point, float p_terrainSize) const {
    const float half = p_terrainSize / 2, corner = std::min(half * 0.7f, 64.f), reach = coves * p_terrainSize;
    const float x = std::abs(p_point.x - half) - half + corner, z = std::abs(p_point.y - half) - half + corner;
    // The distance to a square that is smaller by the corner radius on each side, negative inside.
    // With size 200 the radius is 64, the centre gets -36, and 64 + 36 is its distance of 100 to
    // the edge.
    const float outside = Length({std::max(x, 0.f), std::max(z, 0.f)}) + std::min(std::max(x, z), 0.f);
    const float wave = WaveAt(p_point, reach * 5, 7.1f) + WaveAt(p_point, reach * 1.7f, 3.9f) * 0.4f;
    // Where the noise is 0, the coast lies 0.7 of the reach inside the rounded square.
    return corner - outside - reach * (0.7f + wave);
}

// ---- Materials

TerrainCover VoxelTerrainRecipe::FindCover(const Vector2& p_point, const Spot& p_spot, float p_steepness) const {
    // Lower down, the list of covers decides even within a place.
    if (p_spot.cover != 0 && p_spot.height > sea + beach / 4) return {.material = p_spot.cover};
    // All covers share this noise, so two that meet at a height and are equally ragged shift
    // together and leave no gap.
    const float ragged = WaveAt(p_point, 9, 0.5f);
    const auto fits = [&](const TerrainCover& p_cover) {
        const float height = p_spot.height + ragged * p_cover.ragged;
        // The lower limit is excluded and the upper one included, so covers that meet at a height
        // do not overlap. The test for 0 also avoids a division by zero.
        return height > p_cover.above && height <= p_cover.below && p_steepness > p_cover.steeper &&
               (p_cover.spots == 0 || Noise(p_point.x / p_cover.spots, p_point.y / p_cover.spots) < p_cover.part);
    };
    const auto found = std::ranges::find_if(covers, fits);
    return found == covers.end() ? TerrainCover() : *found;
}

void VoxelTerrainRecipe::Fill(VoxelTerrainDataChunk& p_chunk, int p_terrainSize) const {
    const int size = p_chunk.size, row = size + 2;  // includes the neighbouring columns, which the slopes need
    const auto placeOf = [&](int p_x, int p_z) {
        return Vector2{static_cast<float>(p_chunk.position.x * size + p_x), static_cast<float>(p_chunk.position.z * size + p_z)};
    };
    // The farthest border column is about 0.71 rows from the middle, so one row reaches all of
    // them.
    const Places near = FindPlacesNear(placeOf(size / 2, size / 2), static_cast<float>(row));
    std::vector<Spot> spots;
    for (int x = -1; x <= size; ++x)
        for (int z = -1; z <= size; ++z) spots.push_back(At(placeOf(x, z), near, static_cast<float>(p_terrainSize)));
    // Must match the order of the loops above. With size 16 a row has 18 entries, and column (0,
    // 0) is entry 19.
    const auto at = [&](int p_x, int p_z) -> const Spot& { return spots[static_cast<std::size_t>((p_x + 1) * row + p_z + 1)]; };
    const auto run = [](float p_height, int p_material) {
        return VoxelTerrainDataColumn::ConvertDensitiveData(Truncate(p_height * VoxelTerrainConfig::HEIGHT_TO_DENSITIVE), p_material);
    };
    for (int x = 0; x < size; ++x)
        for (int z = 0; z < size; ++z) {
            const Spot& spot = at(x, z);
            const float steepness = Length({at(x + 1, z).height - at(x - 1, z).height, at(x, z + 1).height - at(x, z - 1).height}) / 2;
            const TerrainCover cover = FindCover(placeOf(x, z), spot, steepness);
            const float below = spot.height - cover.depth;
            // From the bottom up, each with the height of its upper end. Height 20, depth 0.4 and
            // earthDepth 3 give rock up to 16.6, earth up to 19.6 and the cover up to 20.
            std::vector<int> runs{run(below - (cover.isOnRock ? 0 : earthDepth), rock), run(below, earth), run(spot.height, cover.material)};
            // Without earth, both lower runs end at the same height, so the second would be empty.
            if (cover.isOnRock) runs.erase(runs.begin() + 1);
            // A cover of rock needs no other run below it. This must follow the line above, which
            // expects a second run to erase.
            if (cover.material == rock) runs.erase(runs.begin(), runs.end() - 1);
            p_chunk.column(x, z).SetData(runs);
        }
    p_chunk.ReloadMinMaxHeight();
}

}  // namespace game
