// Splines, and the components that move, place and build things along them.
#include <gtest/gtest.h>

#include "engine/spline/SplineFollower.h"
#include "engine/spline/SplineMesh.h"
#include "engine/spline/SplineSpawner.h"
#include "support/Bodies.h"

namespace engine::spline_test {

std::vector<SplinePoint> PointsAt(const std::vector<Vector3>& p_places) {
    std::vector<SplinePoint> points;
    for (const Vector3& place : p_places) points.push_back({0, place});
    return points;
}

struct SplineTest : testing::Test {
    // The track is moved here and turned in the constructor, so places in the world differ from
    // those relative to the object.
    Spline& spline = MakeAt("Track", {50, 10, 0}).Add<Spline>();

    SplineTest() {  // three straight pieces and two bends, downhill
        spline.object().SetRotation(Quaternion::About(Vector3::UP, 90));
        spline.SetPoints(PointsAt({{0, 0, 0}, {0, -5, 100}, {100, -10, 100}, {100, -15, 200}}));
    }
};

TEST_F(SplineTest, IsParameterisedByArcLength) {
    EXPECT_LT(Distance(spline.GetPoint(2).position, {100, -10, 100}), 1e-3f) << "points are those of the world";
    EXPECT_EQ(spline.GetPoint(2).normal, Vector3::UP);
    EXPECT_EQ(spline.At(0).position, Vector3());
    EXPECT_LT(Distance(spline.At(1).position, {100, -15, 200}), 1e-3f);
    // Beyond the end, the last place is returned.
    EXPECT_EQ(spline.At(2).position, spline.At(1).position);
    // Each piece is 100 metres long and drops by 5, so the straight distances sum up to about
    // 300.4. The bends make the curve a little longer.
    EXPECT_GT(spline.length(), 300);
    EXPECT_LT(spline.length(), 340);
    for (int i = 0; i < 100; ++i) {
        const Spline::Place from = spline.At(i / 100.0), to = spline.At((i + 1) / 100.0);
        // Equal steps in percent have to be equal distances, here a bit more than 3 metres, also
        // within the bends.
        EXPECT_NEAR(Distance(from.position, to.position), spline.length() / 100, 0.15) << i;
        EXPECT_GT(Dot(from.rotation * Vector3::FORWARD, (to.position - from.position).normalized()), 0.98f) << i;
        // The point is moved to the side and up, but not along the spline, so its nearest place is
        // still where it started.
        EXPECT_NEAR(spline.FindNearest(from.position + from.rotation * Vector3{1, 2, 0}), i / 100.0, 0.002);
    }
    // Points at very different distances make no loops.
    spline.SetPoints(PointsAt({{0, 0, 0}, {0, 0, 50}, {1, 0, 51}, {50, 0, 51}}));
    // The track turns from z to x within little more than a metre. In a loop the direction would
    // point backwards somewhere, and the sum would fall below zero.
    for (int i = 0; i <= 200; ++i) {
        const Vector3 forward = spline.At(i / 200.0).rotation * Vector3::FORWARD;
        EXPECT_GT(forward.x + forward.z, 0.9f);
    }
    spline.SetPoints({});
    EXPECT_EQ(spline.length(), 0);
    // Without points, the spline is a single place, that of its object.
    EXPECT_EQ(spline.At(0.5).position, spline.object().position());
}

TEST_F(SplineTest, FollowersMoveAlong) {
    SceneObject& center = MakeAt("Center", {0, 0, 0});
    // The racer hangs 4 metres below the center, and moves and rolls with it.
    SceneObject& racer = MakeAt("Racer", {0, -4, 0}, center);
    auto& follower = center.Add<SplineFollower>();
    auto& projector = MakeAt("Projector", {0, 0, 0}).Add<SplineProjector>();
    auto& end = MakeAt("End", {0, 0, 0}).Add<SplinePositioner>();
    follower.spline = projector.spline = &spline;
    end.spline = &spline;
    end.percent = 1;
    projector.target = &racer;
    follower.percent = 0.1;
    follower.speed = 40;
    RunFrames(30, 1 / 30.f);
    // Thirty frames of a thirtieth make one second, so it has come 40 metres, which is 40 / length
    // in percent.
    EXPECT_NEAR(follower.percent, 0.1 + 40 / spline.length(), 1e-4);
    EXPECT_NEAR(projector.percent(), follower.percent, 0.002) << "the racer hangs below it";
    EXPECT_LT(Distance(end.object().position(), {100, -15, 200}), 1e-3f);

    follower.isFollowing = false;
    // While following is off, the place stays as it was set, although time passes.
    follower.SetPercent(0.05);
    follower.rotationOffset.z = 90;
    Frame::Run(0.1f);
    EXPECT_EQ(follower.percent, 0.05);
    follower.isFollowing = true;
    // No time passes, so the follower takes its new place and roll without moving on.
    Frame::Run(0);
    EXPECT_NEAR(Distance(racer.position(), center.position()), 4, 1e-3);
    EXPECT_NEAR(racer.position().y, center.position().y, 0.3) << "rolled to the side";
    // Ten seconds would take it 400 metres, more than is left, so it stops at the end.
    RunFrames(300, 1 / 30.f);
    EXPECT_EQ(follower.percent, 1);

    spline.SetPoints(PointsAt({{0, 0, 0}, {0, 0, 10}}));
    // No frame runs in between: changing the points moves the positioner at once.
    EXPECT_LT(Distance(end.object().position(), {0, 0, 10}), 1e-3f) << "it moves with the spline";
}

TEST_F(SplineTest, RoadsCanBeDrivenOn) {
    SceneObject& road = MakeAt("Road", {0, 0, 0});
    auto& collider = road.Add<MeshCollider>();
    auto& mesh = road.Add<SplineMesh>();
    mesh.spline = &spline;
    // A cross-section to the side and up: a road 4 metres wide, with a slope at each edge that
    // rises by one metre.
    mesh.outline = {{-3, 1}, {-2, 0}, {2, 0}, {3, 1}};
    Frame::Run(0);
    for (const double percent : {0.01, 0.3, 0.5, 0.77}) {
        const Spline::Place place = spline.At(percent);
        const Vector3 up = place.rotation * Vector3::UP;
        // The ray starts a metre above the road and goes down along the road's own up direction,
        // which is tilted where the track descends.
        EXPECT_NEAR(Distance(collider.Meet({place.position + up, -up}, 3).point, place.position), 0, 0.05);
        // Halfway up the right slope, which runs from (2, 0) to (3, 1).
        const Vector3 edge = place.position + place.rotation * Vector3{2.5f, 0.5f, 0};
        EXPECT_NEAR(Distance(collider.Meet({edge + up, -up}, 3).point, edge), 0, 0.05);
    }
    // The collider has to follow the new points without a frame in between.
    spline.SetPoints(PointsAt({{0, 0, 0}, {0, 0, 10}}));
    EXPECT_NEAR(collider.HeightAt({1, 0, 5}).value(), 0, 1e-3);
}

TEST_F(SplineTest, SpawnersPlaceTemplatesInTurn) {
    SceneObject& object = MakeAt("Obstacles", {0, 0, 0});
    // An inactive spawner places nothing until its object is activated.
    object.SetActive(false);
    auto& spawner = object.Add<SplineSpawner>();
    spawner.spline = &spline;
    spawner.templates = {"UI/Common/IconButton", "UI/Common/Tab"};
    spawner.count = 5;
    spawner.from = 0.2;
    spawner.to = 0.7;
    spawner.offset = {0, -4, 0};
    spawner.rolls = {0, 30, -30};
    Frame::Run(0.02f);
    EXPECT_TRUE(object.children().empty());
    object.SetActive(true);
    Frame::Run(0.02f);
    ASSERT_EQ(object.children().size(), 5u);
    // The range from 0.2 to 0.7 is split into five parts of 0.1, with an obstacle in the middle of
    // each: the first at 0.2 + 0.05.
    const double percents[] = {0.25, 0.35, 0.45, 0.55, 0.65};
    for (std::size_t i = 0; i < 5; ++i) {
        const SceneObject& obstacle = *object.children()[i];
        // Templates take turns, so the third obstacle is an IconButton again.
        EXPECT_EQ(obstacle.name, i % 2 ? "Tab(Clone)" : "IconButton(Clone)");
        EXPECT_NEAR(spline.FindNearest(obstacle.position()), percents[i], 0.01);
        // A roll turns the offset around the spline, so the distance remains 4 for each of the
        // rolls.
        EXPECT_NEAR(Distance(obstacle.position(), spline.At(percents[i]).position), 4, 0.01);
    }
}

}  // namespace engine::spline_test
