#pragma once

#include <bit>
#include <string>

#include "engine/maths/Color.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

struct ZWUtils {
    static bool IsPowerOf2(int p_value) { return p_value > 0 && std::has_single_bit(static_cast<unsigned>(p_value)); }
    static std::string ColorToHex(const Color& p_color);  // returns a color as texts name it, such as "DE4A58"
    static void DestroyTransformChildren(SceneObject& p_parent) { p_parent.DestroyChildren(); }
};

}  // namespace game::arcade::splineshooter
