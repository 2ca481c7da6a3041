#include "game/ui/SignScaler.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(SignScaler)

// The scale grows more slowly than the distance, so that nearer signs still look larger.
void SignScaler::OnConstraint() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const float away = Distance(camera->object().position(), object().position());
    object().SetLocalScale(ownScale * (away < nearest ? 0 : std::clamp(std::pow(away / distance, 0.65f), smallest, largest)));
}

}  // namespace game
