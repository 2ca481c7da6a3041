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

// For shadow caching: which casters rest.
class RestingCasters {
public:
    std::uint64_t Find(const SurfaceRenderer& p_renderer, const Mesh& p_mesh,
                       const Matrix& p_place);  // what tells it from all others, 0 while it moves
    void ForgetOld();                           // once a frame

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
    // Some things that are drawn at once, or a flat one that draws itself.
    struct Draw {
        const Mesh* mesh = nullptr;          // none: billboards
        const Material* material = nullptr;  // that of one of them
        const Shader* shader = nullptr;
        Blend blend{};
        bool isSkinned = false, isMirrored = false;
        int form = 0;   // of billboards without a texture
        int first = 0;  // where billboards begin in the table. For surfaces that stands in a list at its end, and this is a place there
        int count = 0;
        const FlatRenderer* flat = nullptr;
    };

    // Things that the camera does not see may still cast shadows that it does, in one of the sun's maps. The memory is that of an
    // earlier table, so that it need not grow again. What is far away has less triangles, as many as so high a picture can show.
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
    std::vector<Draw> covers;                // those that show others through, from the farthest to the nearest
    std::vector<std::vector<Draw>> shadows;  // for each of the sun's maps

    // For shadow caching: what rests in each of the maps, and does not stand in the list above.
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
        std::vector<std::pair<float, int>> seen;  // how far away they are, and where their records begin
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
    const float grain;  // how large a pixel is: everywhere, or a metre from the eye
    const bool isParallel;
    const std::vector<ShadowCascade> cascades;
    RestingCasters* const restingCasters;  // with shadow caching
    std::vector<Frustum> sun;
    std::map<Draw, Group, ComesBefore> groups;
    std::vector<Cover> coverList;
    std::vector<int> records;  // of all surfaces, in the order in which they are drawn
};

}  // namespace engine
