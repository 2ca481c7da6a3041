// Virtual cameras, CameraBrain and camera collision.
#include <gtest/gtest.h>

#include "engine/camera/CameraBrain.h"
#include "engine/camera/CameraProtection.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/camera/Shake.h"
#include "engine/render/Camera.h"
#include "engine/render/Shapes.h"
#include "support/Bodies.h"

namespace engine::camera_test {

// The members are references set up in order of declaration: eye exists before brain, which is
// built from it. Eye starts 50 above the player, far from where the views under test put it, so a
// brain that does nothing would show.
struct CameraTest : testing::Test {
    SceneObject& eye = MakeAt("Eye", {0, 50, 0});
    SceneObject& player = MakeAt("Player", {0, 0, 0});
    CameraBrain& brain;

    // The comma runs from left to right: the Camera is added first, then the CameraBrain, whose
    // reference is the result that brain keeps.
    CameraTest() : brain((eye.Add<Camera>(), eye.Add<CameraBrain>())) {}

    // Makes a virtual camera of type T at the origin which both follows and looks at the player.
    // Damping, offset and priority keep their defaults, so a test sets those it relies on.
    template <class T> T& MakeView(const char* p_name) {
        auto& camera = MakeAt(p_name, {0, 0, 0}).Add<T>();
        camera.follow = camera.lookAt = &player;
        return camera;
    }
    // The turn about the vertical axis in degrees, with a sign: 90 looks to the right along +x,
    // and -90 to the left. Tests that do not care about the side take its absolute value.
    float heading() const { return AngleBetween(0, eye.rotation().euler().y); }
};

TEST_F(CameraTest, BrainBlendsBetweenVirtualCameras) {
    Frame::Run(0.1f);
    EXPECT_EQ(eye.position(), (Vector3{0, 50, 0})) << "without any the view stays";
    // The first virtual camera is shown within one frame, without a blend, as there was none
    // before to blend from.
    auto& still = MakeAt("Still", {0, 5, -10}).Add<VirtualCamera>();
    still.fieldOfView = 40;
    Frame::Run(0.1f);
    EXPECT_EQ(eye.position(), (Vector3{0, 5, -10}));
    EXPECT_FALSE(brain.isBlending());

    // Neither camera has been given a priority, and the newer one takes over. Damping is off so
    // that the end of the blend can be compared exactly.
    auto& ride = MakeView<FollowCamera>("Ride");
    ride.damping = 0;
    float last = 40;
    // The blend lasts one second, so these nine frames of 0.1 s lie within it. The field of view
    // starts from the 40 of the still camera and has to widen in each of them.
    for (int i = 0; i < 9; ++i) {
        player.SetPosition(player.position() + Vector3{0, 0, 1});
        Frame::Run(0.1f);
        EXPECT_TRUE(brain.isBlending());
        EXPECT_GT(eye.Get<Camera>()->fieldOfView, last);
        last = eye.Get<Camera>()->fieldOfView;
    }
    // The tenth frame completes the second. The view is then at the player's newest place plus the
    // offset, not where the player was when the blend began.
    Frame::Run(0.1f);
    EXPECT_FALSE(brain.isBlending());
    EXPECT_EQ(eye.position(), player.position() + ride.offset);
    // Even a priority of -1 is enough once no other camera is active. Eleven frames are one more
    // than the blend needs.
    still.priority = -1;
    ride.object().SetActive(false);
    RunFrames(11, 0.1f);
    EXPECT_EQ(eye.position(), (Vector3{0, 5, -10}));

    // Its priority is higher than the -1 of the still camera, so it would win if the layer did not
    // rule it out.
    auto& other = MakeAt("Preview", {7, 7, 7}).Add<VirtualCamera>();
    other.object().layer = 5;
    eye.Get<Camera>()->layers.Remove(5);
    RunFrames(11, 0.1f);
    EXPECT_EQ(brain.active(), &still) << "others see those of other layers";
}

TEST_F(CameraTest, NarrowWindowsShowAsMuchToTheSides) {
    MakeAt("Still", {0, 5, -10}).Add<VirtualCamera>();
    const Camera& camera = *eye.Get<Camera>();
    // Gives the world x of the left edge's middle, 10 units ahead of the camera. The frame must
    // run after the aspect changes, since the view is adapted there. The camera looks along z, so
    // a smaller x means that more is seen to the side.
    const auto leftEdge = [&](float p_aspect) {
        eye.Get<Camera>()->SetAspect(p_aspect);
        Frame::Run(0.1f);
        return camera.ViewportToWorld({0, 0.5f, 10}).x;
    };
    // 16:9 is the reference. Narrower windows keep its width, while one of 2.2 has to show at
    // least one more unit to the left.
    const float wide = leftEdge(16.f / 9);
    EXPECT_NEAR(leftEdge(4.f / 3), wide, 0.01);
    EXPECT_NEAR(leftEdge(1), wide, 0.01);
    EXPECT_LT(leftEdge(2.2f), wide - 1) << "wide ones show more";
}

// A camera without damping, with a wide orbit between two narrow ones high above the player and deep below.
class FreeLookTest : public CameraTest {
protected:
    // Each orbit starts with its height and radius, from the top one down to the bottom one. The
    // camera member is declared further below, but its initializer runs before this body.
    FreeLookTest() {
        const Aim aim{{}, 0, 0};
        camera.damping = 0;
        camera.orbits = {{10, 2.8f, aim}, {2, 10, aim}, {-10, 2.8f, aim}};
    }
    FreeLookCamera& camera = MakeView<FreeLookCamera>("FreeLook");
};

TEST_F(FreeLookTest, IsTurnedByThePlayer) {
    player.SetRotation(Quaternion::About(Vector3::UP, 30));
    Frame::Run(0.02f);
    EXPECT_NEAR(heading(), 30, 0.1) << "it starts behind the player";
    // The point {0, 2, 0} is on the player's axis at the height of the middle orbit, so the
    // distance is that orbit's radius of 10.
    EXPECT_NEAR(Distance(eye.position(), {0, 2, 0}), 10, 0.01);

    // In this mode the value is a turn added to the heading, 30 + 15 = 45, and is used up by it:
    // five more frames add nothing.
    camera.horizontal.value = 15;  // a turn
    Frame::Run(0.02f);
    RunFrames(5, 0.02f);
    EXPECT_NEAR(heading(), 45, 0.1);
    // The way is 200 * 0.1 = 20 units, twice the radius, which is long enough for the camera to
    // end up nearly behind the movement, at about 90.
    for (int i = 0; i < 200; ++i) {  // the player runs to the right, and draws the camera along
        player.SetPosition(player.position() + Vector3{0.1f, 0, 0});
        Frame::Run(0.02f);
    }
    EXPECT_NEAR(heading(), 90, 8);
    // Moving has not rotated the player, who still faces 30, and that is where recentering leads.
    camera.RecenterHeading();
    RunFrames(200, 0.02f);
    EXPECT_NEAR(heading(), 30, 1.5);

    // Now the value is the heading in the world itself, whatever the player's rotation.
    camera.heading = FreeLookCamera::Heading::ABSOLUTE;
    camera.horizontal.value = -90;
    RunFrames(3, 0.02f);
    EXPECT_NEAR(heading(), -90, 0.1);
    // Half a deflection held for 50 * 0.02 = 1 s turns the view by 90 degrees, from -90 to 0.
    camera.horizontal.inputValue = 0.5f;  // a joystick
    RunFrames(50, 0.02f);
    EXPECT_NEAR(heading(), 0, 0.1);
}

TEST_F(FreeLookTest, MovesBetweenItsOrbits) {
    // The vertical value runs from 0 at the bottom orbit to 1 at the top one, against the order of
    // the array. The 7 lies beyond the end and counts as 1.
    const struct { float value, height, radius; } rings[] = {{0, -10, 2.8f}, {0.5f, 2, 10}, {1, 10, 2.8f}, {7, 10, 2.8f}};
    for (const auto& [value, height, radius] : rings) {
        camera.vertical.value = value;
        Frame::Run(0.02f);
        const Vector3 offset = eye.position() - player.position();
        EXPECT_NEAR(offset.y, height, 0.01);
        EXPECT_NEAR(offset.flat().length(), radius, 0.01);
    }
    // Recentering waits before it moves: after 20 frames, 0.4 s, the value is still exactly 1, to
    // which the 7 has been cut. After 1.2 s in all it is back in the middle.
    camera.verticalRecentering = {true, 0.5f, 0.5f};
    RunFrames(20, 0.02f);
    EXPECT_EQ(camera.vertical.value, 1);
    RunFrames(40, 0.02f);
    EXPECT_NEAR(camera.vertical.value, 0.5, 0.02);

    // Otherwise recentering would pull the camera away from the place it is given next. That place
    // is on the top orbit, at height 10 and radius 2.8, so the camera can really take it.
    camera.verticalRecentering.isEnabled = false;
    camera.ForcePlace(player.position() + Vector3{2.8f, 10, 0}, {});
    Frame::Run(0.02f);
    EXPECT_LT(Distance(eye.position(), player.position() + Vector3{2.8f, 10, 0}), 0.2f);
}

TEST_F(FreeLookTest, LooksOverTheShoulderWhereThereIsRoom) {
    camera.shoulder = 0.8f;
    camera.object().Add<CameraProtection>();
    // The walls reach from 0.5 to 1.5 on their side, so each covers the shoulder position at 0.8
    // but leaves the middle free.
    auto& right = MakeBox("Right", {1, 0, 0}, {1, 10, 50});
    auto& left = MakeBox("Left", {-1, 0, 0}, {1, 10, 50});
    // Sets which walls are there and gives the camera two seconds to settle. The calls below build
    // on one another, as the camera keeps its state between them.
    const auto place = [&](bool p_isWallOnTheRight, bool p_isWallOnTheLeft) {
        right.enabled = p_isWallOnTheRight;
        left.enabled = p_isWallOnTheLeft;
        RunFrames(100, 0.02f);
        return eye.position();
    };
    EXPECT_NEAR(place(false, true).x, 0.8, 0.01);
    EXPECT_NEAR(place(true, false).x, -0.8, 0.01) << "over the left one";
    EXPECT_LT(place(true, true).z, -2.5) << "between two walls it stays behind the player";
    // With room on both sides it returns to the right, even though it has been elsewhere.
    EXPECT_NEAR(place(false, false).x, 0.8, 0.01);
}

TEST_F(FreeLookTest, TurnsSlowlyPastWhatHidesThePlayer) {
    camera.object().Add<CameraProtection>();
    Frame::Run(0.02f);
    // The post covers x from -0.1 to 0.3, so it hides the player from a camera straight behind,
    // and the way around it is shorter on one side.
    auto& post = MakeBox("Post", {0.1f, 0, -4}, {0.4f, 10, 0.4f});
    float last = heading();
    // The camera has to go around the post and not in front of it, so its distance stays above 9.
    // Less than one degree a frame is less than 50 degrees a second.
    for (int i = 0; i < 50; ++i) {
        Frame::Run(0.02f);
        EXPECT_GT(Distance(eye.position(), player.position()), 9);
        EXPECT_LT(std::abs(AngleBetween(last, heading())), 1) << "the player steers by the view";
        last = heading();
    }
    EXPECT_FALSE(Physics::CastLine(eye.position(), player.position()));

    post.enabled = false;
    RunFrames(50, 0.02f);
    EXPECT_NEAR(heading(), last, 0.1) << "it turns no farther than it has to";
}

TEST_F(FreeLookTest, StaysWhereThePlayerHasTurnedItUntilTheyMoveOn) {
    camera.object().Add<CameraProtection>();
    Frame::Run(0.02f);
    MakeBox("Post", {0.1f, 0, -4}, {0.4f, 20, 0.4f});
    for (int i = 0; i < 20; ++i) {
        // Twenty turns of 0.1 make 2 degrees. There the line of sight passes the post's middle at
        // x = -0.14, barely beyond its edge at -0.1, and yet the camera stays.
        camera.horizontal.value = 0.1f;
        Frame::Run(0.02f);
    }
    RunFrames(50, 0.02f);
    EXPECT_NEAR(heading(), 2, 0.1);
    // Rising by 2 counts as moving on. The post reaches up to 10, so it is still beside the view,
    // and now the camera takes more distance from it.
    player.SetPosition({0, 2, 0});
    RunFrames(50, 0.02f);
    EXPECT_GT(std::abs(heading()), 4);
}

TEST_F(CameraTest, ProtectionRisesOutOfAPit) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.offset = {0, 1, -8};
    camera.aim.offset = {0, 1, 0};
    auto& protection = camera.object().Add<CameraProtection>();
    // The wall fills z from -5.2 to -1.2 and y up to 2.25, between the player and the camera's
    // place at z = -8. Without layers to lift over, the camera comes in to the near side of it.
    auto& wall = MakeBox("Wall", {0, 1, -3.2f}, {8, 2.5f, 4});
    RunFrames(100, 0.02f);
    EXPECT_LT(eye.position().length(), 2);

