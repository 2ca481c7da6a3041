/*
 * Turns the triangles of one tile into Detour mesh data by means of Recast. Bake draws them into a
 * field of cells, strips the places where a walker would not fit, and traces what is left into
 * polygons, which Pack converts. Its steps build on one another and must keep their order. The
 * working objects are freed on every return, while the packed bytes pass to the caller, and a tile
 * without walkable ground gives empty data.
 */
#include "engine/navigation/TileBaker.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <memory>

namespace engine {

namespace {

// The free function is part of the type, so each Held pointer releases its object with the
// matching Recast call and stores no deleter.
template <class T, void (*Free)(T*)> struct Freer {
    void operator()(T* p_object) const { Free(p_object); }
};
template <class T, void (*Free)(T*)> using Held = std::unique_ptr<T, Freer<T, Free>>;

// Detour accepts no more than 6 either, so a higher value would make packing fail.
constexpr int CORNERS = 6;  // limit for each polygon

// Whether each triangle is flat enough to walk on.
std::vector<unsigned char> FindAreas(const std::vector<Vector3>& p_corners, float p_steepest) {
    std::vector<unsigned char> areas;
    for (std::size_t i = 0; i < p_corners.size(); i += 3) {
        // Every three corners form a triangle, and their winding decides which side is up. With a
        // limit of 45 degrees the normal's y must exceed about 0.71, so faces that point down are
        // never walkable.
        const Vector3 normal = Cross(p_corners[i + 1] - p_corners[i], p_corners[i + 2] - p_corners[i]).normalized();
        areas.push_back(normal.y > std::cos(p_steepest / DEGREES) ? RC_WALKABLE_AREA : RC_NULL_AREA);
    }
    return areas;
}

// Packs the polygons into the format of Detour.
TileBaker::Data Pack(const TileBaker& p_baker, const rcPolyMesh& p_polygons, int p_x, int p_z) {
    // Zeroed, so fields not set below, such as those for detail meshes and off-mesh links, count
    // as absent.
    dtNavMeshCreateParams parameters{};
    parameters.verts = p_polygons.verts;
    parameters.vertCount = p_polygons.nverts;
    parameters.polys = p_polygons.polys;
    parameters.polyAreas = p_polygons.areas;
    parameters.polyFlags = p_polygons.flags;
    parameters.polyCount = p_polygons.npolys;
    parameters.nvp = p_polygons.nvp;
    parameters.tileX = p_x;
    parameters.tileY = p_z;
    std::copy_n(p_polygons.bmin, 3, parameters.bmin);
    std::copy_n(p_polygons.bmax, 3, parameters.bmax);
    // These three are in world units, unlike the cell counts that Recast receives in Bake.
    parameters.walkableHeight = p_baker.height;
    parameters.walkableRadius = p_baker.radius;
    parameters.walkableClimb = p_baker.stepHeight;
    parameters.cs = TileBaker::CELL_SIZE;
    parameters.ch = TileBaker::CELL_HEIGHT;
    parameters.buildBvTree = true;
    TileBaker::Data data;
    dtCreateNavMeshData(&parameters, &data.bytes, &data.size);
    return data;
}

}  // namespace

TileBaker::Data TileBaker::Bake(const std::vector<Vector3>& p_corners, const Bounds& p_tile, int p_x, int p_z) const {
    if (p_corners.empty()) return {};
    // Rounding up makes the border a whole number of cells, at least as wide as required, on both
    // sides of the tile.
    const int borderCells = static_cast<int>(std::ceil(border() / CELL_SIZE)), cells = static_cast<int>(TILE_SIZE / CELL_SIZE) + 2 * borderCells;
    const float edge = static_cast<float>(borderCells) * CELL_SIZE;
    const Vector3 min = p_tile.min - Vector3{edge, 0, edge}, max = p_tile.max + Vector3{edge, 0, edge};
    // Both round to the strict side: climb down and headroom up, so the cells never allow a higher
    // step or a lower ceiling than was set.
    const int climb = static_cast<int>(stepHeight / CELL_HEIGHT), headroom = static_cast<int>(std::ceil(height / CELL_HEIGHT));

    std::vector<unsigned char> areas = FindAreas(p_corners, steepest);
    rcContext context(false);
    const Held<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    rcCreateHeightfield(&context, *field, cells, cells, &min.x, &max.x, CELL_SIZE, CELL_HEIGHT);
    rcRasterizeTriangles(&context, &p_corners[0].x, areas.data(), static_cast<int>(areas.size()), *field, climb);
    // Must come before the other two filters: it makes low obstacles walkable again, and would
    // otherwise undo what they have ruled out.
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, headroom, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, headroom, *field);

    const Held<rcCompactHeightfield, rcFreeCompactHeightfield> ground(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&context, headroom, climb, *field, *ground)) return {};
    // Pulls the walkable area back from walls and edges by the walker's radius, so that a path for
    // its center leaves room for its body.
    rcErodeWalkableArea(&context, static_cast<int>(std::ceil(radius / CELL_SIZE)), *ground);
    // The border cells get no walkable region, which ends the polygons at the tile's own edge.
    // Regions under 16 cells are dropped unless they touch the border, and those under 200 are
    // merged where possible.
    rcBuildRegionsMonotone(&context, *ground, borderCells, 16, 200);

    const Held<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    const Held<rcPolyMesh, rcFreePolyMesh> polygons(rcAllocPolyMesh());
    if (!rcBuildContours(&context, *ground, 1.3f, 0, *contours) || !rcBuildPolyMesh(&context, *contours, CORNERS, *polygons)) return {};
    if (polygons->npolys == 0) return {};
    // Detour's default filter passes only polygons with at least one flag set; with 0 no query
    // would find them.
    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));
    return Pack(*this, *polygons, p_x, p_z);
}

}  // namespace engine
