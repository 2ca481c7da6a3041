#include "game/minigames/restaurant/RestaurantCamera.h"

#include "engine/camera/CameraBrain.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(RestaurantCameraControl)
REGISTER(RestaurantCharacterInput)

void RestaurantCameraControl::SetInitLookCam(SceneObject& p_player) {
    constexpr float FARTHEST = 12, DAMPING = 0.3f;
    LookCam->SetFollowTarget(&p_player, true);
    LookCam->SetFollowDampSpeed(DAMPING);
    LookCam->SetZoomMinMax(LookCam->zoomMin, FARTHEST);
    LookCam->JumpBehind(p_player);
}

void RestaurantCameraControl::LookAcross() {
    constexpr float TILT = 25;  // degrees
    LookCam->SetTiltAngle(TILT);
}

void RestaurantCameraControl::OnFrame() {
    constexpr float KITCHEN = 0.7f, SHOULDER = 0.4f;  // where it begins on the z-axis; metres, with which the camera trails nobody
    LookCam->camFreeLook->shoulder = LookCam->GetFollowTargetPosition().z > KITCHEN ? SHOULDER : 0;
}

void RestaurantCameraControl::ShowFrom(const Ref<SceneObject>& p_view) {
    LookCam->enabled = LookCam->camBrain->enabled = !p_view;
    if (p_view) LookCam->camBrain->object().SetPlace(p_view->position(), p_view->rotation());
}

}  // namespace game::restaurant
