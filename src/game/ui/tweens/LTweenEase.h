#pragma once

namespace game {

// The easing functions of tweens.
enum class LTweenEase { Linear, EaseIn, EaseOut, EaseInOut, ElasticOut, BounceIn, BounceOut, JumpSin, Other, UseCurve };

// Converts the elapsed part of the time to a part of the way. Elastic functions exceed the end for a while, and JumpSin returns to the start.
// UseCurve is linear here, since LTweenBase evaluates the curve itself.
float Ease(LTweenEase p_ease, float p_time);

// Returns a point on a Bezier curve from the first to the last point, which is attracted by the points between them.
template <class T> T CalculateBezier(float p_time, const T& p_from, const T& p_by, const T& p_to) {
    const float rest = 1 - p_time;
    return p_from * (rest * rest) + p_by * (2 * rest * p_time) + p_to * (p_time * p_time);
}
template <class T> T CalculateBezier(float p_time, const T& p_from, const T& p_by, const T& p_by2, const T& p_to) {
    const float rest = 1 - p_time;
    return p_from * (rest * rest * rest) + p_by * (3 * rest * rest * p_time) + p_by2 * (3 * rest * p_time * p_time) +
           p_to * (p_time * p_time * p_time);
}

}  // namespace game
