// Simplified meshes for viewing from afar.
#include "engine/render/MeshSimplification.h"

#include <gtest/gtest.h>

#include "engine/models/Lettering.h"
#include "engine/object/Background.h"
#include "engine/render/Shapes.h"

namespace engine::mesh_simplification_test {

// Adds up the signed volumes of the tetrahedra between the origin and each triangle. For a closed
// mesh, the parts outside it cancel out, wherever the origin is. The triangles have to wind the
// same way.
float VolumeOf(const Mesh& p_mesh) {
    float volume = 0;
    for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) {
        const auto corner = [&](std::size_t p_index) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[i + p_index])]; };
        volume += Dot(corner(0), Cross(corner(1), corner(2))) / 6;
    }
    return volume;
}

TEST(MeshSimplificationTest, KeepsTheFormWithFewerTriangles) {
    const struct {
        const char* name;
        Mesh mesh;
        float distance;
        std::size_t most;  // triangles
    } cases[] = {
        {"ball", Shapes::Ball(Vector3::ONE, 8), 0.02f, 256},
        {"torus", Shapes::Torus(1, 0.4f), 0.05f, 250},
        {"thin ring", Shapes::Torus(1, 0.05f), 0.03f, 250},
        {"flat field", Shapes::Plane({8, 8}, 10), 0.001f, 8},
    };
    for (const auto& test : cases) {
        const Mesh coarse = Coarsen(test.mesh, test.distance);
        EXPECT_LE(coarse.triangles.size() / 3, test.most) << test.name;
        // A form may shrink a little at each end, so its size may change by more than the distance
        // itself.
        EXPECT_LT(Distance(coarse.bounds().size(), test.mesh.bounds().size()), test.distance * 3) << test.name;
        // The flat field has no volume, and a fifth of that would allow no rounding errors, hence
        // the small constant.
        EXPECT_NEAR(VolumeOf(coarse), VolumeOf(test.mesh), VolumeOf(test.mesh) * 0.2f + 1e-4f) << test.name;
        EXPECT_EQ(coarse.normals.size(), coarse.vertices.size()) << test.name;
    }
}

// Half the length of the cross product of two sides is the area of a triangle. It has no sign, so
// unlike the volume it also suits open surfaces.
float AreaOf(const Mesh& p_mesh) {
    float area = 0;
    for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) {
        const auto corner = [&](std::size_t p_index) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[i + p_index])]; };
        area += Cross(corner(1) - corner(0), corner(2) - corner(0)).length() / 2;
    }
    return area;
}

TEST(MeshSimplificationTest, LettersStayReadable) {
    for (const auto& [size, distance] : {std::pair(0.4f, 0.06f), std::pair(0.2f, 0.05f)}) {
        const Mesh text = Lettering::Line("STADIUMS", {10, size}, 0);
        // Strokes that vanish or run together change the area, which a count of triangles would
        // not show.
        EXPECT_NEAR(AreaOf(Coarsen(text, distance)), AreaOf(text), AreaOf(text) * 0.1f) << size;
    }
}

// Benches would float, and webs be gone.
TEST(MeshSimplificationTest, ThinPartsStayWhileTheyAreVisible) {
    constexpr float DISTANCE = 0.03f;
    Mesh bench = Shapes::Box({1.6f, 0.1f, 0.5f}, 0.02f);
    // The leg is just as thick as the distance allowed. It reaches from y = 0 down to -0.5, while
    // the seat ends at -0.05, so the lower bound tells whether the leg is still there.
    Shapes::Join(bench, Shapes::Box({DISTANCE, 0.5f, DISTANCE}, 0.005f), Matrix::Of({0.7f, -0.25f, 0}, {}));
    const Mesh coarse = Coarsen(bench, DISTANCE);
    // Makes sure that the mesh was simplified at all, as an unchanged one would pass the next
    // check.
    EXPECT_LT(coarse.triangles.size(), bench.triangles.size());
    EXPECT_NEAR(coarse.bounds().min.y, -0.5f, DISTANCE);
}

TEST(MeshSimplificationTest, ATriangleWithoutAreaTearsNoHole) {
    Mesh ball = Shapes::Ball(Vector3::ONE, 8);
    const std::size_t whole = Coarsen(ball, 0.02f).triangles.size();
    // Two of its corners are the same vertex, so it is only an edge. The result must have as many
    // triangles as without it.
    ball.triangles.insert(ball.triangles.end(), {ball.triangles[0], ball.triangles[0], ball.triangles[1]});
    EXPECT_EQ(Coarsen(ball, 0.02f).triangles.size(), whole);
}

TEST(MeshSimplificationTest, ColorsStayWhereTheyAre) {
    Mesh field = Shapes::Plane({4, 4}, 4), other = field;
    Shapes::Paint(field, {1, 0, 0, 1}, {1, 0, 0, 1});
    Shapes::Paint(other, {0, 0, 1, 1}, {0, 0, 1, 1});
    // The red field covers x from -2 to 2 and the blue one from 2 to 6, so the colors meet at x =
    // 2.
    Shapes::Join(field, other, Matrix::Of({4, 0, 0}, {}));
    const Mesh coarse = Coarsen(field, 0.01f);
    EXPECT_LT(coarse.triangles.size(), field.triangles.size() / 2);
    for (std::size_t i = 0; i < coarse.vertices.size(); ++i) {
        // Any vertex that is not fully red is held to the blue side, so a mixed color may not
        // spread into the red field.
        if (coarse.colors[i].r == 1) EXPECT_LE(coarse.vertices[i].x, 2.001f);
        else EXPECT_GE(coarse.vertices[i].x, 1.999f);
    }
}

