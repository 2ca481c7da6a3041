/*
 * Builds triangle meshes for simple solids with two generators: a round box made of eighths of a
 * ball, and a lathe that revolves an outline. A ball is a stretched round box; capsule, cylinder,
 * cone and torus are outlines for the lathe, and the plane lays out its own grid. Vertices are
 * added before the triangles that refer to them, because the winding of a triangle is derived from
 * the normals of its corners. A mesh field in a template is read as a SimpleShape, made, painted,
 * and then shared with equal descriptions while somebody still holds it.
 */
#include "engine/render/Shapes.h"

#include <map>

#include "engine/object/Register.h"

namespace engine {

namespace {

constexpr float SHARPEST_BEND = 50;  // degrees between two segments up to which their edge is smooth

// Keeps the vertices and normals equally long, and returns the index by which triangles refer to
// the new vertex.
int Add(Mesh& p_mesh, const Vector3& p_vertex, const Vector3& p_normal) {
    p_mesh.vertices.push_back(p_vertex);
    p_mesh.normals.push_back(p_normal);
    return static_cast<int>(p_mesh.vertices.size()) - 1;
}

// Adds a triangle that faces in the direction of its normals, unless it has no area.
void AddTriangle(Mesh& p_mesh, int p_a, int p_b, int p_c) {
    const auto vertex = [&](int p_index) { return p_mesh.vertices[static_cast<std::size_t>(p_index)]; };
    const auto normal = [&](int p_index) { return p_mesh.normals[static_cast<std::size_t>(p_index)]; };
    const Vector3 area = Cross(vertex(p_b) - vertex(p_a), vertex(p_c) - vertex(p_a));
    // The cross product is as long as twice the area, so this drops triangles of less than 5e-9.
    // Callers rely on it for strips and faces that shrink to nothing, as in a ball.
    if (area.squaredLength() < 1e-16f) return;
    // Swapping two corners reverses the winding, so callers may pass the corners in either order.
    if (Dot(area, normal(p_a) + normal(p_b) + normal(p_c)) < 0) std::swap(p_b, p_c);
    p_mesh.triangles.insert(p_mesh.triangles.end(), {p_a, p_b, p_c});
}

// The corners must go around the quad, since it is split along the diagonal from a to c.
void AddQuad(Mesh& p_mesh, int p_a, int p_b, int p_c, int p_d) {
    AddTriangle(p_mesh, p_a, p_b, p_c);
    AddTriangle(p_mesh, p_a, p_c, p_d);
}

// An eighth of a ball at each corner of a smaller box, with strips and faces between them. With one step, the strips are plain
// chamfers which only the light makes round.
class RoundBox {
public:
    // Bits 0, 1 and 2 of a corner's number tell whether it lies on the positive side of x, y and
    // z. The corners are added first and in this order, since PointOf computes their indices from
    // it.
    RoundBox(const Vector3& p_size, float p_radius, int p_steps) : steps(p_steps) {
        const Vector3 inner = p_size / 2 - Vector3::ONE * p_radius;
        for (int corner = 0; corner < 8; ++corner) AddCorner(corner, inner, p_radius);
        // An edge starts at the corner whose bit for the axis is clear, so that none is made
        // twice: 4 for each axis, 12 in total. Without a radius the strips would have no width.
        for (int axis = 0; axis < 3 && p_radius > 0; ++axis)
            for (int corner = 0; corner < 8; ++corner)
                if (!(corner >> axis & 1)) AddEdge(axis, corner);
        for (int axis = 0; axis < 3; ++axis)
            for (const int side : {0, 1 << axis}) AddFace(axis, side);
    }

    Mesh mesh;

private:
    // The index of a corner's vertex with the barycentric coordinates i, j and steps - i - j towards x, y and z.
    int PointOf(int p_corner, int p_i, int p_j) const {
        // Row i of a corner has steps - i + 1 vertices, and left * (left + 1) / 2 is the number
        // from that row to the end. With 2 steps a corner has 6 vertices, so corner 1 with i = 1
        // and j = 1 gives 6 + 6 - 3 + 1 = 10.
        const int perCorner = (steps + 1) * (steps + 2) / 2, left = steps - p_i + 1;
        return p_corner * perCorner + perCorner - left * (left + 1) / 2 + p_j;
    }
    int PointOf(int p_corner, const std::array<int, 3>& p_parts) const { return PointOf(p_corner, p_parts[0], p_parts[1]); }

