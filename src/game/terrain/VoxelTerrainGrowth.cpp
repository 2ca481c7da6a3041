#include "game/terrain/VoxelTerrainGrowth.h"

#include <cmath>
#include <random>

#include "engine/object/Register.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/terrain/VoxelTerrainDataVO.h"

namespace game {

REGISTER(VoxelTerrainGrowthVO)

VoxelTerrainProps::List VoxelTerrainGrowthVO::Grow(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk) {
    VoxelTerrainProps::List grown;
    const auto size = static_cast<float>(p_chunk.size);
    const Vector2 corner = Vector2{static_cast<float>(p_chunk.position.x), static_cast<float>(p_chunk.position.z)} * size;
    const auto growIn = [&](int p_x, int p_z, const VoxelTerrainGrowthVO& p_growth, int p_material) {
        std::minstd_rand chance(static_cast<unsigned>(p_x * 73856093 ^ p_z * 19349663 ^ p_material * 83492791));
        chance.discard(3);
        const auto draw = [&chance](float p_from, float p_to) { return Lerp(p_from, p_to, static_cast<float>(chance() >> 11) / (1 << 20)); };
        const float x = (static_cast<float>(p_x) + draw(0, 1)) * p_growth.distance - corner.x;
        const float z = (static_cast<float>(p_z) + draw(0, 1)) * p_growth.distance - corner.y;
        const VoxelTerrainDataColumn* column = x < 0 || z < 0 ? nullptr : p_chunk.GetColumn(Truncate(x), Truncate(z));
        if (!column || column->GetTopMaterial() != p_material || draw(0, 1) > p_growth.part) return;
        const int kind = p_growth.templates.at(chance() % p_growth.templates.size());
        const Vector3 place{x, p_terrain.GetTerrainExactHeight(corner.x + x, corner.y + z), z};
        grown.push_back(std::make_shared<WorldPropInfo>(place, Vector3::ONE * draw(p_growth.smallest, p_growth.largest), Vector3{0, draw(0, 360), 0},
                                                        p_growth.type, ToText(kind)));
    };
    int material = 0;
    for (const VoxelTerrainSurfaceVO& surface : p_terrain.dataVO->surfaces) {
        ++material;
        for (const VoxelTerrainGrowthVO& growth : surface.growth) {
            const auto squareOf = [&growth](float p_place) { return static_cast<int>(std::floor(p_place / growth.distance)); };
            for (int x = squareOf(corner.x); x <= squareOf(corner.x + size); ++x)
                for (int z = squareOf(corner.y); z <= squareOf(corner.y + size); ++z) growIn(x, z, growth, material);
        }
    }
    return grown;
}

}  // namespace game
