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
    const float away = Distance(eye, place);
    const float scale = std::clamp(std::pow(away / distance, 0.65f), smallest, largest) * (Window::isOnPhone() ? ON_PHONES : 1);
    const float advance = FindAdvance(place, eye, scale);
    if (advance > 0) object().SetPosition(Lerp(place, eye, advance));
    object().SetLocalScale(away < nearest ? Vector3() : ownScale * scale * (1 - advance));  // on the screen it keeps its size
}

// The part of the way to the camera by which the sign comes nearer. Below a low ceiling it does so until its upper end is in front of that, too.
float SignScaler::FindAdvance(const Vector3& p_place, const Vector3& p_eye, float p_scale) const {
    constexpr LayerMask WALLS{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_TERRAIN, LayerHelper::LAYER_BUILDING,
                              LayerHelper::LAYER_DYNAMIC_BUILDING};
    constexpr float TALL = 2;        // metres from a name to the upper end of two speech bubbles, at the original size
    constexpr float NECK = 0.6f;     // metres below the sign, which may be within a low ceiling
    constexpr float NEAREST = 0.3f;  // metres from a camera that is right below the ceiling
    const float away = Distance(p_place, p_eye);
    float wanted = std::min(forward, away / 2);
    if (wanted <= 0) return 0;
    const Vector3 neck = p_place - Vector3::UP * NECK;
    const Vector3 start = Physics::CastLine(neck, p_eye, WALLS, Triggers::IGNORE) ? p_place : neck;  // from outside, it is read in front of the roof
    const float top = p_place.y + TALL * p_scale;
    const Hit ceiling = Physics::CastRay({start, Vector3::UP}, top - start.y, WALLS, Triggers::IGNORE);
    if (ceiling && p_eye.y < ceiling.point.y) wanted = std::max(wanted, std::min(away * (top - ceiling.point.y) / (top - p_eye.y), away - NEAREST));
    const Vector3 seen = ceiling && ceiling.point.y < p_place.y ? start : p_place;  // within the ceiling, a ray would pass over the wall
    const Hit wall = Physics::CastRay({seen, p_eye - seen}, wanted, WALLS, Triggers::IGNORE);
    return (wall ? wall.distance / 2 : wanted) / away;
}

}  // namespace game
