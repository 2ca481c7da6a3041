/*
 * Converts a horizontal field of view into the vertical one the camera needs, treating wider
 * screens as 16:9.
 */
#include "game/minigames/framework/CameraAdjust.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"

namespace game {

REGISTER(CameraAdjust)

float CameraAdjust::VerticalFoV(float p_horizontalFoV, float p_aspect) {
    constexpr float WIDEST = 16.f / 9;
    // 90 degrees at 16:9 gives 2 * atan(1 / 1.78), about 59 degrees.
    return 2 * std::atan(std::tan(p_horizontalFoV / 2 / DEGREES) / std::min(p_aspect, WIDEST)) * DEGREES;
}

}  // namespace game
