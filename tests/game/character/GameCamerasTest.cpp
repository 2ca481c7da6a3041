// Rotating and zooming the player's camera.
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/camera/CameraProtection.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shapes.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/camera/SpaceLookCams.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "support/Bodies.h"
#include "support/Fingers.h"
#include "support/Pictures.h"

namespace game::game_cameras_test {

// Sets a player camera from its template onto a bare object that has no body or controls. Tests
// either call the camera directly or move fingers, wheel and stick, let frames pass, and then read
// the zoom, the rig's orbits or the place and heading of the real camera. Most effects take
// several frames to arrive, so a check right after an input would see the old view.
class GameCamerasTest : public testing::Test {
protected:
    InputController& input = MakeAt("Input", {}).Add<InputController>();
    SceneObject& player = MakeAt("Player", {});
    FreeLookCam& cam = *Templates::Instantiate<FreeLookCam>("World/PlayerCamera");
    FreeLookCamera& rig = *cam.camFreeLook;

    GameCamerasTest() {
        input.SetAllowInput(true);
        // Set before the camera gets its target, as first person is meant for players and not for
        // just anything that is followed.
        player.tag = "Player";
        cam.SetFollowTarget(&player, true);
        RunFrames(2, 0.02f);
    }
    // The compass direction of the view in degrees. It wraps around at a full turn, which is why
    // differences are taken with AngleBetween and not by subtraction.
    float heading() const { return cam.camera->object().rotation().euler().y; }

