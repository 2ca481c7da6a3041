#include "game/minigames/restaurant/RestaurantSigns.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game::restaurant {

REGISTER(WorldSpaceUIHandler)
REGISTER(SignInSight)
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
    object().SetRotation(Quaternion::Looking(eye.position() - object().position(), eye.rotation() * Vector3::UP));
    if (isLimit) {
        Quaternion tilted = object().localRotation();
        tilted.x = std::clamp(tilted.x, minX, maxX);
        object().SetLocalRotation(tilted);
    }
    object().SetLocalRotation(object().localRotation() * Quaternion::FromEuler({0, 180, 0}));
}

void SignInSight::OnLateFrame() {
    constexpr float DISTANCE = 3;                                              // metres from the camera
    constexpr float LEFT = -0.5f, RIGHT = 0.76f, BOTTOM = -0.42f, TOP = 0.8f;  // what the controls leave free; the screen ends at -1 and 1
    constexpr float EDGE = 0.88f;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const SceneObject& eye = camera->object();
    const Vector3 place = object().parent()->ToWorld(offset), seen = eye.ToLocal(place);
    const float height = std::tan(camera->fieldOfView / 2 / DEGREES), width = height * camera->aspect();
    const float depth = std::max(seen.z, camera->nearest);  // what is behind the camera lies far beyond the edge
    const Vector2 wanted{seen.x / (depth * width), seen.y / (depth * height)};
    const bool isRoomy = pointer && wanted.y > 0;  // an arrow fits above the stick and beside the menus
    const Vector2 shown{std::clamp(wanted.x, isRoomy ? -EDGE : LEFT, isRoomy ? EDGE : RIGHT), std::clamp(wanted.y, BOTTOM, TOP)};
    const bool isInSight = shown.x == wanted.x && shown.y == wanted.y;
    object().SetPosition(isInSight ? place : eye.ToWorld(Vector3{shown.x * width, shown.y * height, 1} * DISTANCE));
    if (!pointer) return;
    const float turn = isInSight ? 0 : std::atan2((wanted.x - shown.x) * width, (shown.y - wanted.y) * height) * DEGREES;
    pointer->SetLocalRotation(Quaternion::FromEuler({0, 0, turn}));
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
