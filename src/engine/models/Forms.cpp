/*
 * Generates the meshes of tubes and of bevelled plates. A tube grows ring by ring, each ring being
 * joined to the vertices added just before it; a plate is an outline cut into triangles, used for
 * both faces, with rows of side faces between them. Both end in Finish, which can only turn all
 * triangles at once, so the builders must give every triangle the same sense of rotation as its
 * neighbors.
 */
#include "engine/models/Forms.h"

namespace engine {

namespace {

int Add(Mesh& p_mesh, const Vector3& p_vertex) {
    p_mesh.vertices.push_back(p_vertex);
    return static_cast<int>(p_mesh.vertices.size()) - 1;
}

void AddTriangle(Mesh& p_mesh, int p_a, int p_b, int p_c) { p_mesh.triangles.insert(p_mesh.triangles.end(), {p_a, p_b, p_c}); }

// Turns the triangles of a closed surface so that they are seen from outside, and computes the normals.
void Finish(Mesh& p_mesh) {
    // Sums up six times the signed volume of the tetrahedra between the origin and each triangle.
    // A negative sum means that the whole surface is inside out. A single triangle that disagrees
    // with the others would not be noticed.
    float volume = 0;
    const auto vertex = [&](std::size_t p_corner) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[p_corner])]; };
    for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) volume += Dot(vertex(i), Cross(vertex(i + 1), vertex(i + 2)));
    for (std::size_t i = 0; volume < 0 && i < p_mesh.triangles.size(); i += 3) std::swap(p_mesh.triangles[i + 1], p_mesh.triangles[i + 2]);
    p_mesh.RecalculateNormals();
}

// Builds a tube from rings of vertices, each of which is joined to the one before.
class TubeBuilder {
public:
    // Keeps only a reference to the rings, so they must outlive the builder.
    TubeBuilder(const std::vector<Forms::Ring>& p_rings, int p_sides) : rings(p_rings), sides(p_sides) {}

    // Works once for each builder, as the mesh is moved out at the end. It needs at least two
    // rings with different centers, because a single one has no direction.
    Mesh Build(bool p_hasRoundEnds) {
        const std::size_t last = rings.size() - 1;
        // The first sideways direction must not be parallel to the tube, or nothing would be left
        // of it after the projection in AddRing.
        right = std::abs(TangentAt(0).normalized().x) > 0.9f ? Vector3::FORWARD : Vector3::RIGHT;
        if (p_hasRoundEnds) AddRoundEnd(0, -1);
        else AddFlatEnd(0);
        // After a flat end the first ring stays unjoined, since the last vertices are then those
        // of the cap and its center. After a round end it continues the half ball.
        for (std::size_t i = 0; i <= last; ++i) AddRing(rings[i], TangentAt(i), i > 0 || p_hasRoundEnds);
        if (p_hasRoundEnds) AddRoundEnd(last, 1);
        else AddFlatEnd(last);
        Finish(mesh);
        return std::move(mesh);
    }

private:
    // The direction from the ring before to the ring after, so that a bend is shared evenly by
    // both sides. At the ends, the ring itself replaces the missing neighbor.
    Vector3 TangentAt(std::size_t p_ring) const {
        return rings[std::min(p_ring + 1, rings.size() - 1)].center - rings[p_ring > 0 ? p_ring - 1 : 0].center;
    }

    void AddRing(const Forms::Ring& p_ring, const Vector3& p_direction, bool p_isJoined) {
        const Vector3 offset = p_direction.normalized();
        // Carries the sideways direction over from the ring before and only tilts it into the new
        // plane. This keeps the tube from twisting between rings, but makes the result depend on
        // the order in which they are added.
        right = ProjectOnPlane(right, offset).normalized();
        const Vector3 front = Cross(right, offset);
        const int first = static_cast<int>(mesh.vertices.size());
        for (int side = 0; side < sides; ++side) {
            const float angle = 360 / DEGREES * static_cast<float>(side) / static_cast<float>(sides);
            Add(mesh, p_ring.center + right * (std::cos(angle) * p_ring.width / 2) + front * (std::sin(angle) * p_ring.depth / 2));
        }
        // Joins the ring to the previous one, whose vertices must be the last ones before it. With
        // 6 sides and first = 12, the last side wraps around: its triangles are 11, 17, 12 and 11,
        // 12, 6.
        for (int side = 0; p_isJoined && side < sides; ++side) {
            const int next = (side + 1) % sides;
            AddTriangle(mesh, first - sides + side, first + side, first + next);
            AddTriangle(mesh, first - sides + side, first + next, first - sides + next);
        }
    }

