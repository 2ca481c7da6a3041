#pragma once

#include <algorithm>

namespace engine {

// Eases a fraction from 0 to 1 in and out: flat at both ends, steepest in the middle.
constexpr float SmoothStep(float p_part) { return p_part * p_part * (3 - 2 * p_part); }

// The same for a value on its way between two others; 0 before the first one, and 1 beyond the second one.
constexpr float SmoothStep(float p_from, float p_to, float p_value) { return SmoothStep(std::clamp((p_value - p_from) / (p_to - p_from), 0.f, 1.f)); }

}  // namespace engine
