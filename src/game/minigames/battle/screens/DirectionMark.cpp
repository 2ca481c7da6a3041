/*
 * Turns a mark towards a target by comparing two horizontal headings, the camera's and the way's,
 * and hides it when its time or one of its objects is gone.
 */
#include "game/minigames/battle/screens/DirectionMark.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/ui/Sprite.h"

namespace game::battle {

REGISTER(DirectionMark)

float TurnTowards(const SceneObject& p_camera, const Vector3& p_way) {
    // Straight down, forward has no horizontal part but up has one, so the sum still gives a
    // heading.
    const Vector3 ahead = p_camera.forward() + p_camera.up();
    return AngleBetween(std::atan2(ahead.x, ahead.z) * DEGREES, std::atan2(p_way.x, p_way.z) * DEGREES);
}

void DirectionMark::Point(SceneObject& p_from, SceneObject& p_to, const Ref<Camera>& p_camera, float p_seconds) {
    from = &p_from;
    to = &p_to;
    camera = p_camera;
    left = p_seconds;
    object().SetActive(true);
}

void DirectionMark::OnConstraint() {
    constexpr float FADE_SECONDS = 0.5f;
    left -= Clock::delta();
    if (!from || !to || !camera || left <= 0) return object().SetActive(false);
    object().SetLocalRotation(Quaternion::About(Vector3::FORWARD, -TurnTowards(camera->object(), to->position() - from->position())));
    // With 0.25 seconds left, the alpha is 0.5.
    object().GetInChildren<Sprite>()->alpha = std::min(1.f, left / FADE_SECONDS);
}

}  // namespace game::battle
