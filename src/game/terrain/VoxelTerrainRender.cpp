/*
 * Builds the mesh of a chunk at a level of detail, and writes its surface materials into a map
 * texture. For the mesh, the chunk is joined with its eight neighbours, so that heights and
 * normals can be read in the chunk's own columns beyond its edges. The grid of vertices has to be
 * added first, because triangles find them by their place in the list. Strips that close gaps to
 * finer neighbours are appended after it. The material map is independent of the mesh.
 */
#include "game/terrain/VoxelTerrainRender.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "game/terrain/VoxelTerrainData.h"

namespace game {

namespace {

constexpr float TEXTURE_REPEATS = 4;  // times that a texture is repeated across a chunk

// A chunk with its neighbours, so that the mesh continues at the edges.
class Surroundings {
    static constexpr int SLOPE_REACH = VoxelTerrainRender::SLOPE_REACH;

public:
    explicit Surroundings(const VoxelTerrainDataChunk& p_chunk, const VoxelTerrainData& p_terrain)
        : size(p_chunk.size), baseHeight(p_terrain.baseHeight) {
        for (int x = -1; x <= 1; ++x)
            for (int z = -1; z <= 1; ++z)
                chunks[x + 1][z + 1] = x == 0 && z == 0 ? &p_chunk : p_terrain.GetChunkData({p_chunk.position.x + x, p_chunk.position.z + z}).Get();
    }

    // Where no chunk is loaded, the ground continues at the base height.
    float HeightAt(int p_x, int p_z) const {
        const VoxelTerrainDataColumn* column = ColumnAt(p_x, p_z);
        return column ? column->maxHeight() : baseHeight;
    }
    // Smooths the height, since the brushes leave sharp cones. Even slopes are not changed.
    float RoundedHeightAt(int p_x, int p_z) const {
        // The result is the mean of nine columns. A single column of 3 on flat ground at 0 gives a
        // sum of -24, and a height of 0.33.
        float sum = 0;
        for (int x = -1; x <= 1; ++x)
            for (int z = -1; z <= 1; ++z) sum += HeightAt(p_x + x, p_z + z) - HeightAt(p_x, p_z);
        return HeightAt(p_x, p_z) + sum / 9;
    }
    // Returns whether the chunk or its border has a hill or pit that is too sharp for a mesh with a vertex on every second column.
    bool HasSharpBend() const {
        constexpr int MARGIN = 2;
        constexpr float SHARP = 0.6f;  // metres above or below both sides
        const auto standsOut = [this](int p_x, int p_z, int p_alongX, int p_alongZ) {
            const float before = HeightAt(p_x, p_z) - HeightAt(p_x - p_alongX, p_z - p_alongZ);
            const float after = HeightAt(p_x, p_z) - HeightAt(p_x + p_alongX, p_z + p_alongZ);
            // Both neighbours must be lower, or both higher. Heights 2, 3, 2 give 1 and 1, which
            // is a hill; an even slope 1, 2, 3 gives 1 and -1, which is not.
            return std::min(before, after) > SHARP || std::max(before, after) < -SHARP;
        };
        for (int x = -MARGIN; x <= size + MARGIN; ++x)
            for (int z = -MARGIN; z <= size + MARGIN; ++z)
                if (standsOut(x, z, SLOPE_REACH, 0) || standsOut(x, z, 0, SLOPE_REACH)) return true;
        return false;
    }
    Vector3 NormalAt(int p_x, int p_z) const {
        // The height differences span twice the reach, which is therefore the upward part. Ground
        // that rises by 1 per column along x gets (-0.71, 0.71, 0). Since the heights come from
        // both sides of a border, the chunks there agree on the normal and the light shows no
        // seam.
        return Vector3{HeightAt(p_x - SLOPE_REACH, p_z) - HeightAt(p_x + SLOPE_REACH, p_z), 2 * SLOPE_REACH,
                       HeightAt(p_x, p_z - SLOPE_REACH) - HeightAt(p_x, p_z + SLOPE_REACH)}
            .normalized();
    }

private:
    const VoxelTerrainDataColumn* ColumnAt(int p_x, int p_z) const {
        // -1, 0 or 1 for the chunk on each axis. With size 32, column 33 is column 1 of the next
        // chunk, and -1 is column 31 of the previous one. Positions must not go beyond the direct
        // neighbours.
        const int right = (p_x >= size) - (p_x < 0), far = (p_z >= size) - (p_z < 0);
        const VoxelTerrainDataChunk* chunk = chunks[right + 1][far + 1];
        return chunk ? &chunk->column(p_x - right * size, p_z - far * size) : nullptr;
    }

    const int size;
    const float baseHeight;
    const VoxelTerrainDataChunk* chunks[3][3];
};

// Fills one mesh, which it empties first so that the object can be reused. The step is at most the
// chunk size and should divide it, or the last vertices would miss the edge. With size 32 and step
// 4, a row has 9 vertices.
class Surface {
public:
    Surface(const Surroundings& p_ground, int p_size, int p_step, Mesh& p_mesh)
        : ground(p_ground), size(p_size), step(std::min(p_step, p_size)), row(p_size / step + 1), mesh(p_mesh) {
        const auto count = static_cast<std::size_t>(row * row);
        for (std::vector<Vector3>* list : {&mesh.vertices, &mesh.normals}) {
            list->clear();
            list->reserve(count);
        }
        mesh.uvs.clear();
        mesh.uvs.reserve(count);
        mesh.triangles.clear();
        mesh.triangles.reserve(count * 6);
    }

