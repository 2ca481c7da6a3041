/*
 * Turns signs to the camera after each frame's other updates, switches the two loader sprites
 * together, and hides objects whose time is up.
 */
#include "game/minigames/restaurant/RestaurantSigns.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game::restaurant {

REGISTER(WorldSpaceUIHandler)
REGISTER(LoaderUIHandler)
REGISTER(SelfHide)

void WorldSpaceUIHandler::OnStart() { SetCamera(cam ? cam : Ref<Camera>(Camera::Main())); }

void WorldSpaceUIHandler::SetCamera(const Ref<Camera>& p_cam) {
    if (!p_cam) return;
    cam = p_cam;
    UpdateCameraDirection();
}

// Signs are read from behind: their front is at -z.
void WorldSpaceUIHandler::UpdateCameraDirection() {
    if (!isFollow || !cam) return;
    const SceneObject& eye = cam->object();
    // Takes its upward direction from the camera, so the sign looks upright even when the camera
    // is tilted.
    object().SetRotation(Quaternion::Looking(eye.position() - object().position(), eye.rotation() * Vector3::UP));
    if (isLimit) {
        Quaternion tilted = object().localRotation();
        // This is a quaternion component and not an angle: for a pure tilt, 0.1 is about 11.5
        // degrees.
        tilted.x = std::clamp(tilted.x, minX, maxX);
        object().SetLocalRotation(tilted);
    }
    // The half turn follows the limit, which therefore applies to the rotation before it is turned
    // round.
    object().SetLocalRotation(object().localRotation() * Quaternion::FromEuler({0, 180, 0}));
}

void LoaderUIHandler::ShowLoader(bool p_show) {
    greenSprite->object().SetActive(p_show);
    whiteSprite->object().SetActive(p_show);
}

void SelfHide::OnFrame() {
    ActiveTime += Clock::delta();
    if (ActiveTime > MaxTime) object().SetActive(false);
}

}  // namespace game::restaurant
