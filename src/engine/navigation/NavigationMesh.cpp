/*
 * Keeps a Detour mesh of square tiles around its object and answers path queries on it.
 * ChooseTiles decides which tiles the box covers, and a flag for each tells whether it is up to
 * date. Changed ground clears flags, and each frame BakeNearest takes up a few of the stale tiles,
 * for which Bake collects the collider surfaces and has TileBaker turn them into mesh data. The
 * queries first snap their start to a nearby polygon, so their results depend on which tiles are
 * baked at that moment.
 */
#include "engine/navigation/NavigationMesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <map>

#include "engine/navigation/TileBaker.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace engine {

REGISTER(NavigationMesh)
REGISTER(NavigationMover)

constexpr int TILES_A_FRAME = 2;
// In Detour's 32-bit polygon references these limits take 10 and 12 bits, leaving the 10 bits it
// requires for its salt. Raising either makes the mesh's init fail unless Detour is built with
// 64-bit references.
constexpr int MAX_TILES = 1024, MAX_POLYGONS = 4096;  // limits of the mesh, and of each tile

struct NavigationMesh::Tile {
    int x = 0, z = 0;

    auto operator<=>(const Tile&) const = default;
    static Tile At(const Vector3& p_point) {
        // Rounds down rather than towards zero, as otherwise the tiles on both sides of the origin
        // would share index 0.
        return {static_cast<int>(std::floor(p_point.x / TileBaker::TILE_SIZE)), static_cast<int>(std::floor(p_point.z / TileBaker::TILE_SIZE))};
    }
    // Includes the tiles at both ends. Where the first index lies beyond the last, nothing is
    // called.
    template <class Function> static void ForEach(const Bounds& p_box, const Function& p_function) {
        const Tile first = At(p_box.min), last = At(p_box.max);
        for (int x = first.x; x <= last.x; ++x)
            for (int z = first.z; z <= last.z; ++z) p_function(Tile{x, z});
    }
    Vector3 corner() const { return Vector3{float(x), 0, float(z)} * TileBaker::TILE_SIZE; }
};

// The query keeps a pointer to the mesh beside it, so a State must stay where it was built.
struct NavigationMesh::State {
    dtNavMesh mesh;
    dtNavMeshQuery query;
    dtQueryFilter filter;
    std::map<Tile, bool> tiles;  // the tiles of the mesh, and whether each is up to date
    Tile middle;

    State() {
        const dtNavMeshParams parameters{{0, 0, 0}, TileBaker::TILE_SIZE, TileBaker::TILE_SIZE, MAX_TILES, MAX_POLYGONS};
        mesh.init(&parameters);
        query.init(&mesh, 2048);
    }
    // Where there is no tile, Detour returns the reference 0 and the removal has no effect.
    void Remove(const Tile& p_tile) { mesh.removeTile(mesh.getTileRefAt(p_tile.x, p_tile.z, 0), nullptr, nullptr); }

    // Finds the polygon nearest to a point, and the nearest point on it.
    dtPolyRef FindNearest(const Vector3& p_point, Vector3& p_found, std::initializer_list<float> p_reaches) const {
        // Tries the reaches in the given order, so a small box can settle the search before a
        // larger one is needed. Each box extends 2 m further vertically than sideways.
        for (const float reach : p_reaches) {
            const Vector3 halfSize{reach, reach + 2, reach};
            dtPolyRef polygon = 0;
            query.findNearestPoly(&p_point.x, &halfSize.x, &filter, &polygon, &p_found.x);
            if (polygon) return polygon;
        }
        return 0;
    }
};

NavigationMesh::NavigationMesh() : state(std::make_unique<State>()) {}
// Defined here because State is incomplete in the header, where unique_ptr could not delete it.
NavigationMesh::~NavigationMesh() = default;

static Ref<NavigationMesh> current;  // the one that was enabled last

NavigationMesh& NavigationMesh::Current() { return *current; }

void NavigationMesh::OnEnable() {
    current = this;
    Physics::EventGroundChanged.Add(Call<&NavigationMesh::EventGroundChanged>(this));
    // Ground changes went unheard while this was disabled, so every tile counts as stale. The old
    // tiles stay usable until they are baked again.
    for (auto& [tile, isBaked] : state->tiles) isBaked = false;
    ChooseTiles();
}

void NavigationMesh::OnDisable() {
    Physics::EventGroundChanged.Remove(Call<&NavigationMesh::EventGroundChanged>(this));
    // Another mesh may have been enabled since, and must remain the current one.
    if (current == this) current = nullptr;
}

void NavigationMesh::EventGroundChanged(int p_layer, const Bounds& p_box) {
    if (!layers.Has(p_layer)) return;
    // A tile is baked with a border around it, so ground that changes just outside a tile can
    // affect it too.
    const Vector3 border = Vector3::ONE * TileBaker{radius, height, stepHeight, steepest}.border();
    Tile::ForEach({Max(p_box.min - border, box().min), Min(p_box.max + border, box().max)}, [this](const Tile& p_tile) {
        if (const auto tile = state->tiles.find(p_tile); tile != state->tiles.end()) tile->second = false;
    });
}

void NavigationMesh::OnFrame() {
    if (Tile::At(object().position()) != state->middle) ChooseTiles();
    Physics::Sync();
    for (int i = 0; i < TILES_A_FRAME && BakeNearest(); ++i) continue;
}