    void AddCorner(int p_corner, const Vector3& p_inner, float p_radius) {
        const Vector3 signs{p_corner & 1 ? 1.f : -1.f, p_corner & 2 ? 1.f : -1.f, p_corner & 4 ? 1.f : -1.f};
        // Where one of the three counts is 0, the other two parts are the sine and cosine of one
        // angle, so the vertices along the border lie at equal angles. With 2 steps, the middle
        // one is at 45 degrees. The steps must be at least 1.
        const auto part = [this](int p_count) { return std::sin(90 / DEGREES * static_cast<float>(p_count) / static_cast<float>(steps)); };
        for (int i = 0; i <= steps; ++i)
            for (int j = 0; i + j <= steps; ++j) {
                const Vector3 normal = Scale(signs, Vector3{part(i), part(j), part(steps - i - j)}.normalized());
                // With a radius of 0 the vertices of a corner coincide but keep different normals,
                // which gives the flat sides their sharp edges.
                Add(mesh, Scale(signs, p_inner) + normal * p_radius, normal);
            }
        for (int i = 0; i < steps && p_radius > 0; ++i)
            for (int j = 0; i + j < steps; ++j) {
                AddTriangle(mesh, PointOf(p_corner, i, j), PointOf(p_corner, i + 1, j), PointOf(p_corner, i, j + 1));
                // This one fills the gap between two triangles of the row above, which the last
                // one in a row does not have. Together they make steps * steps triangles for a
                // corner.
                if (i + j < steps - 1) AddTriangle(mesh, PointOf(p_corner, i + 1, j), PointOf(p_corner, i + 1, j + 1), PointOf(p_corner, i, j + 1));
            }
    }

    // Adds the strip along an axis, from a corner to the next one.
    void AddEdge(int p_axis, int p_corner) {
        // Takes a vertex on the border of a corner, where the part along the axis is 0. The strip
        // shares these vertices with the corners at both its ends, so that the light shows no
        // seam.
        const auto point = [&](int p_part, int p_end) {
            std::array<int, 3> parts{};
            parts[static_cast<std::size_t>((p_axis + 1) % 3)] = p_part;
            parts[static_cast<std::size_t>((p_axis + 2) % 3)] = steps - p_part;
            return PointOf(p_corner | p_end << p_axis, parts);
        };
        for (int i = 0; i < steps; ++i) AddQuad(mesh, point(i, 0), point(i, 1), point(i + 1, 1), point(i + 1, 0));
    }

    // The side has at most the bit of the axis set. With all steps towards the axis, PointOf gives
    // the vertex of a corner whose normal points straight along it, so the face is lit as flat.
    void AddFace(int p_axis, int p_side) {
        std::array<int, 3> parts{};
        parts[static_cast<std::size_t>(p_axis)] = steps;
        const int one = 1 << (p_axis + 1) % 3, other = 1 << (p_axis + 2) % 3;
        AddQuad(mesh, PointOf(p_side, parts), PointOf(p_side | one, parts), PointOf(p_side | one | other, parts), PointOf(p_side | other, parts));
    }

