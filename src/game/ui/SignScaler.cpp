#include "game/ui/SignScaler.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(SignScaler)

void SignScaler::OnCreate() {
    ownPlace = object().localPosition();
    ownScale = object().localScale();
}

// The scale grows more slowly than the distance, so that nearer signs still look larger.
void SignScaler::OnConstraint() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    constexpr float ON_PHONES = 1.5f;
    const Vector3 eye = camera->object().position();
    if (forward > 0) object().SetLocalPosition(ownPlace);
    const Vector3 place = object().position();
    const float away = Distance(eye, place), advance = FindAdvance(place, eye);
    const float scale = std::clamp(std::pow(away / distance, 0.65f), smallest, largest) * (Window::isOnPhone() ? ON_PHONES : 1);
    if (advance > 0) object().SetPosition(Lerp(place, eye, advance));
    object().SetLocalScale(away < nearest ? Vector3() : ownScale * scale * (1 - advance));  // on the screen it keeps its size
}

// The part of the way to the camera by which the sign may come nearer.
float SignScaler::FindAdvance(const Vector3& p_place, const Vector3& p_eye) const {
    constexpr LayerMask WALLS{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_TERRAIN, LayerHelper::LAYER_BUILDING,
                              LayerHelper::LAYER_DYNAMIC_BUILDING};
    const float away = Distance(p_place, p_eye), wanted = std::min(forward, away / 2);
    if (wanted <= 0) return 0;
    const Hit wall = Physics::CastRay({p_place, p_eye - p_place}, wanted, WALLS, Triggers::IGNORE);
    return (wall ? wall.distance / 2 : wanted) / away;
}

}  // namespace game