    // Now it may rise over things of this layer when there is less room than the clearance, and so
    // it keeps a distance of more than 6.
    protection.liftLayers.Add(LAYER_DEFAULT);
    protection.clearance = 3;
    RunFrames(200, 0.02f);
    EXPECT_GT(eye.position().length(), 6);
    EXPECT_GT(Dot(eye.forward(), (camera.aim.offset - eye.position()).normalized()), 0.99f) << "it still looks at the player";

    wall.enabled = false;
    RunFrames(200, 0.02f);
    EXPECT_LT(Distance(eye.position(), camera.offset), 0.05f);
}

TEST_F(CameraTest, ProtectionRisesOutOfAGapUnlessThePlayerRunsThroughIt) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.offset = {0, 1, -8};
    auto& protection = camera.object().Add<CameraProtection>();
    protection.clearance = 4;
    // It leaves 0.6 units behind the player, far less than the clearance of 4, but nothing stands
    // in front, so the camera stays low.
    MakeBox("Aquarium", {0, 0, -2.6f}, {8, 20, 4});
    RunFrames(200, 0.02f);
    EXPECT_LT(eye.position().y, 0.5f) << "it looks ahead where there is something to see";
    // Together with the aquarium this makes a gap from z = -0.6 to 0.5. The camera rises after a
    // delay: not yet after 0.12 s, but within four seconds.
    auto& wall = MakeBox("Wall", {0, 0, 1}, {8, 20, 1});
    RunFrames(6, 0.02f);
    EXPECT_LT(eye.position().y, 0.5f);
    RunFrames(200, 0.02f);
    EXPECT_GT(eye.position().y, 1.5f);
    wall.enabled = false;
    // The way back is delayed as well: 0.7 s without the wall are too short to bring the camera
    // down.
    RunFrames(35, 0.02f);
    EXPECT_GT(eye.position().y, 1.5f) << "while the player jumps above the wall";
    RunFrames(200, 0.02f);
    EXPECT_LT(eye.position().y, 0.5f);
    wall.enabled = true;
    protection.leavesGaps = false;
    RunFrames(200, 0.02f);
    EXPECT_LT(eye.position().y, 0.5f) << "as for a player who aims";
}