    const int steps;
};

// Adds an arc to an outline, between two directions in degrees; 0 points away from the axis, 90 up.
void AddArc(std::vector<Vector2>& p_outline, const Vector2& p_center, float p_radius, float p_from, float p_to, int p_steps) {
    // Both ends are included, so 3 steps from -90 to 0 give points at -90, -60, -30 and 0. The
    // steps must be at least 1. Where two arcs meet, Lathe merges the equal points.
    for (int i = 0; i <= p_steps; ++i) {
        const float angle = (p_from + (p_to - p_from) * static_cast<float>(i) / static_cast<float>(p_steps)) / DEGREES;
        p_outline.push_back(p_center + Vector2{std::cos(angle), std::sin(angle)} * p_radius);
    }
}

}  // namespace

Mesh Shapes::Box(const Vector3& p_size, float p_radius, int p_steps) {
    // A larger radius would turn the inner box inside out. A size of {2, 1, 1} with a radius of
    // 0.8 gets 0.5.
    const float radius = std::min({p_radius, p_size.x / 2, p_size.y / 2, p_size.z / 2});
    // Without a radius, one step is enough: it gives a corner three vertices, one with the normal
    // of each side.
    return std::move(RoundBox(p_size, radius, radius > 0 ? p_steps : 1).mesh);
}

// A unit box with a radius of 0.5 has an inner box without size, so its strips and faces are
// dropped and the eight corners remain. Join stretches them and corrects the normals for it.
Mesh Shapes::Ball(const Vector3& p_size, int p_steps) {
    Mesh ball;
    Join(ball, Box(Vector3::ONE, 0.5f, p_steps), Matrix::Of({}, {}, p_size));
    return ball;
}

// The middle is half the length of the straight part: a radius of 0.5 and a height of 2 give 0.5.
// A height below twice the radius gives a ball of that radius. It needs at least 4 sides, since a
// quarter of the outline gets p_sides / 4 steps.
Mesh Shapes::Capsule(float p_radius, float p_height, int p_sides) {
    const float middle = std::max(p_height / 2 - p_radius, 0.f);
    std::vector<Vector2> outline;
    AddArc(outline, {0, -middle}, p_radius, -90, 0, p_sides / 4);
    AddArc(outline, {0, middle}, p_radius, 0, 90, p_sides / 4);
    return Lathe(outline, p_sides);
}

// The outline begins and ends on the axis, which closes both caps. A rounded edge bends by 22.5,
// 45 and 22.5 degrees and so stays smooth. With an edge of 0 the arcs shrink to single points, and
// the bends of 90 degrees become sharp.
Mesh Shapes::Cylinder(float p_radius, float p_height, float p_edge, int p_sides) {
    const float inner = p_radius - p_edge, top = p_height / 2 - p_edge;
    std::vector<Vector2> outline{{0, -p_height / 2}};
    AddArc(outline, {inner, -top}, p_edge, -90, 0, 2);
    AddArc(outline, {inner, top}, p_edge, 0, 90, 2);
    outline.push_back({0, p_height / 2});
    return Lathe(outline, p_sides);
}

// With a top radius of 0 the last two points are equal and Lathe drops one, so the tip has no cap.
Mesh Shapes::Cone(float p_radius, float p_height, float p_topRadius, int p_sides) {
    return Lathe({{0, -p_height / 2}, {p_radius, -p_height / 2}, {p_topRadius, p_height / 2}, {0, p_height / 2}}, p_sides);
}

// The 20 sides of the default give 10 segments around the tube, which bend by 36 degrees each.
// With fewer than 8 the bends exceed 50 degrees and become sharp edges.
Mesh Shapes::Torus(float p_radius, float p_thickness, int p_sides) {
    std::vector<Vector2> outline;
    AddArc(outline, {p_radius, 0}, p_thickness / 2, -180, 180, std::max(p_sides / 2, 6));
    return Lathe(outline, p_sides);
}

Mesh Shapes::Plane(const Vector2& p_size, int p_cells) {
    Mesh plane;
    for (int i = 0; i <= p_cells; ++i)
        for (int j = 0; j <= p_cells; ++j) {
            const Vector2 part = Vector2{static_cast<float>(i), static_cast<float>(j)} / static_cast<float>(p_cells);
            const int vertex = Add(plane, {(part.x - 0.5f) * p_size.x, 0, (part.y - 0.5f) * p_size.y}, Vector3::UP);
            plane.uvs.push_back(part);
            // A row has p_cells + 1 vertices, and a quad reaches back to the row before. With 2
            // cells, vertex 4 is joined with 3, 0 and 1.
            if (i > 0 && j > 0) AddQuad(plane, vertex, vertex - 1, vertex - p_cells - 2, vertex - p_cells - 1);
        }
    return plane;
}

// Returns the normals of the segments. Another one at each end continues the outline: the same again, or its mirror image if it meets the axis.
static std::vector<Vector2> NormalsOf(const std::vector<Vector2>& p_points) {
    // Entry i belongs to the segment from point i - 1 to point i, and entry 0 is filled in below.
    // There must be at least two points, and neighbours must differ, or a segment has no
    // direction.
    std::vector<Vector2> normals(1);
    for (std::size_t i = 1; i < p_points.size(); ++i) {
        const Vector2 offset = p_points[i] - p_points[i - 1];
        // Turns the segment to the right: one that goes straight up, {0, 1}, gets {1, 0}, away
        // from the axis.
        normals.push_back(Vector2{offset.y, -offset.x}.normalized());
    }
    const auto acrossAxis = [](const Vector2& p_point, const Vector2& p_normal) {
        // Averaged with its mirror image, a normal points straight along the axis, which makes the
        // pole of a ball smooth.
        return p_point.x < 1e-5f ? Vector2{-p_normal.x, p_normal.y} : p_normal;
    };
    const bool isRing = p_points.front() == p_points.back();
    normals[0] = isRing ? normals.back() : acrossAxis(p_points.front(), normals[1]);
    normals.push_back(isRing ? normals[1] : acrossAxis(p_points.back(), normals.back()));
    return normals;
}

Mesh Shapes::Lathe(const std::vector<Vector2>& p_outline, int p_sides) {
    std::vector<Vector2> points;
    // Equal neighbours would make a segment without a normal.
    for (const Vector2& point : p_outline)
        if (points.empty() || point != points.back()) points.push_back(point);
    const std::vector<Vector2> normals = NormalsOf(points);
    const auto isSmooth = [&](std::size_t p_part) {  // whether the edge to the next segment is smooth
        // The product of two unit vectors is the cosine of the bend, and a greater cosine means a
        // smaller bend: 45 degrees give 0.71, which is above the limit of 0.64, but 60 give 0.5.
        return normals[p_part].x * normals[p_part + 1].x + normals[p_part].y * normals[p_part + 1].y > std::cos(SHARPEST_BEND / DEGREES);
    };
    Mesh mesh;
    const auto addCircle = [&](const Vector2& p_point, const Vector2& p_normal) {
        const int first = static_cast<int>(mesh.vertices.size());
        for (int side = 0; side < p_sides; ++side) {
            const float angle = 360 / DEGREES * static_cast<float>(side) / static_cast<float>(p_sides);
            const Vector3 offset{std::cos(angle), 0, std::sin(angle)};
            Add(mesh, offset * p_point.x + Vector3::UP * p_point.y, offset * p_normal.x + Vector3::UP * p_normal.y);
        }
        return first;
    };
    int start = 0;
    for (std::size_t i = 1; i < points.size(); ++i) {
        // A segment reuses the last circle of the one before, unless the edge between them is
        // sharp and needs a second circle with another normal. A cylinder without rounded edges
        // thus has 6 circles for 4 points.
        if (i == 1 || !isSmooth(i - 1)) start = addCircle(points[i - 1], isSmooth(i - 1) ? (normals[i - 1] + normals[i]).normalized() : normals[i]);
        const int end = addCircle(points[i], isSmooth(i) ? (normals[i] + normals[i + 1]).normalized() : normals[i]);
        for (int side = 0; side < p_sides; ++side) {
            const int next = (side + 1) % p_sides;
            if (points[i - 1].x > 1e-5f) AddTriangle(mesh, start + side, start + next, end + next);  // triangles on the axis have no area
            if (points[i].x > 1e-5f) AddTriangle(mesh, start + side, end + next, end + side);
        }
        start = end;
    }
    return mesh;
}

void Shapes::Paint(Mesh& p_mesh, const Color& p_color) {
    constexpr float SHADE = 0.82f;
    Paint(p_mesh, p_color, {p_color.r * SHADE, p_color.g * SHADE, p_color.b * SHADE, p_color.a});
}

void Shapes::Paint(Mesh& p_mesh, const Color& p_top, const Color& p_bottom) {
    const Bounds& box = p_mesh.bounds();
    // The blend runs from 0 at the lowest vertex to 1 at the highest. A flat mesh has no height,
    // so the least divisor of 1e-5 avoids a division by zero, and it gets the bottom color.
    p_mesh.colors.clear();
    for (const Vector3& vertex : p_mesh.vertices)
        p_mesh.colors.push_back(Lerp(p_bottom, p_top, (vertex.y - box.min.y) / std::max(box.size().y, 1e-5f)));
    p_mesh.Changed();
}

// The part must be another mesh, since its vertices are read while those of the target grow.
void Shapes::Join(Mesh& p_mesh, const Mesh& p_part, const Matrix& p_place) {
    const std::size_t first = p_mesh.vertices.size(), count = first + p_part.vertices.size();
    // Keeps an optional list either empty or as long as the vertices. If 4 vertices without colors
    // are joined by 3 with colors, the first 4 get default values.
    const auto append = [&]<class T>(std::vector<T>& p_to, const std::vector<T>& p_from) {
        if (p_to.empty() && p_from.empty()) return;
        p_to.resize(first);
        p_to.insert(p_to.end(), p_from.begin(), p_from.end());
        p_to.resize(count);
    };
    append(p_mesh.colors, p_part.colors);
    append(p_mesh.uvs, p_part.uvs);
    append(p_mesh.skins, p_part.skins);
    if (first == 0) {  // finished models are copied like this, and should take no more memory than they need
        p_mesh.vertices.reserve(count);
        p_mesh.normals.reserve(p_part.normals.size());
        p_mesh.triangles.reserve(p_part.triangles.size());
    }
    for (const Vector3& vertex : p_part.vertices) p_mesh.vertices.push_back(p_place * vertex);

    // Mirroring turns triangles inside out, so their order is reversed.
    const Vector3 x = p_place.Turn(Vector3::RIGHT), y = p_place.Turn(Vector3::UP), z = p_place.Turn(Vector3::FORWARD);
    const float turn = Dot(Cross(x, y), z) < 0 ? -1.f : 1.f;
    // The cross products keep normals upright on their surfaces under uneven scaling, where the
    // matrix itself would tilt them. With a scale of {2, 1, 1}, the normal {1, 1, 0} goes towards
    // {1, 2, 0}.
    for (const Vector3& normal : p_part.normals)
        p_mesh.normals.push_back(((Cross(y, z) * normal.x + Cross(z, x) * normal.y + Cross(x, y) * normal.z) * turn).normalized());
    for (std::size_t i = 0; i + 2 < p_part.triangles.size(); i += 3)
        for (const std::size_t corner : {i, turn < 0 ? i + 2 : i + 1, turn < 0 ? i + 1 : i + 2})
            p_mesh.triangles.push_back(p_part.triangles[corner] + static_cast<int>(first));
    p_mesh.Changed();
}

REGISTER(SimpleShape)

Mesh SimpleShape::Make() const {
    const int quarter = steps > 0 ? steps : 4;
    switch (form) {
        case Form::BOX: return Shapes::Box(size, round, std::max(steps, 1));
        case Form::BALL: return Shapes::Ball(size, quarter);
        case Form::CAPSULE: return Shapes::Capsule(size.x / 2, size.y, quarter * 4);
        case Form::CYLINDER: return Shapes::Cylinder(size.x / 2, size.y, round, quarter * 4);
        case Form::CONE: return Shapes::Cone(size.x / 2, size.y, 0, quarter * 4);
        // Here size.x is the outer diameter and size.y the thickness: 1 and 0.2 give a center line
        // with a radius of 0.4.
        case Form::TORUS: return Shapes::Torus((size.x - size.y) / 2, size.y, quarter * 5);
        case Form::PLANE: return Shapes::Plane({size.x, size.z});
    }
    return {};
}

void ReadField(const Value& p_value, const Scope& p_scope, Shared<Mesh>& p_field) {
    p_field = nullptr;
    if (p_value.isAbsent()) return;
    SimpleShape shape;
    ReadField(p_value, p_scope, shape);
    // The entries are weak, so a mesh is freed with its last user while its key remains.
    static auto& made = *new std::map<std::string, std::weak_ptr<Mesh>>;
    // The key must contain each field that affects the result, or different shapes would share a
    // mesh. As users share it, a change to the mesh shows in all of them.
    std::weak_ptr<Mesh>& equal =
        made[Text(static_cast<int>(shape.form), ' ', shape.size, ' ', shape.round, ' ', shape.color.rgb(), ' ', shape.steps)];
    p_field = equal.lock();
    if (p_field) return;
    equal = p_field = std::make_shared<Mesh>(shape.Make());
    // A plane has no height and would get just the darker bottom color, so it is given the same
    // color twice.
    if (shape.form != SimpleShape::Form::PLANE) Shapes::Paint(*p_field, shape.color);
    else Shapes::Paint(*p_field, shape.color, shape.color);
}

}  // namespace engine
