#pragma once

#include <string>
#include <vector>

#include "engine/object/Register.h"
#include "engine/render/Mesh.h"

namespace engine {

// One number or several: a size that is the same in all directions may be written once.
struct Numbers {
    std::vector<float> list;

    float At(std::size_t p_index) const { return list.empty() ? 0 : list[std::min(p_index, list.size() - 1)]; }
    Vector3 vector() const { return {At(0), At(1), At(2)}; }
};
void ReadField(const Value& p_value, const Scope&, Numbers& p_field);

// A soft deformation: moves or scales the vertices near a point, with a falloff.
struct Pull {
    EXPOSE(Pull, void, at, reach, by, scale, both, bones)
public:
    Vector3 at, by;
    Numbers reach{{0.1f}}, scale{{1}};
    bool both = false;               // on the other side as well
    std::vector<std::string> bones;  // only what bends with these

    Vector3 MoveOf(const Vector3& p_vertex) const;  // on both sides
};

// The deformations that make up one named blend shape of a whole model. Without a name they always count, at no cost: the build of a rig.
struct BlendShapePulls {
    std::string name;
    std::vector<Pull> pulls;

    static std::vector<BlendShapePulls> Read(const Table& p_content);  // { "Broad": [{ "at": [0, 1.2, 0], "scale": 1.1 }] }

    // Where a vertex goes; the bones of the mesh are told by their names.
    Vector3 MoveOf(const Mesh& p_mesh, std::size_t p_vertex, const std::vector<std::string>& p_bones) const;
};

// The normals after the vertices have moved. Where the surface was smooth before, it stays so.
void RenewNormals(Mesh& p_mesh, const std::vector<Vector3>& p_oldVertices);

}  // namespace engine
