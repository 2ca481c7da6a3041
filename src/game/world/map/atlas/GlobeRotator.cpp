#include "game/world/map/atlas/GlobeRotator.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(GlobeRotator)

// A finger that has just come down seems to have moved from where the last one lifted.
Quaternion GlobeRotator::GetDragRotation(const Camera& p_camera, float p_speed) {
    const SceneObject& eye = p_camera.object();
    const Vector3 drag = eye.right() * Input::Axis("Mouse X") + eye.up() * Input::Axis("Mouse Y");
    if (Input::IsMouseDown() || drag == Vector3{}) return {};
    return Quaternion::About(Cross(drag, eye.forward()).normalized(), drag.length() * p_speed);
}

void GlobeRotator::OnFrame() {
    if (Input::IsMouseHeld()) object().SetRotation(GetDragRotation(*Camera::Main(), RotationSpeed) * object().rotation());
}

}  // namespace game
