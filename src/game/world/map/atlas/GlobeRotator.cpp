/*
 * Converts a drag across the screen into a rotation about an axis that lies across both the drag
 * and the view. The atlas uses the same calculation for its globe.
 */
#include "game/world/map/atlas/GlobeRotator.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(GlobeRotator)

Quaternion GlobeRotator::GetDragRotation(const Camera& p_camera, const Vector2& p_axes, float p_speed) {
    const SceneObject& eye = p_camera.object();
    const Vector3 drag = eye.right() * p_axes.x + eye.up() * p_axes.y;
    // Without movement there is no axis, and a zero vector cannot be normalized.
    if (drag == Vector3{}) return {};
    return Quaternion::About(Cross(drag, eye.forward()).normalized(), drag.length() * p_speed);
}

void GlobeRotator::OnFrame() {
    if (!Input::IsMouseHeld() || Input::IsMouseDown()) return;
    const Vector2 axes{Input::Axis("Mouse X"), Input::Axis("Mouse Y")};
    object().SetRotation(GetDragRotation(*Camera::Main(), axes, RotationSpeed) * object().rotation());
}

}  // namespace game
