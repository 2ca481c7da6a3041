// 2D bodies and contacts.
#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/RigidBody2D.h"
#include "support/Make.h"

namespace engine {

namespace {

// Writes each contact callback down as text, "+Name" for a begin and "-Name" for an end, in order
// of arrival. Comparing one string thus checks the number, the kind and the order of the events.
class Log2D : public Component {
    EXPOSE(Log2D, Component)
public:
    std::string told;
    // These act inside the callback, so the other object is hidden or gone while the physics is
    // still reporting contacts.
    bool hidesOther = false, destroysOther = false;

    void OnContactBegin(SceneObject& p_other) override {
        told += "+" + p_other.name;
        if (hidesOther) p_other.SetActive(false);
        if (destroysOther) p_other.DestroyNow();
    }
    void OnContactEnd(SceneObject& p_other) override { told += "-" + p_other.name; }
};
REGISTER(Log2D)

Log2D& MakeCircle(const char* p_name, const Vector3& p_position, float p_radius = 0.5f) {
    SceneObject& object = MakeAt(p_name, p_position);
    object.Add<CircleCollider2D>().radius = p_radius;
    return object.Add<Log2D>();
}

TEST(Physics2DTest, CollidersMovedByTransformReportOverlaps) {
    SceneObject& wall = MakeAt("Wall", {0, 0, 7});  // the depth has no effect on contacts
    auto& box = wall.Add<BoxCollider2D>();
    box.size = {4, 1};
    auto& log = wall.Add<Log2D>();
    auto& missile = MakeCircle("Missile", {1, 5, 0});
    // Runs one frame with the missile at the new place and returns only what the wall was told
    // since the last call, as the exchange empties its log. The log of the missile is not emptied.
    const auto moveTo = [&](const Vector3& p_place) {
        missile.object().SetPosition(p_place);
        Frame::Run(0.02f);
        return std::exchange(log.told, "");
    };
    // The box reaches up to y = 0.5 and the circle has a radius of 0.5, so they touch below y =
    // 1.1 - 0.1: at 1.1 the circle ends at 0.6, at 0.9 it ends at 0.4.
    EXPECT_EQ(moveTo({1, 1.1f, 0}), "");
    EXPECT_EQ(moveTo({1, 0.9f, 0}), "+Missile");
    EXPECT_EQ(moveTo({1, 0.8f, 0}), "");
    // The long side now stands upright, so the box covers x from -0.5 to 0.5 and y from -2 to 2. A
    // circle at x = 1.2 ends at 0.7 and is outside, one at 0.9 ends at 0.4 and is inside.
    wall.SetRotation(Quaternion::About(Vector3::FORWARD, 90));
    EXPECT_EQ(moveTo({1.2f, 0.9f, 0}), "-Missile");
    EXPECT_EQ(moveTo({0.9f, 1.9f, 0}), "+Missile");
    wall.SetLocalScale({0.5f, 1, 1});  // it is half as high now
    EXPECT_EQ(moveTo({0.9f, 1.9f, 0}), "-Missile");
    // 8 times the scale of 0.5 is a length of 4 again, so the box is back at y = 2 without either
    // object having moved.
    box.size = {8, 1};
    EXPECT_EQ(moveTo({0.9f, 1.9f, 0}), "+Missile");
    EXPECT_EQ(missile.told, "+Wall-Wall+Wall-Wall+Wall");

    // Switching a collider off ends the contact without telling the wall, but switching it on
    // counts as a new begin.
    missile.object().Get<CircleCollider2D>()->enabled = false;
    EXPECT_EQ(moveTo({0.9f, 1.9f, 0}), "");
    missile.object().Get<CircleCollider2D>()->enabled = true;
    EXPECT_EQ(moveTo({0.9f, 1.9f, 0}), "+Missile") << "switched on inside";
}

TEST(Physics2DTest, LayersAndEarlierCallsKeepContactsSilent) {
    Physics::IgnoreLayers(15, 15);
    auto& ship = MakeCircle("Ship", {0.2f, 0, 0});
    ship.hidesOther = true;
    auto& shot = MakeCircle("Shot", {0, 0, 0});
    auto& enemyShot = MakeCircle("EnemyShot", {0.1f, 0, 0});
    shot.object().layer = enemyShot.object().layer = 15;
    Frame::Run(0.06f);
    // Hiding an object in the callback adds no "-Shot" to the log either.
    EXPECT_EQ(ship.told, "+Shot+EnemyShot");
    EXPECT_EQ(shot.told + enemyShot.told, "") << "the ship had taken them away by then";
}

TEST(Physics2DTest, ContactsMayDestroyTheOtherObject) {
    auto& ship = MakeCircle("Ship", {0, 0, 0});
    ship.destroysOther = true;
    MakeCircle("Rock", {0.1f, 0, 0});
    RunFrames(3, 0.02f);
    // Later frames must not report an end for the destroyed rock.
    EXPECT_EQ(ship.told, "+Rock");
}

TEST(Physics2DTest, AChangeOfLayerRetestsARestingPair) {
    Physics::IgnoreLayers(0, 15);
    auto& ship = MakeCircle("Ship", {0.2f, 0, 0});
    auto& shot = MakeCircle("Shot", {0, 0, 0});
    // Nothing moves here, only the layer changes. The log is not emptied between the rounds, so
    // each expected text includes the earlier ones.
    for (const auto& [layer, told] : {std::pair(15, ""), std::pair(0, "+Shot"), std::pair(15, "+Shot-Shot")}) {
        shot.object().layer = layer;
        Frame::Run(0.02f);
        EXPECT_EQ(ship.told, told);
    }
}

TEST(Physics2DTest, BodiesMoveTheirObjects) {
    SceneObject& object = MakeAt("Ship", {1, 2, 3});
    auto& body = object.Add<RigidBody2D>();
    body.velocity = {2, 0};
    body.angularVelocity = 90;
    float last = 1, worst = 0;
    for (int i = 0; i < 60; ++i) {
        Frame::Run(1 / 30.f);
        // At 2 units a second, each frame has to add 2/30. The first frames are left out, until
        // the motion has settled.
        if (i > 2) worst = std::max(worst, std::abs(object.position().x - last - 2 / 30.f));
        last = object.position().x;
    }
    EXPECT_LT(worst, 1e-3f) << "frames see even motion";
    // Sixty frames of 1/30 s are two seconds: x = 1 + 2 * 2 and an angle of 90 * 2.
    EXPECT_EQ(body.position(), (Vector2{5, 2}));
    EXPECT_NEAR(body.rotation(), 180, 0.01);
    EXPECT_EQ(object.position().z, 3);

    body.velocity = {};
    body.angularVelocity = 0;
    body.mass = 2;
    body.AddForce({100, 0});
    object.SetPosition({0, 0, 0});
    Frame::Run(0.02f);
    // A force of 100 on a mass of 2 gives 50 per second squared, which over 0.02 s is a speed of
    // 1. The position shows that the body has taken over the place set on its object, not gone on
    // from x = 5.
    EXPECT_EQ(body.velocity, (Vector2{1, 0}));
    EXPECT_EQ(body.position(), (Vector2{0.02f, 0}));
    body.MoveTo({-4, 4});
    body.TurnTo(90);
    RunFrames(2, 0.02f);
    EXPECT_EQ(object.right(), Vector3::UP);
    // The body still has its speed of 1, so one step of it is added to the target: -4 + 1 * 0.02.
    EXPECT_EQ(body.position(), (Vector2{-3.98f, 4}));
}

}  // namespace

}  // namespace engine
