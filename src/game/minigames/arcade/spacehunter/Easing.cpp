/*
 * Computes easing curves and plays animations along them. MatchedLerpType turns the part of the
 * time into the part of the way, and Animate calls it once a frame and hands the result to a
 * callback. Animate also limits the result, so the swings of the elastic types beyond 0 and 1 are
 * cut off there.
 */
#include "game/minigames/arcade/spacehunter/Easing.h"

#include <algorithm>
#include <cmath>

namespace game::arcade::spacehunter {

// sin(f x) / x, extended to its limit at 0.
static float Ripple(float p_frequency, float p_x) { return p_x == 0 ? p_frequency : std::sin(p_frequency * p_x) / p_x; }

// An ease-in in the first half, and the same curve backwards in the second.
static float InOut(float p_time, int p_power) {
    // With power 2, a time of 0.25 gives 0.5 * 0.5 / 2 = 0.125, and 0.75 gives 1 - 0.125 = 0.875.
    const float half = std::pow(2 * std::min(p_time, 1 - p_time), static_cast<float>(p_power)) / 2;
    return p_time < 0.5f ? half : 1 - half;
}

float MatchedLerpType(LerpType p_type, float p_time) {
    const float t = p_time, rest = 1 - t, v = t - 0.5f;
    switch (p_type) {
        case LerpType::EaseInQuad: return t * t;
        case LerpType::EaseOutQuad: return 1 - rest * rest;
        case LerpType::EaseInOutQuad: return InOut(t, 2);
        case LerpType::EaseInCubic: return t * t * t;
        case LerpType::EaseOutCubic: return 1 - rest * rest * rest;
        case LerpType::EaseInOutCubic: return InOut(t, 3);
        case LerpType::EaseInQuart: return t * t * t * t;
        case LerpType::EaseOutQuart: return 1 - rest * rest * rest * rest;
        case LerpType::EaseInOutQuart: return InOut(t, 4);
        case LerpType::EaseInQuint: return t * t * t * t * t;
        case LerpType::EaseOutQuint: return 1 - rest * rest * rest * rest * rest;
        case LerpType::EaseInOutQuint: return InOut(t, 5);
        // The factor 0.04 cancels the limit 25 of Ripple: at 0 this is 1 - 0.04 * 25 = 0, and at 1
        // the rest is 0, which leaves 1.
        case LerpType::EaseInElastic: return 1 - 0.04f * rest * Ripple(25, t);
        case LerpType::EaseOutElastic: return 0.04f * t * Ripple(25, -rest);
        // Both branches meet at 0.5 in the middle, as 0.01 * 50 = 0.5.
        case LerpType::EaseInOutElastic: return v < 0 ? (0.02f * v + 0.01f) * Ripple(50, v) : (0.02f * v - 0.01f) * Ripple(50, v) + 1;
        default: return t;
    }
}

Routine Animate(float p_seconds, LerpType p_type, std::function<void(float)> p_show, float p_delay) {
    p_show(0);
    // A delay is negative time, during which the start stays on show. With zero seconds the
    // division is never reached.
    for (float passed = -p_delay; passed < p_seconds; passed += Clock::realDelta()) {
        if (passed > 0) p_show(std::clamp(MatchedLerpType(p_type, passed / p_seconds), 0.f, 1.f));
        co_await NextFrame();
    }
    // The loop ends without showing the end, so this does.
    p_show(1);
}

}  // namespace game::arcade::spacehunter
