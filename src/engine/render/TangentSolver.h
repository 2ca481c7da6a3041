#pragma once

namespace engine {

struct Mesh;

// Computes the tangents of a mesh from its normals and texture coordinates, as normal maps need them.
class TangentSolver {
public:
    static void Solve(Mesh& p_mesh);
};

}  // namespace engine
