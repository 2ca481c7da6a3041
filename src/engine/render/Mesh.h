#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/maths/Color.h"
#include "engine/maths/Matrix.h"
#include "engine/object/ClassInfo.h"

namespace engine {

// A triangle mesh. Attribute lists are empty or have an entry for each vertex. Call Changed after modifying any of them.
struct Mesh final : Asset {
    EXPOSE(Mesh, Asset)
public:
    // The bones that move a vertex, four at most, with their weights, which add up to 1.
    struct Skin {
        std::array<std::uint8_t, 4> bones{};
        std::array<float, 4> parts{1, 0, 0, 0};
    };
    struct Tangent {
        Vector3 direction;  // in which the first texture coordinate grows
        float w = 1;        // -1 if normal, tangent and the second texture coordinate are left-handed
    };
    struct BlendShape {
        std::string name;
        std::vector<Vector3> moves;  // the displacement of each vertex at full strength
    };

    std::vector<Vector3> vertices;
    std::vector<int> triangles;  // three vertices each, clockwise as seen from the front
    std::vector<Vector3> normals;
    std::vector<Color> colors;
    std::vector<Vector2> uvs;
    std::vector<Tangent> tangents;  // as TangentSolver has last computed them; no shader of ours reads them
    std::vector<Skin> skins;
    std::vector<Matrix> bindPoses;  // for each bone the transform from the mesh to the bone
    std::vector<BlendShape> blendShapes;
    bool keepsDetail = false;  // never simplified: for things that lie close together, such as signs on a wall, and would intersect

    Mesh() = default;
    Mesh(std::vector<Vector3> p_vertices, std::vector<int> p_triangles) : vertices(std::move(p_vertices)), triangles(std::move(p_triangles)) {}

    const Bounds& bounds() const;
    const std::vector<Bounds>& boneBounds() const;  // for each bone those of the vertices that it moves, in its own space; a point without any
    const Mesh& Within(float p_distance) const;     // a simplified mesh that differs by that distance at most, or this one
    void RecalculateNormals();                      // smooths the edges between triangles that share a vertex
    void Changed() { ++version; }

    // The mesh's OpenGL buffers, created again when the version has changed.
    struct State;
    mutable std::shared_ptr<State> state;
    int version = 0;
    struct Level;  // of detail

private:
    std::shared_ptr<const Level> CoarsenInBackground(float p_distance) const;

    mutable Bounds box;
    mutable std::vector<Bounds> boneBoxes;
    mutable std::array<std::shared_ptr<const Level>, 5> coarser;
    mutable int boxVersion = -1, boneBoxVersion = -1, coarserVersion = -1;
};

void ReadField(const Value& p_value, const Scope& p_scope, Shared<Mesh>& p_field);  // a simple shape (see Shapes.h)

}  // namespace engine
