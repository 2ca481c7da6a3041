/*
 * Moves the camera up or down and sets its angle of view in each frame, so that the whole field
 * fits the window's width and height.
 */
#include "game/minigames/arcade/common/FieldCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(FieldCamera)

void FieldCamera::OnFrame() {
    const auto camera = object().Get<Camera>();
    // A field of 20 by 10 in a square window needs a height of 20, which leaves 10 to spare.
    const float height = std::max(size.y, size.x / camera->aspect());
    const Vector3 place = object().position();
    object().SetPosition({place.x, middle + (0.5f - below) * (height - size.y), place.z});
    camera->fieldOfView = 2 * std::atan(height / 2 / std::abs(place.z)) * DEGREES;
}

}  // namespace game::arcade