    // The order, z within x, is the one that LoadLODTriangles and GridVertex count on.
    void LoadLODverticesAndUvs() {
        for (int x = 0; x <= size; x += step)
            for (int z = 0; z <= size; z += step) AddVertex(x, z);
    }

    void LoadLODTriangles() {
        for (int x = 0; x + 1 < row; ++x)
            for (int z = 0; z + 1 < row; ++z) {
                // With 9 vertices in a row, the square (1, 2) has the corners 11, 12, 20 and 21,
                // and the triangles 11, 12, 21 and 11, 21, 20.
                const int corner = x * row + z, right = corner + row;
                mesh.triangles.insert(mesh.triangles.end(), {corner, corner + 1, right + 1, corner, right + 1, right});
            }
    }

    // Closes the gap to a finer neighbour with vertical triangles between both edges: first up to the middle of each own edge line, then up to the
    // middles of its halves, and so on.
    void LoadExtraTriangles(VoxelTerrainRender::Side p_side, int p_step) {
        // The finer side closes no gap: its coarser neighbour does so when its own mesh is built.
        if (p_step >= step) return;
        const bool isAlongX = p_side == VoxelTerrainRender::NEXT || p_side == VoxelTerrainRender::PREV;
        const int across = p_side == VoxelTerrainRender::NEXT || p_side == VoxelTerrainRender::RIGHT ? size : 0;
        std::vector<int> edge;
        for (int along = 0; along < size; along += p_step) edge.push_back(isAlongX ? AddVertex(along, across) : AddVertex(across, along));
        // The last point is already in the grid, so its vertex is reused.
        edge.push_back(isAlongX ? GridVertex(size, across) : GridVertex(across, size));
        // For step 8 beside step 2 the edge has points 0 to 4. The first round connects 0, 2, 4,
        // the second 0, 1, 2 and 2, 3, 4. The ratio of the steps must be a power of two for the
        // halves to meet.
        for (std::size_t reach = static_cast<std::size_t>(step / p_step); reach > 1; reach /= 2)
            for (std::size_t i = 0; i + reach < edge.size(); i += reach) {
                const int from = edge[i], middle = edge[i + reach / 2], to = edge[i + reach];
                mesh.triangles.insert(mesh.triangles.end(), {middle, from, to, middle, to, from});  // double-sided
            }
    }

private:
    int AddVertex(int p_x, int p_z) {
        const auto x = static_cast<float>(p_x), z = static_cast<float>(p_z);
        mesh.vertices.push_back({x, VertexHeightAt(p_x, p_z), z});
        mesh.normals.push_back(ground.NormalAt(p_x, p_z));
        // Runs from 0 to a whole number of repeats, so the texture continues in the next chunk.
        mesh.uvs.push_back(Vector2{x, z} * (TEXTURE_REPEATS / static_cast<float>(size)));
        return static_cast<int>(mesh.vertices.size()) - 1;
    }
    // The odd columns of an edge lie on the line between the even ones, where the neighbour has its vertices.
    float VertexHeightAt(int p_x, int p_z) const {
        // At most one of both is 1, as long as the size is even. With size 32, vertex (5, 0) gets
        // the mean of (4, 0) and (6, 0). A chunk that RenderMesh refines to step 1 thus still fits
        // a neighbour with vertices on every second column.
        const int alongX = p_z % size == 0 ? p_x % 2 : 0, alongZ = p_x % size == 0 ? p_z % 2 : 0;
        if (alongX + alongZ == 0) return ground.RoundedHeightAt(p_x, p_z);
        return (ground.RoundedHeightAt(p_x - alongX, p_z - alongZ) + ground.RoundedHeightAt(p_x + alongX, p_z + alongZ)) / 2;
    }
    // Both positions must be multiples of the step.
    int GridVertex(int p_x, int p_z) const { return p_x / step * row + p_z / step; }

    const Surroundings& ground;
    const int size, step, row;
    Mesh& mesh;
};

}  // namespace

void VoxelTerrainRender::RenderMesh(const VoxelTerrainData& p_terrain, const VoxelTerrainDataChunk& p_chunk, VoxelTerrainLODType p_lod,
                                    const Sides& p_sides, Mesh& p_mesh) {
    const Surroundings ground(p_chunk, p_terrain);
    // The values of the levels are used as steps between vertices. The scan for sharp bends is
    // skipped at coarser levels, which are never refined.
    const int step = p_lod == VoxelTerrainLODType::NONE && ground.HasSharpBend() ? 1 : static_cast<int>(p_lod);
    Surface surface(ground, p_chunk.size, step, p_mesh);
    surface.LoadLODverticesAndUvs();
    surface.LoadLODTriangles();
    for (const Side side : {NEXT, PREV, LEFT, RIGHT}) surface.LoadExtraTriangles(side, static_cast<int>(p_sides[side]));
    p_mesh.Changed();
}

void VoxelTerrainRender::RenderMaterials(const VoxelTerrainDataChunk& p_chunk, Texture& p_map) {
    const int size = p_chunk.size, left = p_chunk.position.x * size, low = p_chunk.position.z * size;
    // Skips a chunk that is not completely within the map.
    if (left < 0 || low < 0 || left + size > p_map.width() || low + size > p_map.height()) return;
    Image part(size, size);
    // The image is stored in rows along x with 4 bytes per pixel, and the material goes into the
    // first. With size 32, column (3, 2) is pixel 67, at byte 268.
    for (int x = 0; x < size; ++x)
        for (int z = 0; z < size; ++z)
            part.pixels[static_cast<std::size_t>(z * size + x) * 4] = static_cast<std::uint8_t>(p_chunk.column(x, z).GetTopMaterial());
    p_map.Write(left, low, part);
}

}  // namespace game