TEST_F(CameraTest, ProtectionRisesOutOfNarrowPlacesUnlessTheyHaveARoof) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.offset = {0, 1, -8};
    auto& protection = camera.object().Add<CameraProtection>();
    protection.clearance = 4;
    // The inner faces are at z = 0.5 and -0.5, a passage one unit wide, and the walls are 10 high.
    for (const float side : {-1.f, 1.f}) MakeBox("Wall", {0, 0, side * 1.4f}, {8, 20, 1.8f});
    MakeBox("Ground", {0, -1, 0}, {8, 1, 8});
    // It is made at the origin and moved to its height in the loop before the next frame runs, so
    // the camera never meets it here.
    auto& roof = MakeBox("Roof", {}, {8, 1, 8});
    // The results must be the same with and without layers to lift over. Only the roof decides:
    // its underside is at 2.5 or at 11.5.
    for (const LayerMask ground : {LayerMask{}, LayerMask{LAYER_DEFAULT}}) {  // a room and a gap, a cave and a pit
        protection.liftLayers = ground;
        roof.object().SetPosition({0, 3, 0});
        RunFrames(200, 0.02f);
        EXPECT_LT(eye.position().y, 0.5f) << "or it would show the top of the player's head";
        roof.object().SetPosition({0, 12, 0});
        RunFrames(200, 0.02f);
        EXPECT_GT(eye.position().y, 4) << "or it would be in the player's hair";
    }
}

