// Mesh primitives.
#include "engine/render/Shapes.h"

#include <gtest/gtest.h>

#include <map>

namespace engine::shapes_test {

// The volume that a mesh encloses, and whether each edge is shared by exactly two triangles with the same orientation.
struct Solid {
    explicit Solid(const Mesh& p_mesh) {
        // Counts each edge in its direction, by the places of its ends in millimetres.
        std::map<std::array<int, 6>, int> edges;
        for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) {
            const auto corner = [&](std::size_t p_index) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[i + p_index % 3])]; };
            // The signed volume of the pyramid from the origin to this triangle. In a closed mesh
            // the parts outside cancel out, and the sum is positive if the triangles face
            // outwards.
            volume += Dot(corner(0), Cross(corner(1), corner(2))) / 6;
            for (std::size_t side = 0; side < 3; ++side) {
                const auto place = [](const Vector3& p_point, int p_axis) {
                    // Corners with several normals are several vertices at one place. Rounding
                    // makes them the same key, despite small errors in their coordinates.
                    return static_cast<int>(Round((p_axis == 0 ? p_point.x : p_axis == 1 ? p_point.y : p_point.z) * 1000));
                };
                const Vector3 from = corner(side), to = corner(side + 1);
                // A side adds one for its own direction and takes one from the opposite. The
                // neighbour runs along it the other way and brings both back to zero, whereas a
                // gap or a flipped triangle leaves a rest.
                ++edges[{place(from, 0), place(from, 1), place(from, 2), place(to, 0), place(to, 1), place(to, 2)}];
                --edges[{place(to, 0), place(to, 1), place(to, 2), place(from, 0), place(from, 1), place(from, 2)}];
            }
        }
        for (const auto& [edge, balance] : edges) isClosed &= balance == 0;
        triangles = p_mesh.triangles.size() / 3;
    }

    float volume = 0;
    bool isClosed = true;
    std::size_t triangles = 0;
};

TEST(ShapesTest, AreClosedAndSeenFromOutside) {
    // For the ideal volumes below. The capsule of radius 0.5 and height 2 is a cylinder of PI / 4
    // and a ball of PI / 6, together PI * 5 / 12. The torus has a tube of radius 0.2, so 2 * PI *
    // PI * 0.04.
    constexpr float PI = 3.14159f;
    const struct {
        const char* name;
        Mesh mesh;
        Vector3 size;
        float volume;  // of the ideal shape; the mesh has a little less
        std::size_t triangles;
    } cases[] = {
        {"box", Shapes::Box({1, 2, 3}), {1, 2, 3}, 6, 12},
        {"round box", Shapes::Box({1, 2, 3}, 0.1f), {1, 2, 3}, 5.9f, 44},
        {"rounder box", Shapes::Box({1, 2, 3}, 0.1f, 2), {1, 2, 3}, 5.93f, 92},
        {"flat box, too thin for its radius", Shapes::Box({1, 0.1f, 1}, 0.4f), {1, 0.1f, 1}, 0.095f, 28},
        {"ball", Shapes::Ball({1, 2, 1}), {1, 2, 1}, PI / 3, 128},
        {"capsule", Shapes::Capsule(0.5f, 2), {1, 2, 1}, PI * 5 / 12, 144},
        {"cylinder", Shapes::Cylinder(0.5f, 2), {1, 2, 1}, PI / 2, 64},
        {"cone", Shapes::Cone(0.5f, 3), {1, 3, 1}, PI / 4, 32},
        {"torus", Shapes::Torus(1, 0.4f), {2.4f, 0.4f, 2.4f}, PI * PI * 0.08f, 400},
    };
    for (const auto& test : cases) {
        const Solid solid(test.mesh);
        EXPECT_TRUE(solid.isClosed) << test.name;
        // Flat triangles cut into round shapes, so up to 13 percent may be missing, but nothing is
        // added beyond rounding.
        EXPECT_LE(solid.volume, test.volume * 1.001f) << test.name;
        EXPECT_GE(solid.volume, test.volume * 0.87f) << test.name;
        EXPECT_EQ(solid.triangles, test.triangles) << test.name;
        EXPECT_LT(Distance(test.mesh.bounds().size(), test.size), 0.03f) << test.name;
        EXPECT_EQ(test.mesh.normals.size(), test.mesh.vertices.size());
    }
}

TEST(ShapesTest, RoundOnesAreSmoothAndEdgesSharp) {
    // A capsule as high as it is wide is a ball. Around the origin, a smooth normal points the
    // same way as its vertex.
    for (const Mesh& round : {Shapes::Ball(Vector3::ONE), Shapes::Capsule(0.5f, 1)})
        for (std::size_t i = 0; i < round.vertices.size(); ++i) EXPECT_LT(Angle(round.normals[i], round.vertices[i]), 1);
    // Normals are level or upright. A slanted one would mean that side and lid share vertices at
    // the rim.
    for (const Vector3& normal : Shapes::Cylinder(0.5f, 2).normals) EXPECT_TRUE(std::abs(normal.y) < 0.01f || std::abs(normal.y) > 0.99f);
}

TEST(ShapesTest, PartsJoinMirroredToo) {
    Mesh pair;
    Mesh head = Shapes::Box(Vector3::ONE, 0.2f);
    Shapes::Paint(head, {1, 0, 0, 1});
    Shapes::Join(pair, Shapes::Box(Vector3::ONE), Matrix::Of({2, 0, 0}, {}));
    // Mirroring turns triangles inside out unless Join reverses them. The head has about 0.8 cubic
    // metres, doubled by the scale, so the sum is 1 + 1.6; reversed it would count as -1.6.
    Shapes::Join(pair, head, Matrix::Of({-2, 0, 0}, {}, {-1, 2, 1}));
    const Solid solid(pair);
    EXPECT_TRUE(solid.isClosed);
    EXPECT_NEAR(solid.volume, 2.6f, 0.1f);
    // The plain box has no paint, but gets default colors once it is joined with a painted part.
    EXPECT_EQ(pair.colors.front(), Color());
    EXPECT_EQ(pair.colors.back().g, 0);
    // The first 24 vertices are the plain box. The others surround (-2, 0, 0), and their normals
    // must point away from it.
    for (std::size_t i = 24; i < pair.vertices.size(); ++i) EXPECT_GT(Dot(pair.normals[i], pair.vertices[i] + Vector3{2, 0, 0}), 0);
}

}  // namespace engine::shapes_test
