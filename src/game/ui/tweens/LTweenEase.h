#pragma once

namespace game {

// How a tween runs from its start to its end.
enum class LTweenEase { Linear, EaseIn, EaseOut, EaseInOut, ElasticOut, BounceIn, BounceOut, JumpSin, Other, UseCurve };

// The part of the way that has been covered after a part of the time. Elastic ones go beyond the end for a while, and JumpSin comes back
// to the start. UseCurve is the tween's own affair, and runs evenly here.
float Ease(LTweenEase p_ease, float p_time);

// A point on a curve from the first to the last one, drawn towards those between them.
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
