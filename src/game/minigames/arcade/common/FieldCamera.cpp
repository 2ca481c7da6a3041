#include "game/minigames/arcade/common/FieldCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(FieldCamera)

void FieldCamera::OnFrame() {
    const auto camera = object().Get<Camera>();
    const float height = std::max(size.y, size.x / camera->aspect());
    camera->fieldOfView = 2 * std::atan(height / 2 / std::abs(object().position().z)) * DEGREES;
}

}  // namespace game::arcade
