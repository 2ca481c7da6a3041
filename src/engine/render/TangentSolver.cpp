#include "engine/render/TangentSolver.h"

#include <cmath>

#include "engine/render/Mesh.h"

namespace engine {

// Returns the unit vector at a right angle to a normal that is nearest to a direction; any one if the direction is that of the normal.
static Vector3 Orthonormalise(const Vector3& p_normal, const Vector3& p_direction) {
    const Vector3 across = p_direction - p_normal * Dot(p_normal, p_direction);
    if (across.length() > 1e-6f) return across.normalized();
    return Cross(p_normal, std::abs(p_normal.z) > 0.9f ? Vector3::UP : Vector3::FORWARD).normalized();
}

// Lengyel's method: each vertex gets the sum of the directions in which the texture runs across its triangles.
void TangentSolver::Solve(Mesh& p_mesh) {
    struct Directions {
        Vector3 u, v;
    };
    std::vector<Directions> sums(p_mesh.vertices.size());
    for (std::size_t i = 0; i + 2 < p_mesh.triangles.size(); i += 3) {
        const auto a = static_cast<std::size_t>(p_mesh.triangles[i]), b = static_cast<std::size_t>(p_mesh.triangles[i + 1]),
                   c = static_cast<std::size_t>(p_mesh.triangles[i + 2]);
        const Vector3 edge1 = p_mesh.vertices[b] - p_mesh.vertices[a], edge2 = p_mesh.vertices[c] - p_mesh.vertices[a];
        const Vector2 uv1 = p_mesh.uvs[b] - p_mesh.uvs[a], uv2 = p_mesh.uvs[c] - p_mesh.uvs[a];
        const float area = uv1.x * uv2.y - uv2.x * uv1.y, part = area == 0 ? 0.01f : 1 / area;
        const Vector3 u = (edge1 * uv2.y - edge2 * uv1.y) * part, v = (edge2 * uv1.x - edge1 * uv2.x) * part;
        for (const std::size_t corner : {a, b, c}) {
            sums[corner].u += u;
            sums[corner].v += v;
        }
    }
    p_mesh.tangents.clear();
    for (std::size_t i = 0; i < sums.size(); ++i) {
        const Vector3 normal = p_mesh.normals[i].normalized(), tangent = Orthonormalise(normal, sums[i].u);
        p_mesh.tangents.push_back({tangent, Dot(Cross(normal, tangent), sums[i].v) < 0 ? -1.f : 1.f});
    }
}

}  // namespace engine