TEST_F(CameraTest, ProtectionStaysBelowItsCeilingUnlessItLooksDownSteeply) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.object().Add<CameraProtection>().ceiling = 0.1f;
    // A height of 3 over a distance of 8 is a slope of about 21 degrees, and the ceiling holds the
    // camera at 0.1. At 6, about 37 degrees, the ceiling no longer counts.
    for (const auto& [height, expected] : {std::pair{3.f, 0.1f}, {6.f, 6.f}}) {
        camera.offset = {0, height, -8};
        Frame::Run(0.02f);
        EXPECT_LT(Distance(eye.position(), {0, expected, -8}), 0.01f);
    }
}

TEST_F(CameraTest, ProtectionStaysBehindThePlayerBelowALowCeiling) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.offset = {0, 2, -8};
    camera.aim.offset = {0, 1, 0};
    camera.object().Add<CameraProtection>().clearance = 4;
    auto& ceiling = MakeBox("Ceiling", {}, {50, 1, 50});
    for (const float height : {1.5f, 2.01f}) {  // the camera would be above it, or touch it
        // The box is one unit thick, so its underside is exactly at the given height. The camera
        // wants to be at 2, and has to sink below that instead of coming closer.
        ceiling.object().SetPosition({0, height + 0.5f, 0});
        RunFrames(200, 0.02f);
        EXPECT_LT(eye.position().z, -7) << height;
        EXPECT_LT(eye.position().y, height);
    }
}

