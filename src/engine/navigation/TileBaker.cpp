#include "engine/navigation/TileBaker.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <memory>

namespace engine {

namespace {

template <class T, void (*Free)(T*)> struct Freer {
    void operator()(T* p_object) const { Free(p_object); }
};
template <class T, void (*Free)(T*)> using Held = std::unique_ptr<T, Freer<T, Free>>;

constexpr int CORNERS = 6;  // of a polygon, at most

}  // namespace

TileBaker::Data TileBaker::Bake(const std::vector<Vector3>& p_corners, const Bounds& p_tile, int p_x, int p_z) const {
    if (p_corners.empty()) return {};
    const int borderCells = static_cast<int>(std::ceil(border() / CELL_SIZE)), cells = static_cast<int>(TILE_SIZE / CELL_SIZE) + 2 * borderCells;
    const float edge = static_cast<float>(borderCells) * CELL_SIZE;
    const Vector3 min = p_tile.min - Vector3{edge, 0, edge}, max = p_tile.max + Vector3{edge, 0, edge};
    const int climb = static_cast<int>(stepHeight / CELL_HEIGHT), headroom = static_cast<int>(std::ceil(height / CELL_HEIGHT));

    std::vector<unsigned char> areas;
    for (std::size_t i = 0; i < p_corners.size(); i += 3) {
        const Vector3 normal = Cross(p_corners[i + 1] - p_corners[i], p_corners[i + 2] - p_corners[i]).normalized();
        areas.push_back(normal.y > std::cos(steepest / DEGREES) ? RC_WALKABLE_AREA : RC_NULL_AREA);
    }

    rcContext context(false);
    const Held<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    rcCreateHeightfield(&context, *field, cells, cells, &min.x, &max.x, CELL_SIZE, CELL_HEIGHT);
    rcRasterizeTriangles(&context, &p_corners[0].x, areas.data(), static_cast<int>(areas.size()), *field, climb);
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, headroom, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, headroom, *field);

    const Held<rcCompactHeightfield, rcFreeCompactHeightfield> ground(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&context, headroom, climb, *field, *ground)) return {};
    rcErodeWalkableArea(&context, static_cast<int>(std::ceil(radius / CELL_SIZE)), *ground);
    rcBuildRegionsMonotone(&context, *ground, borderCells, 16, 200);

    const Held<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    const Held<rcPolyMesh, rcFreePolyMesh> polygons(rcAllocPolyMesh());
    if (!rcBuildContours(&context, *ground, 1.3f, 0, *contours) || !rcBuildPolyMesh(&context, *contours, CORNERS, *polygons)) return {};
    if (polygons->npolys == 0) return {};
    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));

    dtNavMeshCreateParams parameters{};
    parameters.verts = polygons->verts;
    parameters.vertCount = polygons->nverts;
    parameters.polys = polygons->polys;
    parameters.polyAreas = polygons->areas;
    parameters.polyFlags = polygons->flags;
    parameters.polyCount = polygons->npolys;
    parameters.nvp = polygons->nvp;
    parameters.tileX = p_x;
    parameters.tileY = p_z;
    std::copy_n(polygons->bmin, 3, parameters.bmin);
    std::copy_n(polygons->bmax, 3, parameters.bmax);
    parameters.walkableHeight = height;
    parameters.walkableRadius = radius;
    parameters.walkableClimb = stepHeight;
    parameters.cs = CELL_SIZE;
    parameters.ch = CELL_HEIGHT;
    parameters.buildBvTree = true;
    Data data;
    dtCreateNavMeshData(&parameters, &data.bytes, &data.size);
    return data;
}

}  // namespace engine
