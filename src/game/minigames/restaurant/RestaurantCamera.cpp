#include "game/minigames/restaurant/RestaurantCamera.h"

#include "engine/camera/CameraBrain.h"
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

void RestaurantCameraControl::ShowFrom(const Ref<SceneObject>& p_view) {
    LookCam->enabled = LookCam->camBrain->enabled = !p_view;
    if (p_view) LookCam->camBrain->object().SetPlace(p_view->position(), p_view->rotation());
}

}  // namespace game::restaurant
