/*
 * Turns a whole terrain into one object with a single mesh, a collider and copies of the prop
 * templates. ConvertDataToTerrainData samples the heights on a coarse grid and sorts the props
 * into trees, which keep their own place, and details, which are only counted per grid point.
 * MakeMesh builds the ground from the heights, and Render then places the trees and details on it.
 * Heights, detail counts and mesh vertices share the same point index, so their order has to stay
 * equal.
 */
#include "game/terrain/VoxelTerrainEngineRender.h"

#include <charconv>
#include <chrono>
#include <cmath>

#include "engine/data/Log.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"

namespace game {

static constexpr int STEP = static_cast<int>(VoxelTerrainLODType::NONE);

// Returns the index of a prop's template among those of its type, or -1.
static int KindOf(const WorldPropInfo& p_prop) {
    // from_chars leaves the value alone if the text does not start with a number that fits an int,
    // so -1 remains.
    int kind = -1;
    std::from_chars(p_prop.data.data(), p_prop.data.data() + p_prop.data.size(), kind);
    return kind;
}

static void Take(const WorldPropInfo& p_prop, const Vector3& p_place, const VoxelTerrainDataVO& p_record,
                 VoxelTerrainEngineRender::TerrainData& p_data) {
    const int kind = KindOf(p_prop);
    if (kind < 0 || kind >= std::ssize(p_record.TemplatesOf(p_prop.type))) return;
    if (p_prop.type == WorldPropType::TREE) {
        // Trees are taken before the border check below, so one outside the terrain is kept as
        // well.
        p_data.trees.push_back({Divide(p_place, p_data.size), p_prop.scale, p_prop.rotation.y, kind});
        return;
    }
    if (p_place.x < 0 || p_place.z < 0 || p_place.x >= p_data.size.x || p_place.z >= p_data.size.z) return;
    // Foliage templates come first in details, then prop templates: with 3 foliage templates, prop
    // kind 1 is counted in details[4].
    const std::size_t first = p_prop.type == WorldPropType::FOLIAGE ? 0 : p_record.foliageTemplates.size();
    const int x = Truncate(p_place.x / STEP), z = Truncate(p_place.z / STEP);
    // The place inside the cell is lost: with a STEP of 2, x = 7 falls to point 3. The border
    // check keeps the index within the grid, because the sides are exactly resolution * STEP long.
    ++p_data.details[first + static_cast<std::size_t>(kind)][static_cast<std::size_t>(x + z * p_data.resolution)];
}

VoxelTerrainEngineRender::TerrainData VoxelTerrainEngineRender::ConvertDataToTerrainData(VoxelTerrainData& p_terrain, bool p_convertTreeAndDetail) {
    TerrainData data{.resolution = p_terrain.terrainSize / STEP};
    const auto side = static_cast<float>(data.resolution * STEP);
    // Twice the greatest height, rounded up: 30.3 gives 61. The minimum of 1 prevents a division
    // by 0 on flat terrain.
    data.size = {side, std::max(std::ceil(2 * p_terrain.GetTerrainMaxHeight()), 1.f), side};
    for (int z = 0; z < data.resolution; ++z)
        for (int x = 0; x < data.resolution; ++x) data.heights.push_back(p_terrain.GetTerrainHeight(x * STEP, z * STEP) / data.size.y);
    if (!p_convertTreeAndDetail) return data;

    const VoxelTerrainDataVO& record = *p_terrain.dataVO;
    // The counters must exist before the loop, since Take increments them by index.
    data.details.assign(record.foliageTemplates.size() + record.propTemplates.size(), std::vector<int>(data.heights.size()));
    for (const auto& [position, chunk] : p_terrain.chunkDatas()) {
        const Vector3 corner = Vector3{static_cast<float>(position.x), 0, static_cast<float>(position.z)} * static_cast<float>(p_terrain.chunkSize);
        for (const auto& prop : chunk->props.list()) Take(*prop, corner + prop->position, record, data);
        for (const auto& prop : VoxelTerrainGrowthVO::Grow(p_terrain, *chunk)) Take(*prop, corner + prop->position, record, data);
    }
    return data;
}

static Shared<Mesh> MakeMesh(const VoxelTerrainEngineRender::TerrainData& p_data) {
    const auto mesh = std::make_shared<Mesh>();
    const int row = p_data.resolution;
    for (int z = 0; z < row; ++z)
        for (int x = 0; x < row; ++x) {
            const int point = x + z * row, far = point + row;
            const Vector2 place{static_cast<float>(x * STEP), static_cast<float>(z * STEP)};
            mesh->vertices.push_back({place.x, p_data.heights[static_cast<std::size_t>(point)] * p_data.size.y, place.y});
            mesh->uvs.push_back(place / 8);
            // Each point starts two triangles towards the next row and column, so the last row and
            // column start none. In a grid 4 wide, point 0 gives 0, 4, 5 and 0, 5, 1.
            if (x + 1 < row && z + 1 < row) mesh->triangles.insert(mesh->triangles.end(), {point, far, far + 1, point, far + 1, point + 1});
        }
    // Needs the finished vertices and triangles.
    mesh->RecalculateNormals();
    return mesh;
}

SceneObject& VoxelTerrainEngineRender::Render(VoxelTerrainControl& p_control, bool p_renderTreeAndDetail) {
    const auto begin = std::chrono::steady_clock::now();
    const TerrainData data = ConvertDataToTerrainData(*p_control.terrainData, p_renderTreeAndDetail);
    WriteLog(LogLevel::INFO, Text("DataToTerrain Time: ", std::chrono::duration<float>(std::chrono::steady_clock::now() - begin).count()));
    SceneObject& object = SceneObject::Make("Chunk_Terrain", p_control.object());
    object.layer = p_control.object().layer;
    auto& renderer = object.Add<MeshRenderer>();
    renderer.mesh = MakeMesh(data);
    renderer.materials = {p_control.terrainMaterial};
    renderer.castsShadows = false;
    object.Add<MeshCollider>().SetMesh(*renderer.mesh);

    const VoxelTerrainDataVO& record = *p_control.dataVO;
    for (const Tree& tree : data.trees) {
        // Take checked the index against the record of the terrain data, while this reads the
        // record of the control, so both need the same template lists.
        SceneObject& made = record.treeTemplates.at(static_cast<std::size_t>(tree.kind))->Instantiate(object);
        made.SetLocalPlace(Scale(tree.position, data.size), Quaternion::FromEuler({0, tree.turn, 0}), tree.scale);
    }
    std::vector<Ref<SceneObject>> templates = record.foliageTemplates;
    // Must repeat the order in which Take numbers the details, foliage before props.
    templates.insert(templates.end(), record.propTemplates.begin(), record.propTemplates.end());
    // A point gets one copy per template, however many details were counted there, and the copy
    // stands on the vertex itself. Without trees and details both lists are empty, and only the
    // ground is made.
    for (std::size_t kind = 0; kind < data.details.size(); ++kind)
        for (std::size_t point = 0; point < data.heights.size(); ++point)
            if (data.details[kind][point] > 0) templates[kind]->Instantiate(object).SetLocalPosition(renderer.mesh->vertices[point]);
    return object;
}

}  // namespace game
