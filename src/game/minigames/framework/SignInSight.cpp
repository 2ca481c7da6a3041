#include "game/minigames/framework/SignInSight.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(SignInSight)

void SignInSight::OnConstraint() {
    constexpr float DISTANCE = 3;                               // metres from the camera
    constexpr float LEFT = -0.5f, BOTTOM = -0.42f, TOP = 0.8f;  // what the controls leave free; the screen ends at -1 and 1
    constexpr float EDGE = 0.88f, CORNER = 0.6f;                // at the sides, an arrow stays below the coins
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const SceneObject& eye = camera->object();
    const Vector3 place = object().parent()->ToWorld(offset), seen = eye.ToLocal(place);
    const float height = std::tan(camera->fieldOfView / 2 / DEGREES), width = height * camera->aspect();
    const float depth = std::max(seen.z, camera->nearest);  // what is behind the camera lies far beyond the edge
    const Vector2 wanted{seen.x / (depth * width), seen.y / (depth * height)};
    const bool isRoomy = pointer && wanted.y > 0;  // an arrow fits above the stick and beside the menus
    const Vector2 shown{std::clamp(wanted.x, isRoomy ? -EDGE : LEFT, isRoomy ? EDGE : lowerRight),
                        std::clamp(wanted.y, BOTTOM, std::abs(wanted.x) > EDGE ? CORNER : TOP)};
    const bool isInSight = shown.x == wanted.x && shown.y == wanted.y;
    object().SetPosition(isInSight && pointer ? place : eye.ToWorld(Vector3{shown.x * width, shown.y * height, 1} * DISTANCE));
    if (offScreenOnly) offScreenOnly->SetActive(std::max(std::abs(wanted.x), std::abs(wanted.y)) > 1);
    if (!pointer) return;
    const float turn = isInSight ? 0 : std::atan2((wanted.x - shown.x) * width, (shown.y - wanted.y) * height) * DEGREES;
    pointer->SetLocalRotation(Quaternion::FromEuler({0, 0, turn}));
}

}  // namespace game
