#pragma once

#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game {

// Small things that much of the world needs.
struct WorldHelper {
    // To the nearest multiple of a step, free of what single precision adds behind the fourth decimal; without a step it stays.
    static float SnapNumber(float p_value, float p_snap) { return p_snap > 0 ? Round(Round(p_value / p_snap) * p_snap * 10000) / 10000 : p_value; }
};

}  // namespace game
