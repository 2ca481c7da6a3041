/*
 * Maps the elapsed part of a time to a part of the way with formulas that keep no state.
 */
#include "game/ui/tweens/LTweenEase.h"

#include <cmath>
#include <numbers>

namespace game {

static constexpr float PI = std::numbers::pi_v<float>, TWO_PI = 2 * PI;

static float ElasticOut(float p_time) {
    // The formula would end at about 1.0005, so both ends are returned as they are.
    if (p_time == 0 || p_time == 1) return p_time;
    return std::pow(2.f, -10 * p_time) * std::sin((p_time - 0.075f) * TWO_PI / 0.3f) + 1;
}

// Four parabolic arcs, each lower than the one before.
static float BounceOut(float p_time) {
    static constexpr struct {
        float end, middle, height;
    } ARCS[] = {{0.3636f, 0, 0}, {0.7273f, 0.5455f, 0.75f}, {0.9091f, 0.8182f, 0.9375f}, {HUGE_VALF, 0.9545f, 0.984375f}};
    // The last arc has an infinite end, so the search stops within the table.
    const auto* arc = ARCS;
    while (p_time >= arc->end) ++arc;
    // For 0.5 the second arc applies: 7.5625 times the square of 0.0455, plus 0.75, is about
    // 0.766.
    return 7.5625f * (p_time - arc->middle) * (p_time - arc->middle) + arc->height;
}

float Ease(LTweenEase p_ease, float p_time) {
    switch (p_ease) {
        case LTweenEase::EaseIn: return 1 - std::sin((1 - p_time) * PI / 2);
        case LTweenEase::EaseOut: return std::sin(p_time * PI / 2);
        // The speed is 0 at both ends and greatest in the middle.
        case LTweenEase::EaseInOut: return p_time - std::sin(TWO_PI * p_time) / TWO_PI;
        case LTweenEase::ElasticOut: return ElasticOut(p_time);
        // BounceOut mirrored in both time and value.
        case LTweenEase::BounceIn: return 1 - BounceOut(1 - p_time);
        case LTweenEase::BounceOut: return BounceOut(p_time);
        case LTweenEase::JumpSin: return std::sin(PI * p_time);
        default: return p_time;
    }
}

}  // namespace game
