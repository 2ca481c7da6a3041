/*
 * Computes how far soft deformations displace the vertices of a mesh, and renews its normals
 * afterwards. The pulls of a blend shape are read from a table, and their displacements are summed
 * for a vertex, each weighted by the vertex's share in the bones that the pull names. Callers add
 * the result to the vertices themselves, then pass the old positions to RenewNormals.
 */
#include "engine/models/Pull.h"

#include "engine/data/Contains.h"
#include "engine/resources/Described.h"

namespace engine {

REGISTER(Pull)

void ReadField(const Value& p_value, const Scope&, Numbers& p_field) {
    p_field.list = p_value.Is<Value::List>() ? p_value.As<std::vector<float>>() : std::vector{p_value.As<float>()};
}

Vector3 Pull::MoveOf(const Vector3& p_vertex) const {
    const auto moveAt = [this](const Vector3& p_point) {
        const Vector3 offset = p_point - at;
        // The distance counts in units of the reach, axis by axis. The factor falls from 1 at the
        // center to 0 at the reach without a crease: halfway out it is (1 - 0.25)² = 0.5625.
        const float away = std::min(Divide(offset, reach.vector()).length(), 1.f);
        return (by + Scale(offset, scale.vector() - Vector3::ONE)) * ((1 - away * away) * (1 - away * away));
    };
    const Vector3 mirror{-1, 1, 1};
    // Mirrors the vertex, deforms it there and mirrors the move back. At x = 0 the sideways moves
    // of the two sides cancel and the others double.
    return moveAt(p_vertex) + (both ? Scale(moveAt(Scale(p_vertex, mirror)), mirror) : Vector3());
}

std::vector<BlendShapePulls> BlendShapePulls::Read(const Table& p_content) {
    std::vector<BlendShapePulls> figures;
    for (const auto& [name, pulls] : p_content)
        InPlace(name, pulls.line, [&, &name = name, &pulls = pulls] {
            ReadField(pulls, OwnFileScope(), figures.emplace_back(BlendShapePulls{name, {}}).pulls);
        });
    return figures;
}

static float PartOf(const Mesh::Skin& p_skin, const std::vector<std::string>& p_names, const std::vector<std::string>& p_bones) {
    float part = 0;
    for (std::size_t i = 0; i < p_skin.bones.size(); ++i)
        if (Contains(p_names, p_bones[p_skin.bones[i]])) part += p_skin.parts[i];
    return part;
}

Vector3 BlendShapePulls::MoveOf(const Mesh& p_mesh, std::size_t p_vertex, const std::vector<std::string>& p_bones) const {
    Vector3 move;
    for (const Pull& pull : pulls) {
        // On a mesh without skins, a pull that names bones has no effect.
        const float part = pull.bones.empty() ? 1 : p_mesh.skins.empty() ? 0 : PartOf(p_mesh.skins[p_vertex], pull.bones, p_bones);
        if (part > 0) move += pull.MoveOf(p_mesh.vertices[p_vertex]) * part;
    }
    return move;
}

// Must run while the mesh still has its old normals. Vertices that shared a position and a normal,
// both rounded, share one sum and so get one normal again; at a hard edge the old normals differ,
// so it stays hard. The pointers into the map remain valid while it grows.
void RenewNormals(Mesh& p_mesh, const std::vector<Vector3>& p_oldVertices) {
    std::map<std::array<int, 6>, Vector3> smooth;
    std::vector<Vector3*> sums;
    const auto round = [](float p_number, float p_steps) { return static_cast<int>(std::lround(p_number * p_steps)); };
    for (std::size_t i = 0; i < p_oldVertices.size(); ++i) {
        const Vector3 &at = p_oldVertices[i], &normal = p_mesh.normals[i];
        sums.push_back(
            &smooth[{round(at.x, 1e4f), round(at.y, 1e4f), round(at.z, 1e4f), round(normal.x, 20), round(normal.y, 20), round(normal.z, 20)}]);
    }
    p_mesh.RecalculateNormals();
    for (std::size_t i = 0; i < sums.size(); ++i) *sums[i] += p_mesh.normals[i];
    for (std::size_t i = 0; i < sums.size(); ++i) p_mesh.normals[i] = sums[i]->normalized();
}

}  // namespace engine
