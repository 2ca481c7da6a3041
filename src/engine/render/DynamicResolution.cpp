#include "engine/render/DynamicResolution.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

static float Square(float p_number) { return p_number * p_number; }

void DynamicResolution::Take(float p_seconds, float p_most) {
    constexpr std::size_t MANY = 15, FEW = 4;
    times.push_back(p_seconds);
    const bool isFarTooSlow = times.size() >= FEW && *std::ranges::min_element(times) > p_most * 2;
    if (times.size() < MANY && !isFarTooSlow) return;
    const auto middle = times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2);
    std::nth_element(times.begin(), middle, times.end());
    const float typical = *middle;
    times.clear();

    if (std::exchange(isComparing, false)) {
        const float pixels = Square(static_cast<float>(SHARP) / static_cast<float>(blurred));
        least = typical < blurredTime * (1 + pixels) / 2 ? SHARP : LEAST;
        step = std::max(blurred, least);
        return;
    }
    if (step < SHARP && typical < blurredTime * 0.75f) hasCompared = false;  // the device was busy with something else
    if (typical > p_most && step < SHARP && !hasCompared) {
        blurred = step;
        blurredTime = typical;
        step = SHARP;
        isComparing = hasCompared = true;
        return;
    }

    // The drawing time grows at most in proportion to the number of pixels.
    const auto fitting = static_cast<int>(static_cast<float>(step) * std::sqrt(p_most / std::max(typical, 1e-5f)));
    if (typical > p_most) step = std::max(least, std::min(fitting, step - 1));
    else if (fitting > step + 1) step = std::min(fitting - 1, STEPS);
    if (typical <= p_most && step >= SHARP) {  // another place may need another choice
        least = LEAST;
        hasCompared = false;
    }
}

}  // namespace engine