void NavigationMesh::ChooseTiles() {
    std::map<Tile, bool> chosen;
    state->middle = Tile::At(object().position());
    // Tiles that stay in the box keep their flag, while new ones are inserted as not baked.
    Tile::ForEach(box(), [&](const Tile& p_tile) { chosen[p_tile] = state->tiles[p_tile]; });
    if (chosen.size() > MAX_TILES) throw std::length_error(Text("a navigation mesh of ", size.x, " by ", size.z, " m is too large"));
    for (const auto& [tile, isBaked] : state->tiles)
        if (!chosen.contains(tile)) state->Remove(tile);
    state->tiles = std::move(chosen);
}

// Blocks until no stale tile is left, unlike the baking spread over frames.
void NavigationMesh::Rescan() {
    ChooseTiles();
    for (auto& [tile, isBaked] : state->tiles) isBaked = false;
    while (BakeNearest()) continue;
}

bool NavigationMesh::isReady() const {
    return std::ranges::all_of(state->tiles, [](const auto& p_tile) { return p_tile.second; });
}

bool NavigationMesh::BakeNearest() {
    // Shifting the position by half a tile lets corners be compared as if they were tile centers.
    const Vector3 middle = object().position().flat() - Vector3{1, 0, 1} * (TileBaker::TILE_SIZE / 2);
    std::pair<const Tile, bool>* nearest = nullptr;
    for (auto& tile : state->tiles)
        if (!tile.second && (!nearest || Distance(tile.first.corner(), middle) < Distance(nearest->first.corner(), middle))) nearest = &tile;
    if (!nearest) return false;
    // Marked even if the bake yields nothing, as otherwise an empty tile would be chosen forever
    // and Rescan would not end.
    nearest->second = true;
    Bake(nearest->first);
    return true;
}

void NavigationMesh::Bake(const Tile& p_tile) {
    const TileBaker baker{radius, height, stepHeight, steepest};
    const Vector3 corner = p_tile.corner(), border = Vector3{1, 0, 1} * baker.border();
    const Bounds tile{{corner.x, box().min.y, corner.z}, {corner.x + TileBaker::TILE_SIZE, box().max.y, corner.z + TileBaker::TILE_SIZE}};
    const std::vector<Vector3> corners = Physics::FindSurfaces({tile.min - border, tile.max + border}, layers);
    const TileBaker::Data data = baker.Bake(corners, tile, p_tile.x, p_tile.z);
    // Detour refuses a second tile at the same place, so the old one goes first.
    state->Remove(p_tile);
    // With DT_TILE_FREE_DATA the mesh owns the bytes once the tile is added; after a failure they
    // must be freed here.
    if (data.bytes && dtStatusFailed(state->mesh.addTile(data.bytes, data.size, DT_TILE_FREE_DATA, 0, nullptr))) dtFree(data.bytes);
}

std::vector<Vector3> NavigationMesh::FindPath(const Vector3& p_from, const Vector3& p_to) const {
    constexpr int MAX_PASSED = 512, MAX_CORNERS = 128;
    Vector3 from, to;
    const dtPolyRef first = state->FindNearest(p_from, from, {1, 4});
    // The end is clamped to the box and may snap from further away than the start, so that a
    // destination off the mesh still gives a path.
    const dtPolyRef last = state->FindNearest(Max(box().min, Min(box().max, p_to)), to, {1, 4, 16});
    if (!first || !last) return {};

    std::array<dtPolyRef, MAX_PASSED> passed;
    int count = 0;
    state->query.findPath(first, last, &from.x, &to.x, &state->filter, passed.data(), &count, MAX_PASSED);
    if (count == 0) return {};
    const Vector3 wanted = to;
    // If the end was not reached, the last polygon passed is the nearest one found, and the path
    // ends at its point closest to the wanted end.
    if (passed[count - 1] != last) state->query.closestPointOnPoly(passed[count - 1], &wanted.x, &to.x, nullptr);

    std::vector<Vector3> corners(MAX_CORNERS);
    // Takes count as the number of polygons, then overwrites it with the number of corners.
    state->query.findStraightPath(&from.x, &to.x, passed.data(), count, &corners[0].x, nullptr, nullptr, &count, MAX_CORNERS);
    corners.resize(static_cast<std::size_t>(count));
    return corners;
}

// Without a polygon near the start, part stays 0 and the way counts as blocked. An edge halfway
// gives 0.5, which is blocked too.
bool NavigationMesh::IsClear(const Vector3& p_from, const Vector3& p_to) const {
    Vector3 from, normal;
    const dtPolyRef first = state->FindNearest(p_from, from, {1});
    float part = 0;
    int count = 0;
    if (first) state->query.raycast(first, &from.x, &p_to.x, &state->filter, &part, &normal.x, nullptr, &count, 0);
    return part >= 1;  // the ray goes beyond the end when nothing is in the way
}

Vector3 NavigationMesh::Walk(const Vector3& p_from, const Vector3& p_to) const {
    Vector3 from, to;
    const dtPolyRef first = state->FindNearest(p_from, from, {1});
    // Off the mesh the step is taken unhindered, so an object there can still move.
    if (!first) return p_to;
    dtPolyRef passed[16];
    int count = 0;
    state->query.moveAlongSurface(first, &from.x, &p_to.x, &state->filter, &to.x, passed, &count, 16);
    // The height comes from the caller, as only the horizontal movement is held to the mesh.
    return {to.x, p_to.y, to.z};
}

void NavigationMover::OnFrame() {
    // Follows in jumps: the object stays put until the target is more than distance away, then
    // moves right to it. This spares the mesh from choosing new tiles at every small movement.
    if (target && Distance(target->position(), object().position()) > distance) object().SetPosition(target->position());
}

}  // namespace engine