    // Adds half a ball in a few rings, which start or end at its tip.
    void AddRoundEnd(std::size_t p_ring, int p_direction) {
        const int steps = sides < 6 ? 1 : sides < 10 ? 2 : 3;
        const Forms::Ring& ring = rings[p_ring];
        const Vector3 offset = TangentAt(p_ring),
                      out = offset.normalized() * (static_cast<float>(p_direction) * std::min(ring.width, ring.depth) / 2);
        const auto add = [&](int p_step, bool p_isJoined) {
            // With 3 steps, the angles are 30, 60 and 90 degrees. The lower limit keeps a tiny
            // ring at the tip, where the cosine would let all its vertices fall together.
            const float angle = 90 / DEGREES * static_cast<float>(p_step) / static_cast<float>(steps), size = std::max(std::cos(angle), 0.02f);
            AddRing({ring.center + out * std::sin(angle), ring.width * size, ring.depth * size}, offset, p_isJoined);
        };
        // The start runs from the tip towards the tube, so its first ring has nothing to join; the
        // end runs from the tube to the tip. Step 0 is left out, as it would be the tube's own
        // ring.
        if (p_direction < 0)
            for (int step = steps; step > 0; --step) add(step, step < steps);
        else
            for (int step = 1; step <= steps; ++step) add(step, true);
    }

    void AddFlatEnd(std::size_t p_ring) {
        const bool isFirst = p_ring == 0;
        // The cap gets its own copy of the ring. Shared vertices would blend its normals with
        // those of the wall and blur the edge.
        AddRing(rings[p_ring], TangentAt(p_ring), false);
        const int first = static_cast<int>(mesh.vertices.size()) - sides, center = Add(mesh, rings[p_ring].center);
        for (int side = 0; side < sides; ++side) {
            const int next = first + (side + 1) % sides;
            // The two caps face opposite ways, so their corners run in opposite orders to match
            // the walls.
            AddTriangle(mesh, center, isFirst ? first + side : next, isFirst ? next : first + side);
        }
    }

    const std::vector<Forms::Ring>& rings;
    const int sides;
    Mesh mesh;
    Vector3 right;
};

// Twice the signed area of a triangle, positive if it runs counter-clockwise: {0, 0}, {1, 0}, {0,
// 1} gives 1.
float Area(const Vector2& p_a, const Vector2& p_b, const Vector2& p_c) {
    return (p_b.x - p_a.x) * (p_c.y - p_a.y) - (p_b.y - p_a.y) * (p_c.x - p_a.x);
}

// Ear clipping: cuts off one corner after the other of a counter-clockwise outline, each time one that contains no other point.
std::vector<std::array<int, 3>> Triangulate(const std::vector<Vector2>& p_outline) {
    std::vector<int> left;
    for (std::size_t i = 0; i < p_outline.size(); ++i) left.push_back(static_cast<int>(i));
    const auto point = [&](int p_index) { return p_outline[static_cast<std::size_t>(p_index)]; };
    const auto isCorner = [&](int p_a, int p_b, int p_c) {
        // Zero or less is a straight or an inward corner, which cannot be cut off.
        if (Area(point(p_a), point(p_b), point(p_c)) <= 0) return false;
        // Looks only at the points still left. One that lies exactly on an edge of the triangle
        // blocks the cut too.
        return std::ranges::none_of(left, [&](int p_other) {
            return p_other != p_a && p_other != p_b && p_other != p_c && Area(point(p_a), point(p_b), point(p_other)) >= 0 &&
                   Area(point(p_b), point(p_c), point(p_other)) >= 0 && Area(point(p_c), point(p_a), point(p_other)) >= 0;
        });
    };
    std::vector<std::array<int, 3>> triangles;
    while (left.size() > 2) {
        const std::size_t count = left.size();
        for (std::size_t i = 0; i < left.size(); ++i) {
            const int a = left[(i + left.size() - 1) % left.size()], b = left[i], c = left[(i + 1) % left.size()];
            if (!isCorner(a, b, c)) continue;
            triangles.push_back({a, b, c});
            left.erase(left.begin() + static_cast<std::ptrdiff_t>(i));
            break;
        }
        // A whole round without a cut would repeat forever.
        if (left.size() == count) throw DataError("this outline crosses itself");
    }
    return triangles;
}

}  // namespace

