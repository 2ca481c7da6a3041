/*
 * Steers the camera that follows the player through a restaurant. LookAtMeal, LookIntoCorner and
 * the worktop test in OnFrame only set goals, a heading or isRising, and OnFrame moves the camera
 * part of the way to them in each frame. As soon as the player turns the camera, both goals are
 * dropped, so the two don't pull against each other.
 */
#include "game/minigames/restaurant/RestaurantCamera.h"

#include <cmath>
#include <utility>

#include "engine/camera/CameraBrain.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/core/DbLog.h"

namespace game::restaurant {

REGISTER(RestaurantCameraControl)
REGISTER(RestaurantCharacterInput)

void RestaurantCameraControl::SetInitLookCam(SceneObject& p_player) {
    constexpr float FARTHEST = 12, DAMPING = 0.3f;
    LookCam->SetFollowTarget(&p_player, true);
    LookCam->SetFollowDampSpeed(DAMPING);
    LookCam->SetZoomMinMax(LookCam->zoomMin, FARTHEST);
    LookCam->JumpBehind(p_player);
    DbLog::Log(Text("SetInitLookCam: ", LookCam->enabled ? "True" : "False"));
}

void RestaurantCameraControl::LookAcross() {
    constexpr float TILT = 25;  // degrees
    LookCam->SetTiltAngle(TILT);
}

void RestaurantCameraControl::OnFrame() {
    constexpr float WORKTOP = 3, SHOULDER = 0.4f;  // metres: cooks stand beyond this z; a shift with which the camera keeps its heading
    const bool isNowAtWork = LookCam->GetFollowTargetPosition().z > WORKTOP;
    // True only in the frame in which the target crosses the line, so the heading is set once and
    // cooks can still look elsewhere. The exchange has already stored the new value, which the
    // lines below read. Walking away drops an unfinished turn and raises the camera instead.
    if (std::exchange(isAtWork, isNowAtWork) != isNowAtWork) {
        LookCam->camFreeLook->shoulder = isAtWork ? SHOULDER : 0;
        if (isAtWork) LookCam->DoRecenterTilt();
        heading = isAtWork ? std::optional(0.f) : std::nullopt;
        isRising = !isAtWork;
    }
    if (isTurnedByPlayer()) {
        heading.reset();
        isRising = false;
    }
    if (heading) Turn();
    if (isRising) Rise();
}

bool RestaurantCameraControl::isTurnedByPlayer() const {
    const InputController& input = *InputController::instance;
    return LookCam->isMouseFreeLook || input.GetInputRightHorizontal() != 0 || input.GetInputRightVertical() != 0;
}

constexpr float SECONDS = 0.8f;

void RestaurantCameraControl::Turn() {
    constexpr float CLOSE = 3;  // degrees
    const float left = AngleBetween(LookCam->lookAngle(), *heading);
    // Takes a share of the angle that is left, so the turn slows down towards its goal and needs
    // the limit below to end.
    LookCam->SetLookAngle(LookCam->lookAngle() + left * DampingPart(SECONDS, Clock::delta()));
    if (std::abs(left) < CLOSE) heading.reset();
}

// Raises the camera until it looks across the room, since raised hands over guests are out of the picture from above.
void RestaurantCameraControl::Rise() {
    constexpr float CLOSE = 0.02f;
    float& height = LookCam->camFreeLook->vertical.value;
    // LookAcross sets the final height at once. That is used to measure the way, and then the
    // height goes back to the start plus a part of it.
    const float start = height;
    LookAcross();
    const float left = height - start;
    height = start + left * DampingPart(SECONDS, Clock::delta());
    isRising = std::abs(left) > CLOSE;
}

void RestaurantCharacterInput::SetRaycast(LayerMask p_layerMask, float p_distance) {
    raycastMask = p_layerMask;
    if (p_distance > 0) raycastRange = p_distance;
}

static constexpr Vector3 MIDDLE{0, 0, -4};  // of the area where the guests are

void RestaurantCameraControl::LookAtMeal(const SceneObject& p_chair) {
    constexpr float SIDE = 60;  // degrees
    const bool isRoomOnTheRight = p_chair.ToLocal(MIDDLE).x > 0;
    // A chair at 90 degrees with the middle on its right gives a heading of 30.
    heading = p_chair.rotation().euler().y + (isRoomOnTheRight ? -SIDE : SIDE);
    isRising = true;
}

// From behind, curtains and plants would cover the player.
void RestaurantCameraControl::LookIntoCorner(const SceneObject& p_player) {
    constexpr float SIDE = 5.5f, FRONT = 2.5f;  // metres from the middle
    const Vector3 offset = p_player.position() - MIDDLE;
    // A player at x 6, z -7 is 6 m to the side and 3 m to the front of the middle, so both limits
    // are passed, and the camera turns to look from the middle towards them.
    if (std::abs(offset.x) > SIDE && -offset.z > FRONT) heading = Quaternion::Looking(offset.flat()).euler().y;
}

void RestaurantCameraControl::ShowFrom(const Ref<SceneObject>& p_view) {
    // Both are off while a fixed view is shown, so that following the player doesn't move the
    // camera away from it.
    LookCam->enabled = LookCam->camBrain->enabled = !p_view;
    if (p_view) LookCam->camBrain->object().SetPlace(p_view->position(), p_view->rotation());
}

}  // namespace game::restaurant
