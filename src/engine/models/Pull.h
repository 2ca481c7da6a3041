#pragma once

#include <string>
#include <vector>

#include "engine/object/Register.h"
#include "engine/render/Mesh.h"

namespace engine {

// A number or a list of numbers: a size that is the same in all directions may be written once.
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
    bool both = false;               // repeats the deformation on the other side
    std::vector<std::string> bones;  // if any are named, only vertices that are skinned to these bones move

    Vector3 MoveOf(const Vector3& p_vertex) const;  // the displacement, with that of the other side
};

// The deformations of one named blend shape of a whole model. Those without a name are baked into the mesh: the build of a rig.
struct BlendShapePulls {
    std::string name;
    std::vector<Pull> pulls;

    static std::vector<BlendShapePulls> Read(const Table& p_content);  // { "Broad": [{ "at": [0, 1.2, 0], "scale": 1.1 }] }

    // The displacement of a vertex. The bones of the mesh are identified by their names.
    Vector3 MoveOf(const Mesh& p_mesh, std::size_t p_vertex, const std::vector<std::string>& p_bones) const;
};

// Recalculates the normals after the vertices have moved. Smooth surfaces stay smooth.
void RenewNormals(Mesh& p_mesh, const std::vector<Vector3>& p_oldVertices);

}  // namespace engine
