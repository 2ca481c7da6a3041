/*
 * Works out ranges, angles and outlines without keeping state between calls. Values are limited
 * first and then scaled, and the fade shapes build on that scaling. Angles are folded into one
 * turn, shifted to -180 to 180 where a range has to run across 0, limited, and shifted back.
 * SignedAngle and UnsignedAngle shift by a single turn at most, so their input must already lie
 * within one.
 */
#include "game/tools/geometry/MathTools.h"

#include <algorithm>
#include <cmath>

namespace game::editor_tool {

// Unlike std::clamp, this allows a minimum above the maximum.
static float Limit(float p_value, float p_min, float p_max) { return p_value < p_min ? p_min : std::min(p_value, p_max); }

// Follows a ray from the point towards +x and flips the result at each edge it crosses. An edge
// with both ends on the same side in y is skipped, which also keeps level edges out of the
// division below.
bool MathTools::ContainsPoint(const std::vector<Vector2>& p_points, const Vector2& p_point) {
    bool isInside = false;
    for (std::size_t i = 0; i < p_points.size(); ++i) {
        const Vector2 &one = p_points[i], &other = p_points[(i + 1) % p_points.size()];
        if ((p_point.y >= one.y) == (p_point.y >= other.y)) continue;
        isInside ^= p_point.x < one.x + (p_point.y - one.y) * (other.x - one.x) / (other.y - one.y);
    }
    return isInside && p_points.size() >= 3;
}

bool MathTools::ContainsPoint(const std::vector<Vector3>& p_points, const Vector3& p_point) {
    std::vector<Vector2> outline;
    for (const Vector3& point : p_points) outline.push_back({point.x, point.z});
    return ContainsPoint(outline, Vector2{p_point.x, p_point.z});
}

Vector2 MathTools::BezierCurve(float p_t, const Vector2& p_p1, const Vector2& p_p2, const Vector2& p_p3, const Vector2& p_p4) {
    const float rest = 1 - p_t;
    return p_p1 * (rest * rest * rest) + p_p2 * (3 * rest * rest * p_t) + p_p3 * (3 * rest * p_t * p_t) + p_p4 * (p_t * p_t * p_t);
}

bool MathTools::CompareVectors(const Vector3& p_a, const Vector3& p_b, float p_angleError) {
    constexpr float EPSILON = 1e-6f;
    if (std::abs(p_a.length() - p_b.length()) > EPSILON * std::max(p_a.length(), p_b.length())) return false;
    // The equality test comes first because two zero vectors have no direction to compare.
    return p_a == p_b || Dot(p_a.normalized(), p_b.normalized()) >= std::cos(DegreeToRadian(p_angleError)) - EPSILON;
}

// ---- Ranges

float MathTools::FixedPercent(float p_value) { return Round(Limit(p_value, 0, 100) * 100) / 100; }
// The bounds must differ, as their difference is the divisor.
float MathTools::Normalize(float p_value, float p_min, float p_max) { return (Limit(p_value, p_min, p_max) - p_min) / (p_max - p_min); }

float MathTools::NormalizePeak(float p_value, float p_min, float p_max, float p_pow) {
    return std::pow(NormalizeRange(p_value, p_min, p_max, (p_max - p_min) / 2), p_pow);
}

// With a range of 0 to 10 and a fade of 2, the value 1 gives 0.5, 5 gives 1 and 9 gives 0.5. A
// fade of 0 reaches neither slope, so it never becomes a divisor.
float MathTools::NormalizeRange(float p_value, float p_min, float p_max, float p_fade) {
    if (p_value < p_min || p_value > p_max) return 0;
    if (p_value < p_min + p_fade) return Normalize(p_value - p_min, 0, p_fade);
    return p_value > p_max - p_fade ? Normalize(p_max - p_value, 0, p_fade) : 1;
}

// ---- Angles

float MathTools::NormalizeAngleInDegree(float p_angle) { return UnsignedAngle(std::fmod(p_angle, 360.f)); }

float MathTools::NormalizeAngle(float p_angle) {
    const float wrapped = NormalizeAngleInDegree(p_angle);
    return wrapped == 0 && p_angle > 0 ? 360 : wrapped;
}

// Near 0 the limits are compared as signed angles: 350 within 355 to 20 becomes -10 within -5 to
// 20, which gives -5 and so 355. In the other half unsigned angles are used, so that a range
// around 180 stays in one piece. p_angle must lie within 0 to 360.
float MathTools::ClampAngle180(float p_angle, float p_min, float p_max) {
    const bool isNearZero = p_angle < 90 || p_angle > 270;
    return UnsignedAngle(isNearZero ? Limit(SignedAngle(p_angle), SignedAngle(p_min), SignedAngle(p_max)) : Limit(p_angle, p_min, p_max));
}

float MathTools::ClampAngle360(float p_angle, float p_min, float p_max) { return Limit(NormalizeAngle(p_angle), p_min, p_max); }

// Limits an angle. An angle counts as greater than another one if it lies less than half a turn ahead.
float MathTools::ClampAngle(float p_angle, float p_min, float p_max) {
    // Both angles are reduced to their place within a half turn, and the comparison is reversed if
    // they lie in different halves. So 10 is after 350, because 10 < 170.
    const auto isAfter = [](float p_one, float p_other) {
        const auto half = [](float p_whole) { return p_whole > 180 ? p_whole - 180 : p_whole; };
        return (p_one > 180) != (p_other > 180) ? half(p_one) < half(p_other) : half(p_one) > half(p_other);
    };
    const float angle = NormalizeAngleInDegree(p_angle), min = NormalizeAngleInDegree(p_min), max = NormalizeAngleInDegree(p_max);
    const float raised = isAfter(angle, min) ? angle : min;
    return isAfter(max, raised) ? raised : max;
}

Vector3 MathTools::ClampSignedEuler(const Vector3& p_euler, const Vector3& p_min, const Vector3& p_max) {
    return Max(Min(p_min, p_max), Min(p_euler, Max(p_min, p_max)));
}

// Signed angles turn a range across 0, such as 350 to 20, into -10 to 20.
Vector3 MathTools::ClampEuler(const Vector3& p_euler, const Vector3& p_min, const Vector3& p_max) {
    return SignedToEuler(ClampSignedEuler(EulerToSigned(p_euler), EulerToSigned(p_min), EulerToSigned(p_max)));
}

float MathTools::SignedVectorAngle(const Vector3& p_a, const Vector3& p_b, const Vector3& p_normal) {
    // The qualifier is needed because the class's own SignedAngle hides the engine's function.
    return engine::SignedAngle(p_a, p_b, p_normal);
}

float MathTools::VectorAngle(const Vector3& p_a, const Vector3& p_b, const Vector3& p_normal) {
    return NormalizeAngleInDegree(SignedVectorAngle(p_a, p_b, p_normal));
}

float MathTools::CalculateAngularVelocity(const Vector3& p_velocity, const Vector3& p_maxVelocity, const Vector3& p_defaultVelocity) {
    if (p_velocity.z == 0) return p_defaultVelocity.y;
    // At half the maximum speed the factor is 0.5 and a quarter of the yaw rate remains. The lower
    // limit of 0.1 keeps some turning at full speed and above.
    const float factor = Limit(1 - Normalize(std::abs(p_velocity.z), 0, p_maxVelocity.z), 0.1f, 1);
    return p_defaultVelocity.y * factor * factor;
}

}  // namespace game::editor_tool
