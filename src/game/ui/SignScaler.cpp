#include "game/ui/SignScaler.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(SignScaler)

// Less than the distance does, so that it can still be seen who is nearer.
void SignScaler::OnConstraint() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const float far = Distance(camera->object().position(), object().position()) / distance;
    object().SetLocalScale(ownScale * std::clamp(std::pow(far, 0.65f), smallest, largest));
}

}  // namespace game