    // Takes three frames: both fingers down, both moved, both lifted. They lift in the same frame,
    // so no single finger is left that could count as a drag.
    void Pinch(float p_from, float p_to) {
        SetFingers(p_from, true);
        SetFingers(p_to, true);
        SetFingers(p_to, false);
    }
    static void SetFingers(float p_distance, bool p_isDown) {
        // Finger 1 gets -0.5 and finger 2 gets 0.5 of the distance: for 200 they are at x = -100
        // and 100, with the middle of the screen between them.
        for (const int finger : {1, 2}) Input::SetFinger(finger, ToScreen({(static_cast<float>(finger) - 1.5f) * p_distance, 0}), p_isDown);
        Frame::Run(0.02f);
    }
};

TEST_F(GameCamerasTest, ZoomKeepsToItsRange) {
    cam.SetZoom(20);
    EXPECT_EQ(cam.zoom, 12);
    cam.SetZoom(20, ZoomLimits::IGNORE);
    EXPECT_EQ(rig.orbits[1].radius, 20);
    // The new limits also apply to the zoom that is already set, which comes down to 10 at once.
    cam.SetZoomMinMax(6, 10);
    EXPECT_EQ(cam.zoom, 10);
    // One step of the wheel is worth 2. From 8, half a step leads to 7; 2.5 steps would lead to 3
    // and are stopped at 6; -2.5 steps would lead to 13 and are stopped at 10.
    for (const auto& [steps, zoom] : {std::pair{0.5f, 7.f}, {2.5f, 6.f}, {-2.5f, 10.f}}) {
        cam.SetZoom(8);
        Input::TurnWheel({0, steps * 10});  // the axis counts tenths
        RunFrames(2, 0.02f);
        EXPECT_NEAR(cam.zoom, zoom, 1e-4f) << steps;
    }
}

TEST_F(GameCamerasTest, PinchesZoom) {
    cam.SetZoom(8);
    Pinch(200, 150);
    EXPECT_EQ(cam.zoom, 8) << "too little to be meant";
    // The fingers end at 120 / 200 = 0.6 of their distance, so 0.4 of the way from 8 to the lower
    // limit 4 is covered: 8 - 0.4 * 4 = 6.4.
    Pinch(200, 120);
    EXPECT_NEAR(cam.zoom, 6.4f, 0.01f) << "40 % of the way to the nearest";
    cam.SetZoom(8);
    // Spreading to 600 / 400 = 1.5 covers half of the way to the upper limit 12, hence 10.
    Pinch(400, 600);
    EXPECT_NEAR(cam.zoom, 10, 0.01f);
}

TEST_F(GameCamerasTest, PinchesDoNotTurnIt) {
    const float before = heading();
    PutFinger({-100, -100});
    PutFinger({100, 100}, 1);
    DragFinger({-100, -100}, {-300, -300});
    // One finger stays down and moves on alone. Having been part of a pinch, it must not begin to
    // turn the camera.
    LiftFinger({100, 100}, 1);
    DragFinger({-300, -300}, {-400, -300});  // the two never lift at once
    EXPECT_GT(cam.zoom, 8);
    EXPECT_EQ(rig.vertical.value, 0.5f);
    EXPECT_NEAR(AngleBetween(before, heading()), 0, 0.01f);
}

// Orbit 0 is the highest and orbit 2 the lowest. On land the lowest stays at a fixed height,
// however far the zoom goes; in water it mirrors the highest, so a swimmer can be seen from below.
TEST_F(GameCamerasTest, WalkersAreNotSeenFromBelowTheGround) {
    cam.SetZoom(10);
    EXPECT_EQ(rig.orbits[0].height, 10);
    EXPECT_EQ(rig.orbits[2].height, cam.defaultPlayerCameraHeight);
    cam.SetCameraInWater(true);
    EXPECT_EQ(rig.orbits[2].height, -10);
}

TEST_F(GameCamerasTest, DragsTurnItAndTapsDoNot) {
    const float before = heading();
    TapAt({200, 0});
    EXPECT_FLOAT_EQ(heading(), before);

    DragFinger({200, 0}, {220, 0});
    EXPECT_FALSE(cam.isMouseFreeLook) << "a finger is never quite still";
    // After 0.4 s nearly in place the finger counts as resting, so even the long move that follows
    // does not turn the view until it has been lifted.
    RunFrames(20, 0.02f);
    DragFinger({220, 0}, {400, 0});
    EXPECT_FALSE(cam.isMouseFreeLook) << "this one rests on something";
    LiftFinger({400, 0});

    DragFinger({200, 0}, {700, 0}, 10);
    EXPECT_TRUE(cam.isMouseFreeLook);
    RunFrames(30, 0.02f);
    // The finger has moved by 500, and each unit turns the view by 0.2 degrees.
    EXPECT_NEAR(AngleBetween(before, heading()), 100, 1);
    const float turned = heading();
    // While the input has an active object, the same long drag must leave the camera alone.
    input.SetHasActiveObject(true);
    DragFinger({700, 0}, {200, 0});
    EXPECT_FALSE(cam.isMouseFreeLook);
    RunFrames(30, 0.02f);
    EXPECT_NEAR(AngleBetween(turned, heading()), 0, 1);
}

TEST_F(GameCamerasTest, ZoomsInToFirstPerson) {
    const SceneObject& eye = cam.camera->object();
    cam.SetZoomMinMax(1, 12);
    cam.SetZoom(1);
    RunFrames(60, 0.02f);
    EXPECT_LT(Distance(eye.position(), player.position()), 0.3f);
    // Switching the camera off and on again must not reset the zoom or bring the player's own
    // layer back into the picture.
    cam.object().SetActive(false);
    cam.object().SetActive(true);
    RunFrames(60, 0.02f);
    EXPECT_LT(Distance(eye.position(), player.position()), 0.3f) << "it stays there while another camera has been on";
    EXPECT_FALSE(cam.camera->layers.Has(LayerHelper::LAYER_MAIN_PLAYER)) << "the camera is inside the player's head";

    const float before = heading();
    DragFinger({200, 0}, {700, 0}, 10);
    LiftFinger({700, 0});
    RunFrames(2, 0.02f);
    const float turned = heading();
    EXPECT_NEAR(AngleBetween(before, turned), 100, 1);

    cam.SetZoom(8);
    RunFrames(60, 0.02f);
    EXPECT_GT(Distance(eye.position(), player.position()), 7);
    EXPECT_EQ(rig.vertical.value, 0.5f) << "as high as it was";
    EXPECT_TRUE(cam.camera->layers.Has(LayerHelper::LAYER_MAIN_PLAYER));
    EXPECT_NEAR(AngleBetween(turned, heading()), 0, 2) << "the view has kept its direction";
}

// Puts the player behind all that grows or stands about in realms: right behind it, and where it is close to the camera.
TEST_F(GameCamerasTest, PlayersAreSeenBehindAllScenery) {
    constexpr float LEAST = 0.2f;  // of the player, whose legs may be hidden
    const Color pink{1, 0, 1, 1};
    auto& body = MakeAt("Body", {0, 0.9f, 0}, player).Add<MeshRenderer>();
    body.object().layer = LayerHelper::LAYER_MAIN_PLAYER;
    body.mesh = std::make_shared<Mesh>(Shapes::Box({0.6f, 1.7f, 0.4f}));
    // Unlit keeps the colour free of light and shadow, so the pixels of the player can be told by
    // comparing them with pink.
    body.OwnMaterial().shader = "Unlit";
    body.OwnMaterial().color = pink;
    MakeFloor();
    Screen::quality = 0;
    // Counts the pixels of the player in a small picture. Drawing is released for the picture
    // alone and held again afterwards, through the long runs of frames in between.
    const auto countSeen = [&](const std::string& p_name) {
        Screen::isHeld = false;
        const Image picture = TakePicture(p_name, 160, 90);
        Screen::isHeld = true;
        int count = 0;
        for (int x = 0; x < picture.width; ++x)
            for (int y = 0; y < picture.height; ++y) count += Difference(picture.At(x, y), pink) < 0.02f;
        return static_cast<float>(count);
    };
    for (const std::string folder : {"World/Arctic", "World/Desert", "World/Forest", "World/Nature", "World/Outdoors", "World/Town/Props"})
        for (const std::string& file : Files::List(Text("assets/Templates/", folder), "*.json")) {
            // Cuts the folder and the extension off: what stands between the last slash and the
            // last dot is the name of the template.
            const std::string name = file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1);
            if (Contains(std::array{"Landscape", "Door", "Lamp"}, name)) continue;  // a whole realm, nobody stands behind it, banners at a post
            SceneObject& thing = Templates::Find(Text(folder, "/", name))->Instantiate();
            float end = 0;
            // Finds how far the thing reaches along z, so that the player is put just beyond it
            // whatever its size: for 2 the places are at 2.6 and 7.
            for (const Ref<MeshRenderer>& part : thing.GetAllInChildren<MeshRenderer>()) end = std::max(end, part->bounds().max.z);
            for (const float distance : {0.6f, 5.f}) {
                player.SetPosition({0, 0, end + distance});
                cam.ForceCameraPostion(player.position() + Vector3{0, 3, -cam.zoom}, {});
                RunFrames(50, 0.02f);
                const float seen = countSeen(Text("behind_", name, distance > 1 ? "_far" : ""));
                // The second picture is taken from the same place without the thing. Comparing the
                // two cancels out how large the player appears at this distance.
                thing.SetActive(false);
                EXPECT_GE(seen, countSeen("behind_nothing") * LEAST) << name << ", " << distance << " m away";
                thing.SetActive(true);
            }
            thing.Destroy();
            Frame::Run(0.02f);
        }
    // A static setting that outlives this test; later ones would otherwise run with the screen
    // still held.
    Screen::isHeld = false;
}

