#include "engine/render/Mesh.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Mesh)

const Bounds& Mesh::bounds() const {
    if (std::exchange(boxVersion, version) == version) return box;
    box = vertices.empty() ? Bounds() : Bounds{vertices[0], vertices[0]};
    for (const Vector3& vertex : vertices) box.Include(vertex);
    return box;
}

void Mesh::RecalculateNormals() {
    normals.assign(vertices.size(), {});
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const auto a = static_cast<std::size_t>(triangles[i]), b = static_cast<std::size_t>(triangles[i + 1]),
                   c = static_cast<std::size_t>(triangles[i + 2]);
        const Vector3 normal = Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);  // large triangles count for more
        for (const std::size_t corner : {a, b, c}) normals[corner] += normal;
    }
    for (Vector3& normal : normals) normal = normal * (1 / std::max(normal.length(), 1e-20f));
    Changed();
}

}  // namespace engine
