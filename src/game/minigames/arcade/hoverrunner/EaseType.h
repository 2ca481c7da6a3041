#pragma once

namespace game::arcade::hoverrunner {

// Easing functions. They return the part of the way that is covered after a part of the time. All but the first one clamp this to 0 and 1.
struct EaseType {
    static float LinearTween(float p_time) { return p_time; }
    static float EaseInQuad(float p_time), EaseOutQuad(float p_time), EaseInOutQuad(float p_time);
    static float EaseInCubic(float p_time), EaseOutCubic(float p_time), EaseInOutCubic(float p_time);
    static float EaseInQuart(float p_time), EaseOutQuart(float p_time), EaseInOutQuart(float p_time);
    static float EaseInQuint(float p_time), EaseOutQuint(float p_time), EaseInOutQuint(float p_time);
    static float EaseInSine(float p_time), EaseOutSine(float p_time), EaseInOutSine(float p_time);
    static float EaseInExpo(float p_time), EaseOutExpo(float p_time), EaseInOutExpo(float p_time);
    static float EaseInCirc(float p_time), EaseOutCirc(float p_time), EaseInOutCirc(float p_time);
};

}  // namespace game::arcade::hoverrunner