TEST_F(GameCamerasTest, OnlyPlayersHaveEyes) {
    cam.SetZoomMinMax(1, 12);
    cam.SetZoom(1);
    // A point in space has no head to look out of, so the view stays outside although the zoom
    // would be close enough. The player brings first person back without a new zoom.
    cam.SetFollowTarget(Vector3{5, 0, 0}, true);
    EXPECT_FALSE(cam.isFirstPersonView);
    cam.SetFollowTarget(&player, true);
    EXPECT_TRUE(cam.isFirstPersonView);
}

// The camera changes this layer itself for first person, but it must not put it back each frame
// against the wish of other code.
TEST_F(GameCamerasTest, OthersMayHideThePlayer) {
    cam.camera->layers.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    RunFrames(2, 0.02f);
    EXPECT_FALSE(cam.camera->layers.Has(LayerHelper::LAYER_MAIN_PLAYER));
}

TEST_F(GameCamerasTest, KnowsHowFarAwayItIs) {
    player.SetPosition({100, 0, 0});
    // Gives the camera a second to catch up. A distance taken to the old place would be about 100.
    RunFrames(50, 0.02f);
    EXPECT_NEAR(cam.cameraZoomDistance(), 8.3f, 0.1f);
}

TEST_F(GameCamerasTest, BeginsBehindThePlayerUnlessAHouseStandsThere) {
    MakeBox("House", {0, 3, -2}, {8, 6, 2});
    // Turned by 180 the player has free space behind, and the camera goes there. Turned by 0 the
    // house is behind, from z = -3 to -1, so the camera looks from the side. The distance shows
    // that it has not simply been pushed up close.
    for (const auto& [turn, expected] : {std::pair{180.f, 180.f}, {0.f, 90.f}}) {
        player.SetRotation(Quaternion::FromEuler({0, turn, 0}));
        cam.JumpBehind(player);
        RunFrames(5, 0.02f);
        EXPECT_NEAR(AngleBetween(expected, heading()), 0, 1);
        EXPECT_GT(cam.cameraZoomDistance(), 7);
    }
}

