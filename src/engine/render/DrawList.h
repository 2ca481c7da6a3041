#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/maths/Matrix.h"
#include "engine/object/Shared.h"
#include "engine/render/Camera.h"
#include "engine/render/OccluderFading.h"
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
    explicit Frustum(const Matrix& p_view);  // takes a view-projection matrix

    bool Intersects(const Bounds& p_box) const;

private:
    struct Side {
        Vector3 normal;  // points inwards
        float distance = 0;
    };
    std::array<Side, 6> sides;
};

// Where a skinned mesh's bones and blend shapes lie in a draw list's texel table.
struct SkinOffsets {
    std::size_t bones = 0, shapes = 0, shapeCount = 0;
    bool isSkinned() const { return bones != shapes; }
};

// A flat quadrilateral between two ends, each with its own color: a particle, or a part of a trail.
struct Billboard {
    Vector3 from, to;
    Vector3 fromSide, toSide;  // from the center of each end to its right corner
    Color fromColor, toColor;
    float fromPart = 0, toPart = 1;  // the vertical part of the texture that is shown
};

// Finds out which shadow casters rest, for shadow caching.
class RestingCasters {
public:
    // Returns a hash that stays the same for as long as the caster rests, or 0 while it moves.
    std::uint64_t Find(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place);
    void ForgetOld();  // call it once a frame

private:
    struct Rest {
        Matrix place;
        const Mesh* mesh = nullptr;
        int version = 0;              // the mesh's version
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
        const Mesh* mesh = nullptr;          // nullptr for billboards and flat renderers
        const Material* material = nullptr;  // of the first instance
        const Shader* shader = nullptr;
        Blend blend{};
        bool isSkinned = false, isMirrored = false;
        bool isHoled = false;  // by the camera's hole
        int form = 0;          // the shape of billboards without a texture
        int first = 0;  // for billboards the first row in the table; for surfaces the index of the first instance in the list at the end of the table
        int count = 0;
        const FlatRenderer* flat = nullptr;
    };

    // With the sun's cascades, the list also finds invisible things that cast visible shadows. p_memory is the table of an earlier list, which saves
    // allocations. The height of the picture in pixels determines the level of detail.
    explicit DrawList(const Camera& p_camera, const std::vector<ShadowCascade>& p_sun = {}, std::vector<Texel> p_memory = {}, int p_height = 1080,
                      RestingCasters* p_resting = nullptr);

    void Show(const Renderer& p_renderer);
    void Finish();  // sorts the draw calls and completes the table

    // Called by renderers, which add themselves if they are visible.
    bool Sees(const Bounds& p_bounds) const;
    bool SeesShadowOf(const Bounds& p_bounds) const;
    void Add(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_bounds, const SkinOffsets& p_skin = {});
    void Add(const FlatRenderer& p_flat);
    void Add(const BillboardRenderer& p_renderer, const std::vector<Billboard>& p_billboards, const Vector3& p_center);
    void AddRows(const Matrix& p_matrix);  // appends them to the table

    std::vector<Texel> table;
    std::vector<Draw> solids;
    std::vector<Draw> covers;                // translucent draw calls, from back to front
    std::vector<std::vector<Draw>> shadows;  // shadow casters for each of the sun's cascades

    // For shadow caching: the resting casters of each cascade, which are not in `shadows`.
    struct Resting {
        std::uint64_t checksum = 0;
        std::vector<Draw> draws;        // empty when the shadow map holds them already
        std::uint64_t movingCells = 0;  // the cells of the map into which moving things cast their shadows
    };
    std::vector<Resting> resting;

    const Vector3 eye;
    const Quaternion turn;  // the rotation of the camera

private:
    struct ComesBefore {
        bool operator()(const Draw& p_one, const Draw& p_other) const;
    };
    // A surface that is being added.
    struct Instance {
        const Mesh& mesh;
        const Matrix& place;
        const Bounds& bounds;
        const SkinOffsets& skin;
        bool isSeen;
        std::array<bool, ShadowCascade::MAX_COUNT> isCasting{};  // whether its shadow may be seen, for each cascade
        std::uint64_t restingId = 0;                             // RestingCasters::Find
        std::optional<Texel> opening{};                          // OccluderFading::FindOpening
    };
    struct Group {
        std::vector<std::pair<float, int>> seen;  // the distance of each instance, and its place in the table
        std::array<std::vector<int>, ShadowCascade::MAX_COUNT> casting, resting;
    };
    struct Cover {
        Draw draw;
        float distance;
        int depth = 0;               // of flat renderers
        std::size_t appearance = 0;  // of flat renderers: the order in which they were enabled
    };

    float GrainAt(const Bounds& p_bounds) const;
    float DistanceOf(const Vector3& p_point) const { return Dot(p_point - eye, turn * Vector3::FORWARD); }
    void AddSolid(Draw& p_draw, const Instance& p_instance);  // leaves the mesh that the camera sees in p_draw, for the materials over it
    void AddCover(const Draw& p_draw, const Instance& p_instance, std::size_t p_layer);
    int AddRecord(const Draw& p_draw, const Instance& p_instance);
    void TakeSolids();
    void Take(std::vector<Draw>& p_draws, Draw p_draw, const std::vector<int>& p_records);

    const Frustum camera;
    const OccluderFading occluders;
    const float grain;  // the size of a pixel in the world; with perspective at a distance of one metre
    const bool isParallel;
    const std::vector<ShadowCascade> cascades;
    RestingCasters* const restingCasters;  // nullptr without shadow caching
    std::vector<Frustum> sun;
    std::map<Draw, Group, ComesBefore> groups;
    std::vector<Cover> coverList;
    std::vector<int> records;  // the first rows of all surface instances, in drawing order
};

}  // namespace engine
