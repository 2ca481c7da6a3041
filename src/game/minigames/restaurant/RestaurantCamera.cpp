#include "game/minigames/restaurant/RestaurantCamera.h"

#include "engine/camera/CameraBrain.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game::restaurant {

REGISTER(RestaurantCameraControl)
REGISTER(RestaurantCharacterInput)

bool RestaurantCharacterInput::CheckAllowMovement() const { return InputController::instance->isAllowInput; }

void RestaurantCameraControl::SetInitLookCam(SceneObject& p_player) {
    constexpr float FARTHEST = 12, DAMPING = 0.3f;
    LookCam->SetFollowTarget(&p_player, true);
    LookCam->SetFollowDampSpeed(DAMPING);
    LookCam->SetZoomMinMax(LookCam->zoomMin, FARTHEST);
    LookCam->JumpBehind(p_player);
}

void RestaurantCameraControl::ShowFrom(const Ref<SceneObject>& p_view) {
    LookCam->enabled = LookCam->camBrain->enabled = !p_view;
    if (p_view) LookCam->camBrain->object().SetPlace(p_view->position(), p_view->rotation());
}

}  // namespace game::restaurant
