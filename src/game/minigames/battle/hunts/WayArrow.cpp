#include "game/minigames/battle/hunts/WayArrow.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/minigames/battle/screens/DirectionMark.h"

namespace game::battle {

REGISTER(WayArrow)

void WayArrow::Lead(SceneObject& p_traveller, const Ref<Camera>& p_camera) {
    traveller = &p_traveller;
    camera = p_camera;
    object().SetActive(true);
}

void WayArrow::OnConstraint() {
    if (!traveller || !camera || stops.empty()) return;
    PassStops();
    const Vector3 goal = stops[next]->position();
    marker->SetPosition(goal + Vector3::UP * height);
    marker->SetLocalScale(Vector3::ONE * std::min(1.f, Distance(camera->object().position(), marker->position()) / fullSizeFrom));
    TurnNeedle(camera->object(), goal);
}

void WayArrow::PassStops() {
    for (std::size_t i = next; i + 1 < stops.size(); ++i)
        if (Distance(traveller->position(), stops[i]->position()) < reach) next = i + 1;
}

// Puts the needle in front of the camera, leaning back, so that it points up when the goal is straight ahead.
void WayArrow::TurnNeedle(const SceneObject& p_eye, const Vector3& p_goal) const {
    constexpr Vector3 PLACE{0, 0.34f, 1.2f};  // relative to the camera
    constexpr float LEANING = 40;             // degrees
    const float turn = TurnTowards(p_eye, p_goal - traveller->position());
    needle->SetPlace(p_eye.ToWorld(PLACE),
                     p_eye.rotation() * Quaternion::About(Vector3::RIGHT, LEANING) * Quaternion::About(Vector3::FORWARD, -turn));
}

}  // namespace game::battle
