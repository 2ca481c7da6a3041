#include "game/terrain/VoxelTerrainRecipe.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/terrain/VoxelTerrainDataChunk.h"

namespace game {

REGISTER(TerrainWave)
REGISTER(TerrainPlace)
REGISTER(TerrainCover)
REGISTER(VoxelTerrainRecipe)

// ---- The lie of the land

static float Ease(float p_part) {
    const float part = std::clamp(p_part, 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

// From -1 to 1.
static float WaveAt(const Vector2& p_point, float p_length, float p_shift) {
    return Noise(p_point.x / p_length + p_shift, p_point.y / p_length - p_shift) * 2 - 1;
}

static float Length(const Vector2& p_way) { return std::sqrt(p_way.x * p_way.x + p_way.y * p_way.y); }

static float DistanceTo(const std::vector<Vector2>& p_line, const Vector2& p_point) {
    float nearest = Length(p_point - p_line.front());
    for (std::size_t i = 1; i < p_line.size(); ++i) {
        const Vector2 way = p_line[i] - p_line[i - 1], rest = p_point - p_line[i - 1];
        const float part = std::clamp((way.x * rest.x + way.y * rest.y) / (way.x * way.x + way.y * way.y), 0.f, 1.f);
        nearest = std::min(nearest, Length(rest - way * part));
    }
    return nearest;
}

VoxelTerrainRecipe::Spot VoxelTerrainRecipe::At(const Vector2& p_point, int p_terrainSize) const {
    const Vector2 point = p_point + Vector2{WaveAt(p_point, 31, 0.3f), WaveAt(p_point, 31, 50.7f)} * bend;
    float hills = 0;
    for (const TerrainWave& wave : waves) hills += WaveAt(p_point, wave.length, wave.length) * wave.height;
    Spot spot{height + hills};
    for (const TerrainPlace& place : places) {
        const float part = 1 - Ease((DistanceTo(place.along, point) - place.radius) / place.slope);
        if (place.height) spot.height = Lerp(spot.height, *place.height + hills * place.waves, part);
        if (place.cover != 0 && part > 0.5f) spot.cover = place.cover;
    }
    const float end = static_cast<float>(p_terrainSize) - 1;
    const float inland = std::min({p_point.x, p_point.y, end - p_point.x, end - p_point.y}) + Length(point - p_point);
    spot.height = Lerp(seabed, spot.height, Ease(inland / coast));
    const float above = spot.height - sea, near = std::min(std::abs(above) / beach, 1.f);
    spot.height = sea + above * (0.3f + 0.7f * near);
    return spot;
}

// ---- What it is made of

TerrainCover VoxelTerrainRecipe::FindCover(const Vector2& p_point, const Spot& p_spot, float p_steepness) const {
    if (p_spot.cover != 0 && p_spot.height > sea + beach / 4) return {.material = p_spot.cover};
    const auto fits = [&](const TerrainCover& p_cover) {
        return p_spot.height > p_cover.above && p_spot.height <= p_cover.below && p_steepness > p_cover.steeper &&
               (p_cover.spots == 0 || Noise(p_point.x / p_cover.spots, p_point.y / p_cover.spots) < p_cover.part);
    };
    const auto found = std::find_if(covers.begin(), covers.end(), fits);
    return found == covers.end() ? TerrainCover() : *found;
}

void VoxelTerrainRecipe::Fill(VoxelTerrainDataChunk& p_chunk, int p_terrainSize) const {
    const int size = p_chunk.size, row = size + 2;  // with its neighbors, for the slopes
    const auto placeOf = [&](int p_x, int p_z) {
        return Vector2{static_cast<float>(p_chunk.position.x * size + p_x), static_cast<float>(p_chunk.position.z * size + p_z)};
    };
    std::vector<Spot> spots;
    for (int x = -1; x <= size; ++x)
        for (int z = -1; z <= size; ++z) spots.push_back(At(placeOf(x, z), p_terrainSize));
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
            std::vector<int> runs{run(below - (cover.isOnRock ? 0 : earthDepth), rock), run(below, earth), run(spot.height, cover.material)};
            if (cover.isOnRock) runs.erase(runs.begin() + 1);
            if (cover.material == rock) runs.erase(runs.begin(), runs.end() - 1);
            p_chunk.column(x, z).SetData(runs);
        }
    p_chunk.ReloadMinMaxHeight();
}

}  // namespace game