TEST_F(CameraTest, ProtectionDoesNotHopBehindASwimmerWhoBobsBelowAPier) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.offset = {0, 3.4f, -8};
    camera.aim.offset = {0, 2, 0};
    camera.object().Add<CameraProtection>().clearance = 4;
    MakeBox("Pier", {0, 1.95f, 0}, {8, 0.3f, 4.86f});  // its edge is just in the way
    RunFrames(100, 0.02f);
    int hops = 0;
    // The sine passes through about three waves in 200 frames, so a camera that changed its mind
    // with each bob would hop about six times.
    for (int frame = 0; frame < 200; ++frame) {
        const float before = eye.position().y;
        player.SetPosition(Vector3::UP * 0.05f * std::sin(static_cast<float>(frame) * 0.1f));
        Frame::Run(0.02f);
        // A hop is more than 0.5 in a single frame. The bobbing spans just 0.1, so merely
        // following it is not counted.
        hops += std::abs(eye.position().y - before) > 0.5f;
    }
    EXPECT_LE(hops, 1);
}

TEST_F(CameraTest, ProtectionKeepsThePlayerInSight) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.offset = {0, 0, -10};
    auto& protection = camera.object().Add<CameraProtection>();
    // The player's own collider is at the end of the line of sight and must not count as an
    // obstacle.
    player.Add<CapsuleCollider>();
    auto& wall = MakeBox("Wall", {0, 0, -5}, {4, 4, 1});
    Frame::Run(0.02f);
    // The wall's near face is at z = -4.5, and the camera keeps 0.2 away from it.
    EXPECT_NEAR(eye.position().z, -4.3, 0.01);
    protection.layers.Remove(LAYER_DEFAULT);
    RunFrames(100, 0.02f);
    EXPECT_NEAR(eye.position().z, -10, 0.01);
    protection.layers.Add(LAYER_DEFAULT);
    Frame::Run(0.02f);
    EXPECT_NEAR(eye.position().z, -4.3, 0.01) << "at once";
    // Coming closer takes one frame, as the player would be hidden meanwhile, but going back is
    // spread over many.
    wall.enabled = false;
    Frame::Run(0.02f);
    EXPECT_GT(eye.position().z, -5) << "and back slowly";
    RunFrames(100, 0.02f);
    EXPECT_NEAR(eye.position().z, -10, 0.01);

    MakeBox("Ground", {0, -0.5f, 0}, {50, 1, 50});  // on which the player stands
    // The wanted place is below the ground, whose top is at y = 0. The camera has to stay above it
    // without ending up exactly over the player.
    camera.offset = {0, -4, -4};
    RunFrames(100, 0.02f);
    EXPECT_GT(eye.position().y, 0.15f);
    EXPECT_GT(eye.position().flat().length(), 0.05f);

    // Its underside is at 0.3, so between it and the ground the camera has just that much height.
    MakeBox("Ceiling", {0, 1.3f, 0}, {50, 2, 50});  // just over the player's head
    camera.offset = {0, 4, -4};
    RunFrames(100, 0.02f);
    EXPECT_LT(eye.position().y, 0.3f);
}

