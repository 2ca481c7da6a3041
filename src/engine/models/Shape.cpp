/*
 * Generates the mesh of one simple shape. Form picks the generator by the field that is set, and
 * Place then tapers, places, copies and deforms the result, in this order. The number of sides
 * follows from the width, which a blend shape can fix so that its vertices match those of the
 * plain mesh. Colliders take the same path with a simplified copy of the shape.
 */
#include "engine/models/Shape.h"

#include "engine/models/Forms.h"
#include "engine/models/Lettering.h"
#include "engine/render/Shapes.h"

namespace engine {

REGISTER(Shape)

static void Taper(Mesh& p_mesh, const Numbers& p_top) {
    const Bounds box = p_mesh.bounds();
    const std::vector<Vector3> before = p_mesh.vertices;
    // The factor grows linearly with the height, around the axis x = z = 0: with a top of 0.5, a
    // vertex at half height is scaled by 0.75. The form needs some height, by which this divides.
    for (Vector3& vertex : p_mesh.vertices)
        vertex = Scale(vertex, Lerp(Vector3::ONE, Vector3{p_top.At(0), 1, p_top.At(1)}, (vertex.y - box.min.y) / box.size().y));
    RenewNormals(p_mesh, before);
}

Mesh Shape::BuildCollider() const {
    constexpr int MAX_SIDES = 24;
    Shape plain = *this;
    // Other shapes keep their rounding; for a tube, 0 would change the ends.
    if (box || cylinder) plain.round = 0;
    plain.sides = std::min(Sides(), MAX_SIDES);
    return plain.Build();
}

Mesh Shape::Place(Mesh p_form) const {
    if (taper) Taper(p_form, *taper);
    Mesh built;
    Matrix place = Matrix::Of(at, turn, scale.vector());
    // Multiplied from the left, so step and spin act in the space of the model: with a spin,
    // copies circle around its origin instead of turning in place.
    const Matrix next = Matrix::Of(step, Quaternion::FromEuler(spin));
    for (int i = 0; i < copies; ++i, place = next * place) Shapes::Join(built, p_form, place);
    if (pulls.empty()) return built;
    const std::vector<Vector3> before = built.vertices;
    // Pulls act on all copies together, and each one starts from where the one before left the
    // vertex.
    for (Vector3& vertex : built.vertices)
        for (const Pull& pull : pulls) vertex += pull.MoveOf(vertex);
    RenewNormals(built, before);
    return built;
}

// A box, slab, text or icon counts as 0 wide.
float Shape::Width() const {
    if (dome) return dome->At(0) + 0.2f;  // domes get more sides, since eyes and buttons draw attention
    if (ring) return ring->At(0) + 0.1f;
    for (const auto* numbers : {&ball, &capsule, &cylinder, &cone})
        if (*numbers) return (*numbers)->At(0);
    float widest = 0;
    for (const Vector2& point : lathe) widest = std::max(widest, point.x * 2);
    for (std::size_t i = 0; i < tube.size(); ++i) widest = std::max(widest, thick.At(i));
    return widest;
}

// Larger shapes have more sides, so that outlines look equally round.
int Shape::Sides() const {
    if (sides) return std::max(*sides, 4);
    // A ball 0.3 wide gets 6 + 0.3 * 20 = 12 sides. An explicit number of sides ignores `fine` and
    // has no upper limit.
    return std::clamp(static_cast<int>(std::lround((6 + countedWidth.value_or(Width()) * 20) * fine)), 5, 48);
}

Mesh Shape::Form() const {
    if (box) {
        const Vector3 size = box->vector();
        // By default the edges take 15% of the smallest dimension, which counts as 0.2 at most:
        // 0.015 for a box of 0.1, and never more than 0.03.
        return Shapes::Box(size, round.value_or(std::min({size.x, size.y, size.z, 0.2f}) * 0.15f), std::max(static_cast<int>(fine), 1));
    }
    if (ball) return Shapes::Ball(ball->vector(), std::clamp(Sides() / 3, 2, 12));
    if (dome) return BuildDome();
    // Rounded down to a multiple of 4: 15 sides become 12.
    if (capsule) return Shapes::Capsule(capsule->At(0) / 2, capsule->At(1), Sides() / 4 * 4);
    if (cylinder) return Shapes::Cylinder(cylinder->At(0) / 2, cylinder->At(1), round.value_or(0.01f), Sides());
    // The optional third number is the diameter of the top; without it the cone is pointed.
    if (cone) return Shapes::Cone(cone->At(0) / 2, cone->At(1), cone->list.size() > 2 ? cone->At(2) / 2 : 0, Sides());
    if (ring) return Shapes::Torus(ring->At(0) / 2, ring->At(1), Sides());
    if (!lathe.empty()) return Shapes::Lathe(soft ? Forms::Smooth(lathe, 3) : lathe, Sides());
    if (!slab.empty()) return Forms::Slab(soft ? Forms::Smooth(slab, 3, true) : slab, thick.At(0), round.value_or(thick.At(0) * 0.2f));
    if (!tube.empty()) return BuildTube();
    if (!text.empty()) return Lettering::Line(text, {size.At(0), size.At(1)}, thick.At(0));
    if (!icon.empty()) return Lettering::Icon(icon, size.At(0), thick.At(0));
    // A model has no form of its own: its finished mesh goes straight to Place.
    throw DataError("a shape is a box, ball, dome, capsule, cylinder, cone, ring, lathe, tube, slab, text, icon or model");
}

// The front half of a ball: an eye, a button, a lamp.
Mesh Shape::BuildDome() const {
    std::vector<Vector2> outline;
    // The outline has a diameter and a height of 1; at 50 degrees the radius is 0.32 and the
    // height 0.77. Turning it forward before scaling makes the size count as width, height and
    // depth of the finished dome.
    for (const float angle : {0.f, 50.f, 90.f}) outline.push_back({std::cos(angle / DEGREES) / 2, std::sin(angle / DEGREES)});
    const Vector3 size = dome->vector();
    Mesh front;
    Shapes::Join(front, Shapes::Lathe(outline, Sides()),
                 Matrix::Of({}, {}, {size.x, size.y, size.z}) * Matrix::Of({}, Quaternion::About(Vector3::RIGHT, 90)));
    return front;
}

Mesh Shape::BuildTube() const {
    if (tube.size() < 2) throw DataError("a tube has at least two points");
    std::vector<Vector3> sizes;
    for (std::size_t i = 0; i < tube.size(); ++i) sizes.push_back({thick.At(i), deep.list.empty() ? thick.At(i) : deep.At(i), 0});
    const int steps = std::max(static_cast<int>(std::lround((tube.size() == 3 ? 2 : 1) * fine)), 1);  // many points draw a bend by themselves
    // Both are smoothed with the same steps, so that each center finds its size at the same index.
    const auto centers = Forms::Smooth(tube, steps), widths = Forms::Smooth(sizes, steps);
    std::vector<Forms::Ring> rings;
    // The minimum keeps a tube that tapers to 0 from collapsing into a point.
    for (std::size_t i = 0; i < centers.size(); ++i) rings.push_back({centers[i], std::max(widths[i].x, 0.001f), std::max(widths[i].y, 0.001f)});
    return Forms::Tube(rings, Sides(), round.value_or(1) > 0);
}

}  // namespace engine