Mesh Forms::Tube(const std::vector<Ring>& p_rings, int p_sides, bool p_hasRoundEnds) { return TubeBuilder(p_rings, p_sides).Build(p_hasRoundEnds); }

Mesh Forms::Slab(std::vector<Vector2> p_outline, float p_thickness, float p_edge) {
    float area = 0;
    // Triangles that lie outside a concave outline count negatively, so the sum has the right sign
    // for such shapes too. Triangulate and the inward direction below both rely on a
    // counter-clockwise outline.
    for (std::size_t i = 1; i + 1 < p_outline.size(); ++i) area += Area(p_outline[0], p_outline[i], p_outline[i + 1]);
    if (area < 0) std::reverse(p_outline.begin(), p_outline.end());

    const std::size_t count = p_outline.size();
    std::vector<Vector2> inner;        // the outline without its bevel
    std::vector<std::size_t> corners;  // of the side faces: sharp ones twice, so that the faces beside them share no normals and look flat
    for (std::size_t i = 0; i < count; ++i) {
        const Vector2 before = (p_outline[i] - p_outline[(i + count - 1) % count]).normalized();
        const Vector2 after = (p_outline[(i + 1) % count] - p_outline[i]).normalized();
        // The sum of the left-hand normals of both edges, and left is inside here.
        const Vector2 inwards = Vector2{-before.y - after.y, before.x + after.x}.normalized();
        // The cosine of half the turn. At a right angle it is 0.707, so an edge of 0.1 moves the
        // point by 0.141 along the diagonal, which is 0.1 from each side. The limit of 0.5 keeps
        // sharp tips from moving more than twice the edge.
        const float corner = std::max(inwards.x * -after.y + inwards.y * after.x, 0.5f);
        inner.push_back(p_outline[i] + inwards * (p_edge / corner));
        // Below 0.9, the outline turns by more than about 52 degrees.
        corners.insert(corners.end(), corner < 0.9f ? 2 : 1, i);
    }
    // Cuts the shrunken outline, so an edge that is too wide for a narrow part can make it fail.
    const auto triangles = Triangulate(inner);
    Mesh slab;
    for (const float side : {-1.f, 1.f}) {
        const int first = static_cast<int>(slab.vertices.size());
        for (const Vector2& point : inner) Add(slab, {point.x, point.y, side * p_thickness / 2});
        for (const auto& [a, b, c] : triangles) AddTriangle(slab, first + a, first + (side < 0 ? c : b), first + (side < 0 ? b : c));
    }
    // The side faces run from the front to the back, over the bevels if there are any.
    std::vector<std::pair<const std::vector<Vector2>*, float>> rows{{&inner, -p_thickness / 2}};
    // A thickness of 0.4 and an edge of 0.1 give rows at -0.2, -0.1, 0.1 and 0.2. Without an edge,
    // inner equals the outline and two rows are enough.
    if (p_edge > 0) rows.insert(rows.end(), {{&p_outline, p_edge - p_thickness / 2}, {&p_outline, p_thickness / 2 - p_edge}});
    rows.push_back({&inner, p_thickness / 2});
    const int first = static_cast<int>(slab.vertices.size()), points = static_cast<int>(corners.size());
    for (const auto& [outline, depth] : rows)
        for (const std::size_t corner : corners) Add(slab, {(*outline)[corner].x, (*outline)[corner].y, depth});
    for (int row = 0; row + 1 < static_cast<int>(rows.size()); ++row)
        for (int i = 0; i < points; ++i) {
            const int next = (i + 1) % points, a = first + row * points + i, b = first + row * points + next;
            // Both copies of a sharp corner are in the same place, so there is no face between
            // them.
            if (corners[static_cast<std::size_t>(i)] == corners[static_cast<std::size_t>(next)]) continue;
            AddTriangle(slab, a, b, b + points);
            AddTriangle(slab, a, b + points, a + points);
        }
    Finish(slab);
    return slab;
}

}  // namespace engine
