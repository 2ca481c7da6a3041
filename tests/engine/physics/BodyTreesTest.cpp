// Bodies below other bodies, and colliders in templates and copies.
#include <gtest/gtest.h>

#include "engine/physics/Joint.h"
#include "engine/render/Renderer.h"
#include "support/Bodies.h"

namespace engine::body_trees_test {

TEST(BodyTreesTest, ABodyBelowAYoungerOneMovesOnlyByItsOwnVelocity) {
    for (const bool isInterpolated : {false, true})
        for (const float childSpeed : {1.f, 0.f}) {
            SceneObject& top = MakeBox("Parent", {0, 0, 0}, Vector3::ONE).object();
            // The child's body is added and synced before its parent gets one, so the bodies are
            // created in the opposite order to the tree.
            auto& child = MakeBox("Child", {0, 0, 3}, Vector3::ONE, top).object().Add<RigidBody>();
            Physics::Sync();
            auto& parent = top.Add<RigidBody>();
            parent.usesGravity = child.usesGravity = false;
            parent.isInterpolated = child.isInterpolated = isInterpolated;
            parent.velocity = {1, 0, 0};
            child.velocity = {childSpeed, 0, 0};
            RunFrames(30, 1 / 30.f);
            EXPECT_NEAR(top.position().x, 1, 0.03f);
            // After 1 second the child must be where its own velocity takes it. If the parent's
            // motion were passed on as well, it would be at 2 instead of 1, or at 1 instead of 0.
            EXPECT_NEAR(child.object().position().x, childSpeed, 0.03f);
            ClearScene();
        }
}

TEST(BodyTreesTest, ACarWhoseWheelsAreOlderThanItsChassisHoldsTogether) {
    MakeFloor();
    SceneObject& car = MakeBox("Car", {0, 0.6f, 0}, {1, 0.3f, 2}).object();
    std::vector<RigidBody*> wheels;
    for (const Vector3& place : {Vector3{-1.1f, 0.5f, -1}, {1.1f, 0.5f, -1}, {-1.1f, 0.5f, 1}, {1.1f, 0.5f, 1}}) {
        SceneObject& wheel = MakeAt("Wheel", place, car);
        wheel.Add<SphereCollider>();
        wheels.push_back(&wheel.Add<RigidBody>());
    }
    // Creates the wheels before the chassis exists, which is the order under test. The joints come
    // later, since they need the chassis as their partner.
    Physics::Sync();
    auto& chassis = car.Add<RigidBody>();
    for (RigidBody* wheel : wheels) wheel->object().Add<HingeJoint>().connectedBody = &chassis;
    for (int i = 0; i < 100; ++i) {
        chassis.AddForce({0, 0, 10});
        Frame::Run(0.02f);
    }
    EXPECT_NEAR(car.position().z, 3, 1);
    // Each wheel starts 1.1 to the side, 0.1 below and 1 along from the car's middle: the root of
    // 1.21 + 0.01 + 1 is 1.49. Another distance means that a joint has given way.
    for (const RigidBody* wheel : wheels) EXPECT_NEAR(Distance(wheel->object().position(), car.position()), 1.49f, 0.05f);
}

TEST(BodyTreesTest, AMeshColliderTakesTheRenderedMeshAndKeepsItsShapeInACopy) {
    const auto topAt = [](float p_x) { return Physics::CastRay({{p_x, 9, 0}, -Vector3::UP}, 20); };
    // The collider is given no mesh and has to take the one that the bench renders.
    auto& bench = Make<MeshCollider>(R"({ "use": "Models/Furniture/Bench", "MeshCollider": {} })");
    ASSERT_TRUE(topAt(0));
    auto& snapshot = MakeAt("Snapshot", {10, 0, 0}).Add<MeshCollider>();
    snapshot.SetMesh(*bench.object().Get<MeshRenderer>()->mesh);
    snapshot.object().Instantiate({20, 0, 0}, {});
    // The original goes before the copy is tested, so the copy cannot depend on a shape that the
    // original owned.
    snapshot.object().DestroyNow();
    ASSERT_TRUE(topAt(20));
    EXPECT_FLOAT_EQ(topAt(20).point.y, topAt(0).point.y);
}

TEST(BodyTreesTest, ABouncyBallReturnsFromAPlainFloor) {
    // With MAXIMUM the ball's bounce of 1 counts, whatever the floor has.
    MakeFloor();
    const auto& ball =
        Make<RigidBody>(R"({ "at": [0, 2.5, 0], "RigidBody": {}, "SphereCollider": { "surface": { "bounce": 1, "bounceCombine": "MAXIMUM" } } })");
    // With a radius of 0.5 the ball falls 2 m, which takes 0.64 seconds, and needs as long to
    // return. 64 frames are 1.28 seconds, so it is near its highest point again.
    RunFrames(64, 0.02f);
    EXPECT_GT(ball.position().y, 2.2f);
}

TEST(BodyTreesTest, AFastBodyStopsAtABodyOfSeveralCollidersUnlessItMayNotTouchThem) {
    SceneObject& wall = MakeAt("Wall", {0, 0, 5});
    wall.Add<RigidBody>().isKinematic = true;
    for (const float x : {-0.5f, 0.5f}) MakeBox("Half", {x, 0, 5}, {1, 9, 0.2f}, wall);
    auto& ball = Make<RigidBody>(R"({ "RigidBody": { "usesGravity": false }, "SphereCollider": { "radius": 0.1 } })");
    // At 60 m/s the ball covers 1.2 m in a frame of 0.02 seconds, while the wall is 0.2 thick.
    // Checked only at the ends of its steps, it could be on the other side without ever touching.
    ball.velocity = {1, 0, 60};
    RunFrames(20, 0.02f);
    EXPECT_LT(ball.position().z, 5);
    // Collisions are ignored between pairs of colliders, so each half of the wall needs a call of
    // its own.
    for (const Ref<Collider>& half : wall.GetAllInChildren<Collider>()) Physics::IgnoreCollision(*ball.object().Get<Collider>(), *half);
    ball.velocity = {0, 0, 60};
    RunFrames(20, 0.02f);
    EXPECT_GT(ball.position().z, 20);
}

}  // namespace engine::body_trees_test
