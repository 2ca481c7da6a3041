/*
 * Moves a character by small steps among boxes and checks where it ends up, whether it is grounded
 * and what it has touched. The fixture sets up the runner and records the name behind each touch
 * event; the tests add floors, walls and slopes around it and then call Move, directly or through
 * Walk. No frames are run, so all motion, falling included, comes from the vectors that are passed
 * in.
 */
#include "engine/physics/CharacterController.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "support/Bodies.h"

namespace engine::character_controller_test {

struct CharacterControllerTest : testing::Test {
    CharacterController& runner = MakeAt("Runner", {0, 1.01f, 0}).Add<CharacterController>();
    std::vector<std::string> touched;

    CharacterControllerTest() {
        runner.EventTouch.Add([this](Collider& p_collider) { touched.push_back(p_collider.object().name); });
    }
    const Vector3& place() { return runner.object().position(); }
    void Walk(int p_steps, const Vector3& p_motion) {
        for (int i = 0; i < p_steps; ++i) runner.Move(p_motion);
    }
};

TEST_F(CharacterControllerTest, StandsFallsAndJumps) {
    // The two halves of the floor meet at x = 0, right below the runner, so that it stands on both
    // at once.
    MakeBox("Left", {-1, -0.5f, 0}, {2, 1, 10});
    MakeBox("Right", {1, -0.5f, 0}, {2, 1, 10});
    for (int i = 0; i < 3; ++i) {
        // The list only grows by itself; clearing it shows what a single move reports.
        touched.clear();
        runner.Move({0, -0.005f, 0});
        EXPECT_TRUE(runner.isGrounded());
        EXPECT_EQ(touched, (std::vector<std::string>{"Left", "Right"})) << "each of them, in every move";
    }
    EXPECT_NEAR(place().y, 1.01, 0.005);
    runner.Move({0, 0.5f, 0});
    EXPECT_FALSE(runner.isGrounded());
    // After a jump of 0.5, nine steps of 0.05 bring it down by 0.45, which leaves it 0.05 in the
    // air. The next three would go 0.15 and therefore end on the floor.
    Walk(9, {0, -0.05f, 0});
    EXPECT_FALSE(runner.isGrounded());
    Walk(3, {0, -0.05f, 0});
    EXPECT_TRUE(runner.isGrounded());
    EXPECT_NEAR(place().y, 1.01, 0.005);
}

TEST_F(CharacterControllerTest, MeetsWallsStepsAndSlopes) {
    MakeFloor();
    MakeBox("Step", {0, 0.1f, 3}, {10, 0.2f, 2});  // from z = 2 to 4
    MakeBox("Wall", {0, 2, 6}, {10, 4, 1});
    // Unhindered, it would get to x = 4 and z = 10. The wall's face is at z = 5.5, and the
    // runner's middle stays 0.5 before it, while x goes on.
    Walk(200, {0.02f, -0.01f, 0.05f});
    EXPECT_NEAR(place().z, 5, 0.03) << "in front of the wall";
    EXPECT_NEAR(place().x, 4, 0.2) << "along which it slides";
    EXPECT_NEAR(place().y, 1.01, 0.01) << "down from the step again";

    const struct {
        float degrees;
        bool isClimbed;
    } slopes[] = {{30, true}, {60, false}};
    for (const auto& [degrees, isClimbed] : slopes) {
        auto& slope = MakeBox("Slope", {-20, 0, -20}, {4, 0.1f, 20});
        slope.object().SetRotation(Quaternion::About(Vector3::RIGHT, -degrees));
        runner.object().SetPosition({-20, 1.01f, -22});
        // The 5 m lead from z = -22 to -17. There the slope of 30 degrees is 3 * tan 30 = 1.7
        // high, which lifts the runner well above 1.8; on the steep one it has to stay low.
        Walk(100, {0, -0.01f, 0.05f});
        EXPECT_EQ(place().y > 1.8f, isClimbed) << place().y;
        // The next slope takes the same place, so this one must be gone at once.
        slope.object().DestroyNow();
    }
}

TEST_F(CharacterControllerTest, ResolvesPenetration) {
    MakeFloor();
    MakeBox("Stair", {0, 0.1f, 5}, {4, 0.2f, 4});
    runner.object().SetPosition({0, 1.01f, 5});
    // The feet start inside the stair, whose top is at 0.2, so the runner is lifted from 1.01 to
    // 1.21.
    runner.Move({0, -0.005f, 0});
    EXPECT_NEAR(place().y, 1.21, 0.01) << "onto a stair";
    EXPECT_TRUE(runner.isGrounded());

    MakeBox("Wall", {10, 2, 0}, {1, 4, 10});
    runner.object().SetPosition({9.2f, 1.01f, 0});
    // The move only leads down. The way from 9.2 to 9 comes from being pushed out of the wall,
    // whose face is at 9.5.
    runner.Move({0, -0.005f, 0});
    EXPECT_NEAR(place().x, 9, 0.05);
    EXPECT_NEAR(place().y, 1.01, 0.02);
}

}  // namespace engine::character_controller_test
