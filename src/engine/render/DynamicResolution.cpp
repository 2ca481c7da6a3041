#include "engine/render/DynamicResolution.h"

#include <algorithm>
#include <cmath>

namespace engine {

static float Square(int p_number) { return static_cast<float>(p_number * p_number); }

// Measures how much of the frame time depends on the number of pixels. Until two resolutions can be compared, that is assumed to be all of it.
void DynamicResolution::Learn(float p_seconds) {
    if (knownStep != 0 && knownStep != step) {
        pixelTime = (p_seconds - knownTime) / (Square(step) - Square(knownStep));
        hasCompared = true;
    }
    const float most = p_seconds / Square(step);
    pixelTime = hasCompared ? std::clamp(pixelTime, 0.f, most) : most;
    knownStep = step;
    knownTime = p_seconds;
}

float DynamicResolution::TimeAt(int p_step) const { return knownTime + pixelTime * (Square(p_step) - Square(knownStep)); }

void DynamicResolution::Take(float p_seconds, float p_most) {
    constexpr std::size_t MANY = 15, FEW = 4;
    constexpr float ROOM = 0.96f;           // the resolution rises if the predicted time is below this fraction of the limit
    constexpr float WORTH_BLURRING = 0.4f;  // the resolution falls below SHARP only if that reduces the time to less than this fraction
    constexpr float ELSEWHERE = 0.7f;       // a time below this fraction of the limit means another place, where the last comparison no longer holds
    times.push_back(p_seconds);
    const bool isFarTooSlow = times.size() >= FEW && *std::ranges::min_element(times) > p_most * 2;
    if (times.size() < MANY && !isFarTooSlow) return;
    const auto typical = times.begin() + (isFarTooSlow ? 0 : static_cast<std::ptrdiff_t>(times.size() / 2));
    std::ranges::nth_element(times, typical);
    Learn(*typical);
    times.clear();

    if (knownTime > p_most) {
        const bool isWorthBlurring = hasCompared ? TimeAt(LEAST) < TimeAt(SHARP) * WORTH_BLURRING : step <= SHARP || isFarTooSlow;
        const int least = isWorthBlurring ? LEAST : SHARP;
        do --step;
        while (step > least && TimeAt(step) > p_most);
        step = std::max(step, least);
        return;
    }
    if (step >= SHARP && knownTime < p_most * ELSEWHERE) hasCompared = false;
    int next = STEPS;
    while (next > step && TimeAt(next) > p_most * ROOM) --next;
    step = next;
}

}  // namespace engine
