#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <unordered_map>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/maths/Matrix.h"
#include "engine/object/Shared.h"
#include "engine/render/Shaders.h"
#include "engine/render/ShadowCascade.h"

namespace engine {

class BillboardRenderer;
class FlatRenderer;
class Material;
class Renderer;
class SurfaceRenderer;
enum class Blend;
struct Mesh;

// The view volume of a camera or a shadow cascade, for frustum culling.
class Frustum {
public:
    explicit Frustum(const Matrix& p_view);  // from the world to the picture

    bool Intersects(const Bounds& p_box) const;

private:
    struct Side {
        Vector3 normal;  // inwards
        float distance = 0;
    };
    std::array<Side, 6> sides;
};

// Where a skinned mesh's bones and blend shapes lie in a draw list's texel table.
struct SkinOffsets {
    std::size_t bones = 0, shapes = 0, shapeCount = 0;
};

// A flat quadrilateral between two ends, each with its own color: a particle, or a part of a trail.
struct Billboard {
    Vector3 from, to;
    Vector3 fromSide, toSide;  // from the middle of each end to its right corner
    Color fromColor, toColor;
    float fromPart = 0, toPart = 1;  // which part of the texture lies there, from below
};

// For shadow caching: finds out which shadow casters rest.
class RestingCasters {
public:
    // A hash that stays the same for as long as the caster rests; 0 while it moves.
    std::uint64_t Find(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place);
    void ForgetOld();  // once a frame

private:
    struct Rest {
        Matrix place;
        const Mesh* mesh = nullptr;
        int version = 0;              // of the mesh
        int since = 0, lastSeen = 0;  // frames
    };
    std::unordered_map<const SurfaceRenderer*, Rest> rests;
};

// The draw calls of one camera for one frame. Renderers with the same mesh, whose materials differ only in colors, are batched by instancing. It
// does not use OpenGL itself.
class DrawList {
public:
    // One draw call: instances of a mesh, billboards, or a flat renderer that draws itself.
    struct Draw {
        const Mesh* mesh = nullptr;          // nullptr for billboards
        const Material* material = nullptr;  // that of the first instance
        const Shader* shader = nullptr;
        Blend blend{};
        bool isSkinned = false, isMirrored = false;
        int form = 0;   // of billboards without a texture
        int first = 0;  // the first billboard's place in the table; of surfaces the first instance's index in the list at the table's end
        int count = 0;
        const FlatRenderer* flat = nullptr;
    };

    // The sun's cascades tell which things cast visible shadows although they are out of sight themselves. The memory is that of an earlier table,
    // which saves allocations. The height of the picture in pixels decides about the level of detail of each mesh.
    explicit DrawList(const Camera& p_camera, const std::vector<ShadowCascade>& p_sun = {}, std::vector<Texel> p_memory = {}, int p_height = 1080,
                      RestingCasters* p_resting = nullptr);

    void Show(const Renderer& p_renderer);
    void Finish();  // sorts all and completes the table

    // For renderers, which add themselves when they are seen.
    bool Sees(const Bounds& p_bounds) const;
    bool SeesShadowOf(const Bounds& p_bounds) const;
    void Add(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_bounds, const SkinOffsets& p_skin = {});
    void Add(const FlatRenderer& p_flat);
    void Add(const BillboardRenderer& p_renderer, const std::vector<Billboard>& p_billboards, const Vector3& p_center);
    void AddRows(const Matrix& p_matrix);  // to the table

    std::vector<Texel> table;
    std::vector<Draw> solids;
    std::vector<Draw> covers;                // translucent ones, from the farthest to the nearest
    std::vector<std::vector<Draw>> shadows;  // for each of the sun's maps

    // For shadow caching: the resting casters of each map, which are not in the list above.
    struct Resting {
        std::uint64_t checksum = 0;
        std::vector<Draw> draws;        // empty when the map already holds them
        std::uint64_t movingCells = 0;  // those into which anything else casts its shadow
    };
    std::vector<Resting> resting;

    const Vector3 eye;
    const Quaternion turn;  // of the camera

private:
    struct ComesBefore {
        bool operator()(const Draw& p_one, const Draw& p_other) const;
    };
    struct Group {
        std::vector<std::pair<float, int>> seen;  // the distance of each instance, and its place in the table
        std::array<std::vector<int>, ShadowCascade::MOST> casting, resting;
    };
    struct Cover {
        Draw draw;
        float distance;
        int depth = 0;               // of flat ones
        std::size_t appearance = 0;  // likewise
    };

    float GrainAt(const Bounds& p_bounds) const;
    float DistanceOf(const Vector3& p_point) const { return Dot(p_point - eye, turn * Vector3::FORWARD); }
    int AddRecord(const Draw& p_draw, const Matrix& p_place, const SkinOffsets& p_skin);
    void TakeSolids();
    void Take(std::vector<Draw>& p_draws, Draw p_draw, const std::vector<int>& p_records);

    const Frustum camera;
    const float grain;  // the size of a pixel in the world: everywhere, or with perspective at a distance of one metre
    const bool isParallel;
    const std::vector<ShadowCascade> cascades;
    RestingCasters* const restingCasters;  // with shadow caching
    std::vector<Frustum> sun;
    std::map<Draw, Group, ComesBefore> groups;
    std::vector<Cover> coverList;
    std::vector<int> records;  // the table places of all surface instances, in drawing order
};

}  // namespace engine