TEST_F(GameCamerasTest, TurnsAsideWhenAPlayerGetsOutInFrontOfHighCargo) {
    MakeBox("Cargo", {0, 1.5f, -1}, {1, 3, 1});
    cam.MoveOutsideCockpit(player);
    RunFrames(50, 0.02f);
    // Either side will do, hence the absolute value.
    EXPECT_NEAR(std::abs(heading()), 90, 1);
    EXPECT_GT(cam.cameraZoomDistance(), 7);
}

TEST_F(GameCamerasTest, OnlyWhoSitsInALowRoomIsTurnedToWhereTheyFace) {
    player.SetRotation(Quaternion::FromEuler({0, 90, 0}));
    // The high room has to come first: its expected 0 is the heading from the start, which the low
    // one changes to 90.
    for (const bool isLow : {false, true}) {
        cam.hidesPlayer = isLow;
        RunFrames(2, 0.02f);
        cam.MoveOntoSeat(player, false);
        RunFrames(50, 0.02f);
        EXPECT_NEAR(heading(), isLow ? 90 : 0, 1);
    }
    cam.MoveOntoSeat(player, true);
    RunFrames(50, 0.02f);
    EXPECT_NEAR(heading(), 270, 1) << "from the foot of a bed";
    cam.MoveOffSeat(player);
    RunFrames(50, 0.02f);
    EXPECT_NEAR(heading(), 90, 1);
}

TEST_F(GameCamerasTest, AimsBelowALowCeilingUnlessThePlayerSwims) {
    cam.aim = FreeLookCam::AIM;
    MakeBox("Ceiling", {0, 2.3f, 0}, {9, 0.2f, 9});
    for (const bool isInWater : {false, true}) {
        cam.isInWater = isInWater;
        RunFrames(80, 0.02f);
        // The underside of the ceiling is at 2.3 - 0.1 = 2.2, and the aim keeps 0.45 below it. In
        // water the ceiling is disregarded.
        EXPECT_NEAR(rig.orbits[0].aim.offset.y, isInWater ? FreeLookCam::AIM : 1.75f, 0.02f);
    }
}

TEST_F(GameCamerasTest, AStickTurnsItUntilItIsLocked) {
    auto& stick = Make<InputComponentJoystick>(R"({ "InputComponentJoystick": { "id": "_joyRight" } })");
    cam.SetCameraRotationJoystick("_joyRight");
    Frame::Run(0);
    stick.x = 0.5f;
    stick.y = 0.5f;
    RunFrames(50, 0.02f);
    EXPECT_EQ(rig.vertical.value, 0.75f);
    cam.LockManualRotation(true);
    RunFrames(50, 0.02f);
    // Half a deflection for one second has turned it by 90 degrees. The stick is still deflected
    // during the second that follows, so without the lock it would be 180.
    EXPECT_NEAR(heading(), 90, 1);
}

TEST_F(GameCamerasTest, InSpaceAFingerPullsItRound) {
    // Both cameras would work on the same rig, so the usual one is switched off before the other
    // takes over.
    cam.enabled = false;
    cam.object().Add<SpaceLookCam3D>().camFreeLook = &rig;
    DragFinger({0, 0}, {-200, 100});
    RunFrames(30, 0.02f);
    // The finger has moved by -200, which at 0.2 degrees a unit makes 40 the other way; the 100
    // upwards adds 0.1 to the vertical value of 0.5.
    EXPECT_NEAR(heading(), 40, 1) << "as far as that has gone, however long it stays";
    EXPECT_NEAR(rig.vertical.value, 0.6f, 1e-3f);
}

TEST_F(GameCamerasTest, FieldOfViewComesBack) {
    cam.ReverseCameraFOV();
    EXPECT_EQ(rig.fieldOfView, 50);
    cam.SwitchCameraFOV(30);
    cam.SwitchCameraFOV(20);
    EXPECT_EQ(cam.camera->fieldOfView, 20);
    // Two switches need just one step back: it returns to the original 50 and not to the 30 in
    // between.
    cam.ReverseCameraFOV();
    EXPECT_EQ(rig.fieldOfView, 50);
}

