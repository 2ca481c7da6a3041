/*
 * Checks that tangents point along the texture's horizontal direction on a flat square, and that w
 * tells whether the texture is mirrored.
 */
#include "engine/render/TangentSolver.h"

#include <gtest/gtest.h>

#include "engine/render/Mesh.h"

namespace engine::tangent_solver_test {

// A square on the ground, with different textures.
TEST(TangentSolverTest, TangentsFollowTheTextureAcrossTheSurface) {
    const struct {
        const char* name;
        std::vector<Vector2> uvs;
        Vector3 tangent;
        float w;
    } cases[] = {
        {"along x", {{0, 0}, {0, 1}, {1, 1}, {1, 0}}, Vector3::RIGHT, -1},
        {"mirrored", {{1, 0}, {1, 1}, {0, 1}, {0, 0}}, -Vector3::RIGHT, 1},
        {"turned", {{0, 1}, {1, 1}, {1, 0}, {0, 0}}, Vector3::FORWARD, -1},
        {"a single point", {{1, 1}, {1, 1}, {1, 1}, {1, 1}}, Vector3::RIGHT, 1},
    };
    // Where all corners share one place in the texture there is no direction to follow, and a
    // fixed tangent is expected.
    for (const auto& [name, uvs, tangent, w] : cases) {
        Mesh square({{0, 0, 0}, {0, 0, 2}, {2, 0, 2}, {2, 0, 0}}, {0, 1, 2, 0, 2, 3});
        square.RecalculateNormals();
        square.uvs = uvs;
        TangentSolver::Solve(square);
        ASSERT_EQ(square.tangents.size(), 4u);
        for (const Mesh::Tangent& found : square.tangents) {
            EXPECT_LT(Distance(found.direction, tangent), 1e-5f) << name;
            // Directions may be off by rounding, but w is a sign and has to be exact.
            EXPECT_EQ(found.w, w) << name;
        }
    }
}

}  // namespace engine::tangent_solver_test
