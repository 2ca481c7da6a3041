#include "game/ui/SignScaler.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(SignScaler)

// The scale grows more slowly than the distance, so that nearer signs still look larger.
void SignScaler::OnConstraint() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    constexpr float ON_PHONES = 1.5f;
    const float away = Distance(camera->object().position(), object().position());
    const float scale = std::clamp(std::pow(away / distance, 0.65f), smallest, largest) * (Window::isOnPhone() ? ON_PHONES : 1);
    object().SetLocalScale(away < nearest ? Vector3() : ownScale * scale);
}

}  // namespace game