TEST_F(CameraTest, ProtectionKeepsItsDistanceWhenTheGroundRisesOverThePlayersFeet) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.offset = {0, 2, -8};
    camera.aim.offset = {0, 1.25f, 0};
    camera.object().Add<CameraProtection>().liftLayers = {LAYER_DEFAULT};
    SceneObject& ground = MakeAt("Ground", {0, 0, 0});
    ground.Add<MeshCollider>().SetMesh(Shapes::Plane({50, 50}, 8));
    // At 0.6 the ground is above the player's origin but below the point looked at, at 1.25. One
    // frame is enough, because the camera would come closer at once.
    for (const float height : {0.f, 0.6f}) {
        ground.SetPosition({0, height, 0});
        Frame::Run(0.02f);
        EXPECT_LT(eye.position().z, -7) << height;
    }
}

TEST_F(CameraTest, ProtectionIgnoresPostsThatPass) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.offset = {0, 0, -10};
    camera.object().Add<CameraProtection>();
    Frame::Run(0.02f);
    auto& post = MakeBox("Post", {0, 0, -5}, {0.4f, 4, 0.4f});
    // Something this narrow is given time to pass: after 0.4 s the camera has not moved at all,
    // and after 0.6 s it has come in front.
    RunFrames(20, 0.02f);
    EXPECT_EQ(eye.position().z, -10);
    RunFrames(10, 0.02f);
    EXPECT_GT(eye.position().z, -5) << "it stays";

    post.object().SetPosition({0, 20, 0});
    RunFrames(100, 0.02f);
    // Now the post stands at the camera's own place, from z = -10.2 to -9.8, and the camera leaves
    // without the delay.
    post.object().SetPosition({0, 0, -10});
    Frame::Run(0.02f);
    EXPECT_GT(eye.position().z, -9.7f) << "the camera is never inside of one";
}

TEST_F(CameraTest, ProtectionStaysWhereItSeesThePlayerBelowALedge) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.offset = {0, 3, -8};
    camera.aim.offset = {0, 2, 0};
    camera.object().Add<CameraProtection>();
    // The line from the camera down to the aim is at y = 2.19 where the ledge ends, at z = -1.5.
    // That is 0.11 below its underside at 2.3, so the view is narrow but free.
    MakeBox("Ledge", {0, 2.8f, 0}, {8, 1, 3});
    RunFrames(5, 0.02f);
    EXPECT_LT(Distance(eye.position(), camera.offset), 0.1f);
}

TEST_F(CameraTest, ProtectionFollowsThePlayerIntoARoomAndStaysThere) {
    auto& camera = MakeView<FollowCamera>("Follow");
    camera.damping = 0;
    camera.offset = {0, 3, -8};
    camera.aim.offset = {0, 2, 0};
    camera.object().Add<CameraProtection>();
    // At its near face, z = -2.8, the line of sight is at y = 2.35, just above the underside at
    // 2.3. It is blocked there, and the camera comes inside.
    MakeBox("Lintel", {0, 2.8f, -3}, {8, 1, 0.4f});
    RunFrames(5, 0.02f);
    EXPECT_GT(eye.position().z, -3);

    MakeBox("Wall", {0, 0, -5}, {20, 20, 0.4f});
    MakeBox("Beam", {0, 2.8f, 0}, {8, 1, 3});
    // Each frame is checked, since a camera that leaps to and fro could still be in the right
    // place at the end.
    for (int i = 0; i < 20; ++i) {
        Frame::Run(0.02f);
        EXPECT_GT(eye.position().z, -1.5f) << "it does not leap in and out";
    }
}

