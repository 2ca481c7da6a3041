/*
 * Checks how the restaurant's camera turns when the player sits, gets up or drags a finger. Each
 * test changes the scene and then watches the heading frame by frame, so that a sudden leap fails
 * even if the final heading is right. The fixture lets the camera settle for a second first.
 */
#include "game/minigames/restaurant/RestaurantCamera.h"

#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "support/Bodies.h"
#include "support/Fingers.h"

namespace game::restaurant::restaurant_camera_test {

class RestaurantCameraTest : public testing::Test {
protected:
    SceneObject& player = MakeAt("Player", {});
    RestaurantCameraControl& control = MakeAt("Room", {}).Add<RestaurantCameraControl>();
    FreeLookCam& cam = *Templates::Instantiate<FreeLookCam>("World/PlayerCamera");

    RestaurantCameraTest() {
        MakeAt("Input", {}).Add<InputController>();
        player.tag = "Player";
        control.LookCam = &cam;
        control.SetInitLookCam(player);
        RunFrames(50, 0.02f);
    }

    // Runs two seconds. AngleBetween compares headings around the circle, so passing from 359 to 1
    // is no leap.
    void ExpectToTurnSmoothly(float p_heading) {
        constexpr float MOST = 30;  // degrees from one picture to the next
        for (int i = 0; i < 100; ++i) {
            const float before = cam.lookAngle();
            Frame::Run(0.02f);
            EXPECT_LT(std::abs(AngleBetween(before, cam.lookAngle())), MOST) << "frame " << i;
        }
        EXPECT_NEAR(AngleBetween(cam.lookAngle(), p_heading), 0, 5);
    }
};

TEST_F(RestaurantCameraTest, ItDoesNotLeapWhenSomebodySitsDownOrStartsWork) {
    SceneObject& chair = MakeAt("Chair", {0, 0, -8});  // with the room in front of it
    chair.SetRotation(Quaternion::FromEuler({0, 90, 0}));
    player.SetPlace(chair.position(), chair.rotation());
    control.LookAtMeal(chair);
    ExpectToTurnSmoothly(150);
    player.SetPosition({0, 0, 4});
    ExpectToTurnSmoothly(0);
}

TEST_F(RestaurantCameraTest, ItStaysWhereThePlayerTurnsIt) {
    InputController::instance->SetAllowInput(true);
    control.LookAtMeal(MakeAt("Chair", {0, 0, -8}));
    RunFrames(10, 0.02f);
    DragFinger({200, 0}, {-300, 0}, 10);
    // The finger rests for a second before the heading is read, so lifting it must neither add a
    // turn nor bring back the view of the meal.
    RunFrames(50, 0.02f);
    const float turned = cam.lookAngle();
    LiftFinger({-300, 0});
    ExpectToTurnSmoothly(turned);
}

}  // namespace game::restaurant::restaurant_camera_test
