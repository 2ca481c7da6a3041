// Agents that find their way.
#include <gtest/gtest.h>

#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationMesh.h"
#include "support/Bodies.h"

namespace engine {

namespace {

struct NavigationTest : testing::Test {
    NavigationTest() {
        MakeFloor();
        MakeBox("Wall", {0, 1, 0}, {20, 2, 1});  // from x = -10 to 10
        mesh.size = {60, 20, 60};
        mesh.enabled = true;
        mesh.Rescan();
    }

    NavigationAgent& MakeAgent(const Vector3& p_position) { return MakeAt("Agent", p_position).Add<NavigationAgent>(); }
    NavigationMesh& mesh = *[] {
        SceneObject& object = MakeAt("Navigation", {0, 0, 0});
        return &object.Add<NavigationMesh>();
    }();
};

float LengthOf(const std::vector<Vector3>& p_path) {
    float length = 0;
    for (std::size_t i = 1; i < p_path.size(); ++i) length += Distance(p_path[i - 1].flat(), p_path[i].flat());
    return length;
}

TEST_F(NavigationTest, PathsLeadRoundWalls) {
    const auto round = mesh.FindPath({8, 0, -5}, {8, 0, 5});
    EXPECT_NEAR(LengthOf(round), 12, 0.7);
    EXPECT_LT(Distance(round.back(), {8, 0, 5}), 0.2f);
    EXPECT_NEAR(LengthOf(mesh.FindPath({8, 0, -5}, {-8, 0, -5})), 16, 0.1);
    EXPECT_LT(Distance(mesh.FindPath({0, 0, -5}, {0, 0, 0}).back().flat(), {0, 0, -0.9f}), 0.4f) << "as near as it can get";
    EXPECT_TRUE(mesh.FindPath({500, 0, 0}, {0, 0, 5}).empty());
}

}  // namespace

}  // namespace engine
