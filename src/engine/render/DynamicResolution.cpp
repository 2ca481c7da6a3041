#include "engine/render/DynamicResolution.h"

#include <algorithm>
#include <cmath>

namespace engine {

static float Square(int p_number) { return static_cast<float>(p_number * p_number); }

// Learns how long a frame takes for its pixels. Until two steps can be compared, that may be all of its time.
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
    constexpr float ROOM = 0.96f;           // of the time, which a step up may take
    constexpr float WORTH_BLURRING = 0.4f;  // of the time, which may be left then
    constexpr float ELSEWHERE = 0.7f;       // of the time: so fast is only another place, which may need another choice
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
