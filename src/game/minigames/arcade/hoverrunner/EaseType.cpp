/*
 * Computes easing curves from one basic function for each family. The public functions pass that
 * curve to In, Out or InOut, which clamp the time and mirror or join the curve as needed. Nothing
 * is stored, so a result depends only on the time passed in.
 */
#include "game/minigames/arcade/hoverrunner/EaseType.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game::arcade::hoverrunner {

// Each family is defined by its ease-in curve. Its ease-out is the same curve backwards, and its ease-in-out joins the two at half size.
using EaseCurve = float (*)(float);
// Out and InOut end here too, so this one clamp covers every shape, and the curves can rely on a
// time from 0 to 1.
static float In(EaseCurve p_curve, float p_time) { return p_curve(std::clamp(p_time, 0.f, 1.f)); }
// For the quadratic curve, a time of 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
static float Out(EaseCurve p_curve, float p_time) { return 1 - In(p_curve, 1 - p_time); }
// Each half runs through its curve at double speed. With the quadratic curve, 0.25 gives 0.25 / 2
// = 0.125, and 0.75 gives (1 + 0.75) / 2 = 0.875.
static float InOut(EaseCurve p_curve, float p_time) { return p_time < 0.5f ? In(p_curve, 2 * p_time) / 2 : (1 + Out(p_curve, 2 * p_time - 1)) / 2; }

// The power is a template parameter because an EaseCurve takes nothing but the time.
template <int POWER> static float PowerCurve(float p_time) { return std::pow(p_time, static_cast<float>(POWER)); }
static float SineCurve(float p_time) { return 1 - std::cos(p_time * std::numbers::pi_v<float> / 2); }
// At 0 this is 2 to the power of -10, about 0.001, and not exactly 0. The ease-out therefore ends
// at about 0.999.
static float ExpoCurve(float p_time) { return std::exp2(10 * (p_time - 1)); }
// A quarter of a circle: 0.6 gives 1 - 0.8 = 0.2. A time above 1 would make the root's argument
// negative, which the clamp rules out.
static float CircCurve(float p_time) { return 1 - std::sqrt(1 - p_time * p_time); }

float EaseType::EaseInQuad(float p_time) { return In(PowerCurve<2>, p_time); }
float EaseType::EaseOutQuad(float p_time) { return Out(PowerCurve<2>, p_time); }
float EaseType::EaseInOutQuad(float p_time) { return InOut(PowerCurve<2>, p_time); }
float EaseType::EaseInCubic(float p_time) { return In(PowerCurve<3>, p_time); }
float EaseType::EaseOutCubic(float p_time) { return Out(PowerCurve<3>, p_time); }
float EaseType::EaseInOutCubic(float p_time) { return InOut(PowerCurve<3>, p_time); }
float EaseType::EaseInQuart(float p_time) { return In(PowerCurve<4>, p_time); }
float EaseType::EaseOutQuart(float p_time) { return Out(PowerCurve<4>, p_time); }
float EaseType::EaseInOutQuart(float p_time) { return InOut(PowerCurve<4>, p_time); }
float EaseType::EaseInQuint(float p_time) { return In(PowerCurve<5>, p_time); }
float EaseType::EaseOutQuint(float p_time) { return Out(PowerCurve<5>, p_time); }
float EaseType::EaseInOutQuint(float p_time) { return InOut(PowerCurve<5>, p_time); }
float EaseType::EaseInSine(float p_time) { return In(SineCurve, p_time); }
float EaseType::EaseOutSine(float p_time) { return Out(SineCurve, p_time); }
float EaseType::EaseInOutSine(float p_time) { return InOut(SineCurve, p_time); }
float EaseType::EaseInExpo(float p_time) { return In(ExpoCurve, p_time); }
float EaseType::EaseOutExpo(float p_time) { return Out(ExpoCurve, p_time); }
float EaseType::EaseInOutExpo(float p_time) { return InOut(ExpoCurve, p_time); }
float EaseType::EaseInCirc(float p_time) { return In(CircCurve, p_time); }
float EaseType::EaseOutCirc(float p_time) { return Out(CircCurve, p_time); }
float EaseType::EaseInOutCirc(float p_time) { return InOut(CircCurve, p_time); }

}  // namespace game::arcade::hoverrunner