// Surfaces that have lost their rims would be lit as if they were steep.
TEST(MeshSimplificationTest, FlatSurfacesStayBright) {
    const struct {
        Mesh mesh;
        // The largest angle allowed between a triangle and the normals at its corners.
        float distance, mostBent;  // degrees
    } cases[] = {{Shapes::Box(Vector3::ONE, 0.05f), 0.1f, 31}, {Shapes::Cylinder(6, 0.1f, 0.01f, 32), 0.3f, 61}};
    for (const auto& test : cases) {
        const Mesh coarse = Coarsen(test.mesh, test.distance);
        EXPECT_LT(coarse.triangles.size(), test.mesh.triangles.size());
        for (std::size_t i = 0; i < coarse.triangles.size(); i += 3) {
            const auto corner = [&](std::size_t p_index) { return static_cast<std::size_t>(coarse.triangles[i + p_index]); };
            const Vector3& start = coarse.vertices[corner(0)];
            // The cross product of two sides is the direction the triangle really faces, whatever
            // the stored normals say.
            const Vector3 side = Cross(coarse.vertices[corner(1)] - start, coarse.vertices[corner(2)] - start);
            for (const std::size_t index : {0, 1, 2}) EXPECT_LT(Angle(side, coarse.normals[corner(index)]), test.mostBent);
        }
    }
}

// A straight sleeve over two bones must keep the vertices between which it bends.
TEST(MeshSimplificationTest, JointsStay) {
    Mesh sleeve = Shapes::Plane({8, 1}, 16);
    sleeve.bindPoses.resize(2);
    // Moves all vertices alike, so it gives no reason to keep any of them, but it must still have
    // one move for each vertex that is left.
    sleeve.blendShapes.push_back({"Wide", std::vector<Vector3>(sleeve.vertices.size(), Vector3::UP)});
    for (const Vector3& vertex : sleeve.vertices) {
        // The weight of the second bone is 0 up to x = -0.5, 0.5 at x = 0 and 1 from x = 0.5. It
        // changes evenly in between, so the vertices at 0 can go, but those at -0.5 and 0.5 cannot
        // without moving the bend.
        const float part = std::clamp(vertex.x + 0.5f, 0.f, 1.f);
        sleeve.skins.push_back({{0, 1, 0, 0}, {1 - part, part, 0, 0}});
    }
    const Mesh coarse = Coarsen(sleeve, 0.1f);
    EXPECT_LT(coarse.triangles.size(), sleeve.triangles.size() / 4);
    // The loops over vertices elsewhere rely on such lists having one entry for each vertex.
    ASSERT_EQ(coarse.skins.size(), coarse.vertices.size());
    EXPECT_EQ(coarse.blendShapes.at(0).moves.size(), coarse.vertices.size());
    for (const float end : {-0.5f, 0.5f})
        EXPECT_TRUE(std::ranges::any_of(coarse.vertices, [end](const Vector3& p_vertex) { return std::abs(p_vertex.x - end) < 0.01f; })) << end;
}

// Levels of detail are drawn one by one, so each has to save triangles. Here only the ball can be simplified.
TEST(MeshSimplificationTest, LevelsThatSaveLittleAreNotDrawn) {
    Mesh toys = Shapes::Ball(Vector3::ONE, 6);
    for (int i = 0; i < 25; ++i)
        Shapes::Join(toys, Shapes::Box(Vector3::ONE * 0.3f), Matrix::Of({static_cast<float>(i % 5) * 0.5f, 1, static_cast<float>(i / 5) * 0.5f}, {}));
    std::vector<const Mesh*> levels;
    for (int round = 0; round < 3; ++round) {  // the first two order the levels
        // Starts again with the full mesh in each round, so only the levels of the last round are
        // checked.
        levels = {&toys};
        // Goes through growing distances as if moving away. Many of them give the same level, and
        // comparing addresses with the last one keeps each level once.
        for (float distance = 0.01f; distance < 1; distance *= 1.2f)
            if (const Mesh& level = toys.Within(distance); &level != levels.back()) levels.push_back(&level);
        Background::WaitForJobs();
        Background::Update();
    }
    // Without a second level, the loop below would check nothing.
    EXPECT_GT(levels.size(), 1u);
    for (std::size_t i = 1; i < levels.size(); ++i)
        EXPECT_LE(static_cast<float>(levels[i]->triangles.size()), 0.8f * static_cast<float>(levels[i - 1]->triangles.size()));
}

// Each of these is simplified to nothing.
TEST(MeshSimplificationTest, ManySmallPartsDoNotVanishTogether) {
    Mesh tiles;
    for (int i = 0; i < 10; ++i)
        Shapes::Join(tiles, Shapes::Box({0.05f, 0.01f, 0.05f}, 0.002f), Matrix::Of({static_cast<float>(i) * 0.3f, 0, 0}, {}));
    for (int round = 0; round < 2; ++round) {  // the first orders the level
        // The distance of 1 is far larger than a tile of 0.05, but the row of tiles is 2.7 long
        // and would be missed. The second round checks the level itself, once the job has made it.
        EXPECT_FALSE(tiles.Within(1).triangles.empty());
        Background::WaitForJobs();
        Background::Update();
    }
}

}  // namespace engine::mesh_simplification_test
