/*
 * Builds a strip of triangles by placing the outline at even intervals along the spline, once at
 * the start and again on each rebuild event, then hands the new mesh to whichever renderer and
 * collider the object has.
 */
#include "engine/spline/SplineMesh.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"

namespace engine {

REGISTER(SplineMesh)

void SplineMesh::OnStart() {
    spline->EventRebuilt.Add(Call<&SplineMesh::Build>(this));
    Build();
}

void SplineMesh::Build() {
    auto mesh = std::make_shared<Mesh>();
    // Rounding up keeps the rows from being longer than step: length 5 and step 2 give 3 rows, so
    // 4 cross-sections.
    const int width = static_cast<int>(outline.size()), rows = std::max(1, static_cast<int>(std::ceil(spline->length() / step)));
    // Otherwise the mesh stays empty, but still replaces the previous one below.
    if (spline->length() > 0 && width > 1)
        for (int row = 0; row <= rows; ++row) {
            const double percent = static_cast<double>(row) / rows;
            const Spline::Place place = spline->At(percent);
            for (int i = 0; i < width; ++i) {
                const Vector2 corner = outline[static_cast<std::size_t>(i)] * place.size;
                mesh->vertices.push_back(object().ToLocal(place.position + place.rotation * Vector3{corner.x, corner.y, 0}));
                // The second coordinate grows with length, so a texture repeats instead of
                // stretching.
                mesh->uvs.push_back({static_cast<float>(i) / static_cast<float>(width - 1), static_cast<float>(percent) * spline->length()});
                const int vertex = row * width + i;
                if (row < rows && i + 1 < width)
                    mesh->triangles.insert(mesh->triangles.end(),
                                           {vertex, vertex + width, vertex + width + 1, vertex, vertex + width + 1, vertex + 1});
            }
        }
    mesh->RecalculateNormals();
    if (const auto renderer = object().Get<MeshRenderer>()) renderer->mesh = mesh;
    if (const auto collider = object().Get<MeshCollider>()) collider->SetMesh(*mesh);
}

}  // namespace engine
