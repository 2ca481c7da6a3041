/*
 * Scatters props over a chunk by a repeatable draw in each cell of a world-wide grid. Grow visits
 * the cells that touch the chunk, GrowInSquare proposes a prop for each, and HasRoomAt tests its
 * place against the terrain. Props that pass get a position relative to the chunk and remember the
 * rule and material they came from, so that the same test can be applied to them later.
 */
#include "game/terrain/VoxelTerrainGrowth.h"

#include <cmath>
#include <random>

#include "engine/object/Register.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/terrain/VoxelTerrainDataVO.h"

namespace game {

REGISTER(VoxelTerrainGrowthVO)

// Returns the prop of a grid cell in world space, or null. Each random number has its own line, since their order must not change.
static Shared<WorldPropInfo> GrowInSquare(const VoxelTerrainGrowthVO& p_growth, int p_x, int p_z, int p_material) {
    // The seed depends on the cell and the material but not on the chunk, so two chunks that share
    // a cell get the same proposal.
    std::minstd_rand chance(static_cast<unsigned>(p_x) * 73856093u ^ static_cast<unsigned>(p_z) * 19349663u ^
                            static_cast<unsigned>(p_material) * 83492791u);
    chance.discard(3);  // the first numbers are similar in neighboring cells
    // The shift leaves 20 bits, which a float holds exactly, so the fraction is at least 0 and
    // below 1. The standard distributions could give other numbers with another library.
    const auto draw = [&chance](float p_from, float p_to) { return Lerp(p_from, p_to, static_cast<float>(chance() >> 11) / (1 << 20)); };
    const float x = static_cast<float>(p_x) + draw(0, 1);
    const float z = static_cast<float>(p_z) + draw(0, 1);
    const float size = draw(p_growth.smallest, p_growth.largest);
    const float turn = draw(0, 360);
    if (draw(0, 1) > p_growth.part) return nullptr;
    // The list of templates must not be empty, or the remainder would divide by zero.
    const int kind = p_growth.templates.at(chance() % p_growth.templates.size());
    // Up to here x and z count cells: cell 3 with a draw of 0.5 and a distance of 8 gives 28.
    return std::make_shared<WorldPropInfo>(Vector3{x, 0, z} * p_growth.distance, Vector3::ONE * size, Vector3{0, turn, 0}, p_growth.type,
                                           ToText(kind));
}

// Returns the slope at a position, as metres up per metre forward.
static float FindSteepness(const VoxelTerrainData& p_terrain, const Vector3& p_place) {
    const auto rise = [&](float p_x, float p_z) {
        return p_terrain.GetTerrainExactHeight(p_place.x + p_x, p_place.z + p_z) - p_terrain.GetTerrainExactHeight(p_place.x - p_x, p_place.z - p_z);
    };
    // Each rise spans two metres, hence the half. Rises of 1.2 and 1.6 give a slope of 1.
    return std::hypot(rise(1, 0), rise(0, 1)) / 2;
}

bool VoxelTerrainGrowthVO::HasRoomAt(const VoxelTerrainData& p_terrain, const Vector3& p_place, int p_material) const {
    const VoxelTerrainDataColumn* column = p_terrain.GetColumn(Truncate(p_place.x), Truncate(p_place.z));
    if (!column || column->GetTopMaterial() != p_material) return false;
    const float height = p_terrain.GetTerrainExactHeight(p_place.x, p_place.z);
    // The slope comes last because it takes four more height lookups.
    return height >= above && height <= below && FindSteepness(p_terrain, p_place) <= steepest;
}

VoxelTerrainProps::List VoxelTerrainGrowthVO::Grow(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk) {
    VoxelTerrainProps::List grown;
    const auto size = static_cast<float>(p_chunk.size);
    const Vector3 corner = Vector3{static_cast<float>(p_chunk.position.x), 0, static_cast<float>(p_chunk.position.z)} * size;
    const auto take = [&](const VoxelTerrainGrowthVO& p_growth, const Shared<WorldPropInfo>& p_prop, int p_material) {
        // A missing prop gets a place outside the chunk, so the next line drops it too.
        const Vector3 inside = p_prop ? p_prop->position - corner : -Vector3::ONE;
        // The upper limits are excluded, so a prop on the border of two chunks belongs to one of
        // them.
        if (inside.x < 0 || inside.z < 0 || inside.x >= size || inside.z >= size) return;
        if (!p_growth.HasRoomAt(p_terrain, p_prop->position, p_material)) return;
        // HasRoomAt needs the position in the world, so it must run before this line makes x and z
        // relative to the chunk.
        p_prop->position = {inside.x, p_terrain.GetTerrainExactHeight(p_prop->position.x, p_prop->position.z), inside.z};
        // This points into the terrain's surfaces, which must stay in place as long as the prop
        // uses it.
        p_prop->growth = &p_growth;
        p_prop->material = p_material;
        grown.push_back(p_prop);
    };
    // Materials are numbered from 1 in the order of the surfaces. A new order also changes the
    // seeds, and with them the plants.
    int material = 0;
    for (const VoxelTerrainSurfaceVO& surface : p_terrain.dataVO->surfaces) {
        ++material;
        for (const VoxelTerrainGrowthVO& growth : surface.growth) {
            // Rounds down, since a plain cast would put -0.5 into cell 0 instead of -1. With a
            // distance of 12, a chunk from 32 to 64 visits cells 2 to 5, and the first of them
            // begins at 24.
            const auto squareOf = [&growth](float p_place) { return static_cast<int>(std::floor(p_place / growth.distance)); };
            for (int x = squareOf(corner.x); x <= squareOf(corner.x + size); ++x)
                for (int z = squareOf(corner.z); z <= squareOf(corner.z + size); ++z) take(growth, GrowInSquare(growth, x, z, material), material);
        }
    }
    return grown;
}

}  // namespace game