TEST_F(CameraTest, FramingKeepsItsDirection) {
    auto& camera = MakeView<FramingCamera>("Framing");
    // The direction comes from the camera's own object. Although it has a lookAt too, following
    // must not change the pitch of 50.
    camera.object().SetRotation(Quaternion::FromEuler({50, 0, 0}));
    for (int i = 0; i < 100; ++i) {
        player.SetPosition(player.position() + Vector3{0.05f, 0, 0});
        Frame::Run(0.02f);
    }
    RunFrames(50, 0.02f);
    // The middle of the viewport is {0.5, 0.5}, and the third value is the distance to the player.
    // A second without movement lets the damping catch up.
    EXPECT_LT(Distance(eye.Get<Camera>()->WorldToViewport(player.position()), {0.5f, 0.5f, 10}), 0.01f);
    EXPECT_NEAR(eye.rotation().euler().x, 50, 0.01);
}

TEST_F(CameraTest, OnlyProtectedCamerasKeepWhatTheyFollowInSight) {
    Camera& camera = *eye.Get<Camera>();
    SceneObject& view = MakeView<FollowCamera>("View").object();
    RunFrames(10, 0.1f);
    EXPECT_EQ(camera.hole.radius, 0) << "a film";
    view.Add<CameraProtection>();
    Frame::Run(0.1f);
    const float first = camera.hole.radius;
    RunFrames(10, 0.1f);
    EXPECT_GT(first, 0);
    EXPECT_GT(camera.hole.radius, first) << "it grows";
    EXPECT_LT(Distance(camera.hole.place, player.position()), 2);
    // With its layer taken from the camera the player is no longer drawn. The hole closes, while
    // fading what is near remains a matter of its own.
    player.layer = 8;
    camera.layers.Remove(player.layer);
    RunFrames(10, 0.1f);
    EXPECT_EQ(camera.hole.radius, 0) << "the player is hidden";
    EXPECT_GT(camera.hole.fadeRadius, 0) << "a photo, from behind the player";
    // Just 0.1 behind the player and at 1.6, the camera is practically in the head. The frames
    // give the damping time to get there.
    view.Get<FollowCamera>()->offset = {0, 1.6f, -0.1f};
    RunFrames(50, 0.1f);
    EXPECT_EQ(camera.hole.fadeRadius, 0) << "through the player's own eyes";
}

TEST_F(CameraTest, ShakesLeaveNoTrace) {
    SceneObject& still = MakeAt("Still", {1.1f, 2.2f, 3.3f});
    SceneObject& moving = MakeAt("Moving", {0, 0, 0});
    float farthest = 0;
    for (int i = 0; i < 100; ++i) {
        // A shake of 0.5 s starts every 0.14 s, so up to four overlap. The last one starts in
        // frame 56 and is over well before the end.
        if (i % 7 == 0 && i < 60) Shake::Start(still, {0.2f, 0.2f, 0}, 0.5f);
        if (i == 20) Shake::Start(moving, {0.2f, 0, 0}, 0.5f);
        // The object is moved while it shakes, and the shake must neither undo the move nor leave
        // its own offset in it.
        moving.SetPosition({0, 0, static_cast<float>(i)});
        Frame::Run(0.02f);
        farthest = std::max(farthest, Distance(still.position(), {1.1f, 2.2f, 3.3f}));
    }
    EXPECT_GT(farthest, 0.1f);
    EXPECT_LT(farthest, 1);
    // The comparison is exact: adding an offset and subtracting it again could leave a rounding
    // error in 1.1.
    EXPECT_EQ(still.position().x, 1.1f);
    EXPECT_EQ(still.position().y, 2.2f);
    EXPECT_EQ(moving.position(), (Vector3{0, 0, 99}));
}

}  // namespace engine::camera_test
