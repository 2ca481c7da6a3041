// How players turn and zoom their cameras.
#include <gtest/gtest.h>

#include "engine/camera/CameraProtection.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/render/Camera.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/camera/SpaceLookCams.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "support/Fingers.h"

namespace game {

namespace {

class GameCamerasTest : public testing::Test {
protected:
    InputController& input = MakeAt("Input", {}).Add<InputController>();
    SceneObject& player = MakeAt("Player", {});
    FreeLookCam& cam = *Templates::Instantiate<FreeLookCam>("World/PlayerCamera");
    FreeLookCamera& rig = *cam.camFreeLook;

    GameCamerasTest() {
        input.SetAllowInput(true);
        player.tag = "Player";
        cam.SetFollowTarget(&player, true);
        RunFrames(2, 0.02f);
    }
    float heading() const { return cam.camera->object().rotation().euler().y; }

    void Pinch(float p_from, float p_to) {
        SetFingers(p_from, true);
        SetFingers(p_to, true);
        SetFingers(p_to, false);
    }
    static void SetFingers(float p_distance, bool p_isDown) {
        for (const int finger : {1, 2}) Input::SetFinger(finger, ToScreen({(static_cast<float>(finger) - 1.5f) * p_distance, 0}), p_isDown);
        Frame::Run(0.02f);
    }
};

TEST_F(GameCamerasTest, ZoomKeepsToItsRange) {
    cam.SetZoom(20);
    EXPECT_EQ(cam.zoom, 12);
    cam.SetZoom(20, true);
    EXPECT_EQ(rig.orbits[1].radius, 20);
    cam.SetZoomMinMax(6, 10);
    EXPECT_EQ(cam.zoom, 10);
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
    Pinch(200, 120);
    EXPECT_NEAR(cam.zoom, 6.4f, 0.01f) << "40 % of the way to the nearest";
    cam.SetZoom(8);
    Pinch(400, 600);
    EXPECT_NEAR(cam.zoom, 10, 0.01f);
}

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
    RunFrames(20, 0.02f);
    DragFinger({220, 0}, {400, 0});
    EXPECT_FALSE(cam.isMouseFreeLook) << "this one rests on something";
    LiftFinger({400, 0});

    DragFinger({200, 0}, {700, 0}, 10);
    EXPECT_TRUE(cam.isMouseFreeLook);
    RunFrames(30, 0.02f);
    EXPECT_NEAR(AngleBetween(before, heading()), 80, 15);
    const float turned = heading();
    input.SetHasActiveObject(true);
    DragFinger({700, 0}, {200, 0});
    EXPECT_FALSE(cam.isMouseFreeLook);
    RunFrames(30, 0.02f);
    EXPECT_NEAR(AngleBetween(turned, heading()), 0, 1);
}

TEST_F(GameCamerasTest, ComesAsNearAsThroughHisEyes) {
    const SceneObject& eye = cam.camera->object();
    cam.SetZoomMinMax(1, 12);
    cam.SetZoom(1);
    RunFrames(60, 0.02f);
    EXPECT_LT(Distance(eye.position(), player.position()), 0.2f);
    cam.object().SetActive(false);
    cam.object().SetActive(true);
    RunFrames(60, 0.02f);
    EXPECT_LT(Distance(eye.position(), player.position()), 0.2f) << "it stays there while another camera has been on";
    EXPECT_FALSE(cam.camera->layers.Has(LayerHelper::LAYER_MAIN_PLAYER)) << "he sees his own head from inside";

    const float before = heading();
    DragFinger({200, 0}, {700, 0}, 10);
    LiftFinger({700, 0});
    RunFrames(2, 0.02f);
    const float turned = heading();
    EXPECT_NEAR(AngleBetween(before, turned), 80, 15);

    cam.SetZoom(8);
    RunFrames(60, 0.02f);
    EXPECT_GT(Distance(eye.position(), player.position()), 7);
    EXPECT_TRUE(cam.camera->layers.Has(LayerHelper::LAYER_MAIN_PLAYER));
    EXPECT_NEAR(AngleBetween(turned, heading()), 0, 2) << "it looks elsewhere than he did";
}

TEST_F(GameCamerasTest, FieldOfViewComesBack) {
    cam.ReverseCameraFOV();
    EXPECT_EQ(rig.fieldOfView, 50);
    cam.SwitchCameraFOV(30);
    cam.SwitchCameraFOV(20);
    EXPECT_EQ(cam.camera->fieldOfView, 20);
    cam.ReverseCameraFOV();
    EXPECT_EQ(rig.fieldOfView, 50);
}

TEST(SpaceLookCamTest, LooksDownSteeplyFromAfar) {
    auto& cam = MakeAt("Camera", {}).Add<SpaceLookCam2D>();
    for (const auto& [zoom, tilt] : {std::pair{4.f, 50.f}, {6.f, 70.f}, {8.f, 90.f}, {12.f, 90.f}}) {
        cam.SetZoom(zoom);
        EXPECT_NEAR(cam.object().forward().y, -std::sin(tilt / DEGREES), 1e-4f) << zoom;
    }
}

}  // namespace

}  // namespace game
