// Navigation meshes and the agents on them.
#include <gtest/gtest.h>

#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationMesh.h"
#include "support/Bodies.h"

namespace engine::navigation_test {

// A floor of 100 m with a wall across its middle, from x = -10 to 10.
struct NavigationTest : testing::Test {
    // Members are initialized before the constructor's body runs, so the wall already stands when
    // the mesh is scanned.
    BoxCollider& wall = MakeBox("Wall", {0, 1, 0}, {20, 2, 1});
    NavigationMesh& mesh = MakeAt("Navigation", {0, 0, 0}).Add<NavigationMesh>();

    NavigationTest() {
        MakeFloor();
        mesh.size = {60, 20, 60};
        // Has to come last: the scan needs the floor, the wall and the size. The mesh then covers
        // x and z from -30 to 30, less than the floor does.
        mesh.Rescan();
    }

    NavigationAgent& MakeAgent(const Vector3& p_position) {
        auto& agent = MakeAt("Agent", p_position).Add<NavigationAgent>();
        agent.maxSpeed = 5;
        return agent;
    }
};

// Measures on the ground plane and ignores heights. A path with fewer than two points has the
// length 0.
float LengthOf(const std::vector<Vector3>& p_path) {
    float length = 0;
    for (std::size_t i = 1; i < p_path.size(); ++i) length += Distance(p_path[i - 1].flat(), p_path[i].flat());
    return length;
}

TEST_F(NavigationTest, PathsLeadRoundWalls) {
    const auto round = mesh.FindPath({8, 0, -5}, {8, 0, 5});
    // Straight through the wall it would be 10 m. Round its end at x = 10 it is at least 4.92 + 1
    // + 4.92 = 10.85, and more with the distance that agents keep from the wall.
    EXPECT_NEAR(LengthOf(round), 12, 0.7);
    EXPECT_LT(Distance(round.back(), {8, 0, 5}), 0.2f);
    EXPECT_NEAR(LengthOf(mesh.FindPath({8, 0, -5}, {-8, 0, -5})), 16, 0.1);
    // The destination is inside the wall, whose face is at z = -0.5, so the path ends about 0.4 m
    // before it. A start far off the mesh gives no path at all.
    EXPECT_LT(Distance(mesh.FindPath({0, 0, -5}, {0, 0, 0}).back().flat(), {0, 0, -0.9f}), 0.4f) << "as near as it can get";
    EXPECT_TRUE(mesh.FindPath({500, 0, 0}, {0, 0, 5}).empty());
}

TEST_F(NavigationTest, TheGroundMayChange) {
    EXPECT_TRUE(mesh.isReady());
    // The wall now reaches from x = 20 to 40. The way at x = 8 is free, while the one at x = 25
    // has to go round the end at 20, as the mesh stops at 30 on the other side.
    wall.object().SetPosition({30, 1, 0});
    Frame::Run(0.02f);
    EXPECT_FALSE(mesh.isReady()) << "a few tiles a frame";
    RunFrames(10, 0.02f);
    EXPECT_TRUE(mesh.isReady());
    EXPECT_NEAR(LengthOf(mesh.FindPath({8, 0, -5}, {8, 0, 5})), 10, 0.1);
    EXPECT_GT(LengthOf(mesh.FindPath({25, 0, -5}, {25, 0, 5})), 15);

    SceneObject& player = MakeAt("Player", {2, 0, 0});
    mesh.object().Add<NavigationMover>().target = &player;
    // This place is on the floor but beyond the mesh, which ends at 30.
    EXPECT_TRUE(mesh.FindPath({40, 0, 40}, {45, 0, 45}).empty());
    // Around the player's new place, the 60 m of the mesh reach from about 0 to 60. That takes in
    // the first path and leaves out the second, which was inside before.
    player.SetPosition({30, 0, 30});
    RunFrames(30, 0.02f);
    EXPECT_FALSE(mesh.FindPath({40, 0, 40}, {45, 0, 45}).empty());
    EXPECT_TRUE(mesh.FindPath({-25, 0, -25}, {-20, 0, -20}).empty()) << "what it has left behind is given up";
}

TEST_F(NavigationTest, AgentsWalkToTheirDestination) {
    auto& agent = MakeAgent({5, 0, -5});
    int reached = 0, searched = 0;
    agent.EventTargetReached.Add([&] { ++reached; });
    agent.EventBeforeSearch.Add([&] { ++searched; });
    agent.destination = Vector3{5, 0, 5};
    // Setting a destination only asks for a path; the search happens in the next frame.
    EXPECT_TRUE(agent.isPathPending());
    Frame::Run(0.02f);
    EXPECT_FALSE(agent.isPathPending());
    EXPECT_NEAR(agent.remainingDistance(), 15.5, 0.5);
    float nearestToWall = 10;
    for (int i = 0; i < 200; ++i) {
        Frame::Run(0.02f);
        // How far the agent is beyond the wall's end at x = 10, for instance 0.4 at x = 10.4.
        // Negative parts become 0, and while z is within 0.5 of the middle, only x remains.
        const Vector3 outside = Max((agent.object().position() - wall.object().position()).flat() - Vector3{10, 0, 0.5f}, {});
        if (std::abs(agent.object().position().z) < 0.5f) nearestToWall = std::min(nearestToWall, outside.length());
    }
    EXPECT_GT(nearestToWall, 0.3f);
    EXPECT_LT(Distance(agent.object().position(), {5, 0, 5}), 0.3f);
    EXPECT_TRUE(agent.hasReachedDestination() && agent.hasReachedEndOfPath());
    EXPECT_EQ(agent.velocity(), Vector3());
    // Arriving is reported once per trip, not in each frame in which the agent stands there.
    EXPECT_EQ(reached, 1);
    // In about 4 seconds the path is searched at least 8 times, so agents keep renewing it on
    // their way.
    EXPECT_GE(searched, 8);

    agent.destination = Vector3{5, 0, 0.2f};  // in the wall
    RunFrames(100, 0.02f);
    // The end of the path and the destination differ here: the agent has gone as far as it can,
    // which counts as an arrival for the event but not as reaching the destination.
    EXPECT_TRUE(agent.hasReachedEndOfPath());
    EXPECT_FALSE(agent.hasReachedDestination());
    EXPECT_EQ(reached, 2);
    // The frame without a destination ends the old trip, so that the next one is a trip of its
    // own.
    agent.destination.reset();
    Frame::Run(0.02f);
    agent.destination = agent.object().position();
    RunFrames(2, 0.02f);
    EXPECT_EQ(reached, 3) << "a trip to where it stands ends as well";
}

TEST_F(NavigationTest, AgentsStopAtTheirEndDistance) {
    auto& agent = MakeAgent({5, 0, 0.9f});
    agent.endDistance = 5;
    agent.destination = Vector3{-15, 0, 10};
    RunFrames(30, 0.02f);
    EXPECT_NEAR(agent.velocity().length(), 5, 0.01);
    // Of at most 5, which means that it looks within about 37 degrees of where it walks.
    EXPECT_GT(Dot(agent.object().forward(), agent.velocity()), 4);
    RunFrames(300, 0.02f);
    EXPECT_NEAR(Distance(agent.object().position(), {-15, 0, 10}), 5, 0.1);
    // Sets the agent going again, so that the new destination meets it in the middle of a walk.
    agent.endDistance = 0;
    RunFrames(20, 0.02f);
    agent.destination = agent.object().position();
    RunFrames(20, 0.02f);
    EXPECT_EQ(agent.velocity(), Vector3()) << "stops where it is";
}

TEST_F(NavigationTest, AgentsKeepToTheGround) {
    auto& ramp = MakeBox("Ramp", {30, 0, 0}, {6, 0.2f, 12});
    ramp.object().SetRotation(Quaternion::About(Vector3::RIGHT, -25));
    // The ramp was added after the fixture's scan, so the mesh does not know it yet. It rises
    // towards +z and comes out of the floor near z = 0.
    mesh.Rescan();
    auto& walker = MakeAgent({30, 0, -12});
    walker.destination = Vector3{30, 2, 5};
    auto& crate = MakeAgent({29, 1, -12});  // its body is subject to gravity
    crate.object().Add<CapsuleCollider>();
    // Keeps the capsule upright, or it would tip over on the slope.
    crate.object().Add<RigidBody>().frozenRotation = ALL_AXES;
    crate.destination = Vector3{29, 2, 5};
    RunFrames(300, 0.02f);
    const auto heightOn = [&](const NavigationAgent& p_agent) {
        return p_agent.object().position().y - ramp.HeightAt(p_agent.object().position()).value_or(0);
    };
    EXPECT_GT(walker.object().position().y, 2);
    EXPECT_NEAR(heightOn(walker), 0, 0.02);
    EXPECT_GT(crate.object().position().y, 2.5f);
    // On a slope of 25 degrees, a capsule with a height of 2 and a radius of 0.5 has its middle
    // 0.5 + 0.5 / cos 25 = 1.05 above the surface straight below it.
    EXPECT_NEAR(heightOn(crate), 1.05, 0.05);
}

// A pet moves by itself along the agent's desired velocity, and resets the agent's position in every step.
TEST_F(NavigationTest, OthersMayWalkForTheAgent) {
    auto& agent = MakeAgent({5, 0, -5});
    agent.destination = Vector3{5, 0, 5};
    Vector3 pet{5, 0, -5};
    for (int i = 0; i < 300; ++i) {
        Frame::Run(0.02f);
        // At 3 m/s the pet is slower than the agent would be. 300 frames give it 18 m for a way of
        // about 15.5.
        pet += ClampLength(agent.desiredVelocity(), 3) * 0.02f;
        agent.object().SetPosition(pet);
    }
    EXPECT_LT(Distance(pet, {5, 0, 5}), 0.3f);
    EXPECT_TRUE(agent.hasReachedDestination());
}

TEST_F(NavigationTest, AgentsDoNotStandInEachOther) {
    std::vector<NavigationAgent*> agents;
    for (int i = 0; i < 12; ++i) {
        agents.push_back(&MakeAgent({static_cast<float>(i), 0, 12}));
        // Twelve agents want the same spot, so they have to settle around it, at least 0.4 apart,
        // and come to rest instead of pushing each other for good.
        agents.back()->endDistance = 1.5f;
        agents.back()->destination = Vector3{5, 0, 20};
    }
    RunFrames(300, 0.02f);
    for (std::size_t i = 0; i < agents.size(); ++i)
        for (std::size_t j = 0; j < i; ++j) EXPECT_GT(Distance(agents[i]->object().position(), agents[j]->object().position()), 0.4f);
    for (const NavigationAgent* agent : agents) EXPECT_LT(agent->velocity().length(), 0.3f);
}

}  // namespace engine::navigation_test