// A player runs, jumps and crouches at random through narrow places, while the camera is rotated wildly.
class RoamingCameraTest : public testing::Test {
protected:
    // The camera and its player come with the scene, so they can be looked up only after it has
    // run for a moment.
    void Open(const std::string& p_scene) {
        ItemManager::Initialise();
        RunScene(p_scene);
        RunFrames(15, 1 / 30.f);
        cam = SceneObject::FindFirst<FreeLookCam>();
        player = cam->camFreeLook->follow;
    }

    void RoamFrom(const Vector3& p_place) {
        player->SetPlace(p_place, {});
        RunFrames(30, 1 / 30.f);
        // Up to 30 s with a new action every half second. It ends at the first failure, and as
        // HasFailure speaks for the whole test, the places that follow are then skipped too.
        for (int frame = 0; frame < 900 && !HasFailure(); ++frame) {
            if (frame % 15 == 0) DoAnything();
            Frame::Run(1 / 30.f);
            CheckCamera();
        }
    }

    Ref<FreeLookCam> cam;
    Ref<SceneObject> player;

private:
    // Sets each key to down or up, so none gets stuck. A third of the zooms is 1, for first
    // person, and the rest lie between 2 and 12. The rig is turned by writing its values, which
    // makes it jump further in one frame than a finger would.
    void DoAnything() {
        const auto between = [this](float p_least, float p_most) { return Lerp(p_least, p_most, static_cast<float>(dice() % 1001) / 1000); };
        for (const KeyCode key : {KeyCode::W, KeyCode::A, KeyCode::S, KeyCode::D, KeyCode::SPACE, KeyCode::LEFT_SHIFT})
            Input::PressKey(key, dice() % 3 == 0);
        cam->SetZoom(dice() % 3 == 0 ? 1 : between(2, 12));
        cam->camFreeLook->vertical.value = between(0, 1);
        cam->camFreeLook->horizontal.value = between(-90, 90);
    }

    void CheckCamera() {
        const Vector3 eye = cam->camera->object().position();
        const auto isSeen = [&](float p_height) {
            return !Physics::CastLine(player->ToWorld({0, p_height, 0}), eye, cam->camProtect->layers, Triggers::IGNORE);
        };
        SCOPED_TRACE(Text("he is at ", player->position(), " and the camera at ", eye));
        EXPECT_TRUE(HasRoom(eye, 0.16f)) << "as far as the corners of its picture";
        // The player counts as seen if one of six points from shin to head has a free line to the
        // camera. Only an unbroken run of more than 15 hidden frames, half a second, is a failure;
        // a single seen frame starts the count anew.
        hiddenFrames = std::ranges::any_of(std::array{0.35f, 0.5f, 0.75f, 1.f, 1.25f, 1.45f}, isSeen) ? 0 : hiddenFrames + 1;
        EXPECT_LE(hiddenFrames, 15) << "narrow things may pass in between";
    }

    bool HasRoom(const Vector3& p_place, float p_radius) const {
        return Physics::FindInSphere(p_place, p_radius, cam->camProtect->layers, Triggers::IGNORE).empty();
    }

    // The fixed seed makes a failure repeatable. The sequence runs on from one place to the next,
    // so each start gets other actions.
    std::mt19937 dice{1};
    int hiddenFrames = 0;
};

TEST_F(RoamingCameraTest, StaysOutOfWalls) {
    Open("Tests/Training");
    // Between walls, in front of the low ceiling, among the slopes, in the pool and under the ramp.
    for (const Vector3 place : {Vector3{-22, 0, 2}, {-12.5f, 0, -10}, {-15, 0, 19}, {11, -2, 13}, {18, 0, 38}}) RoamFrom(place);
}

// The tilt grows by 10 degrees for each unit of zoom, from 50 at 4 up to 90 at 8, and stays there:
// at 12 the camera still looks straight down, with a forward y of -1.
TEST(SpaceLookCamTest, LooksDownSteeplyFromAfar) {
    auto& cam = MakeAt("Camera", {}).Add<SpaceLookCam2D>();
    for (const auto& [zoom, tilt] : {std::pair{4.f, 50.f}, {6.f, 70.f}, {8.f, 90.f}, {12.f, 90.f}}) {
        cam.SetZoom(zoom);
        EXPECT_NEAR(cam.object().forward().y, -std::sin(tilt / DEGREES), 1e-4f) << zoom;
    }
}

}  // namespace game::game_cameras_test
