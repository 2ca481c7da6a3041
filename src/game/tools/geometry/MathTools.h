#pragma once

#include <vector>

#include "engine/maths/Quaternion.h"
#include "game/Engine.h"

namespace game::editor_tool {

// Ranges, angles in degrees, rotation arithmetic and polygon tests.
class MathTools {
public:
    // ---- Shapes. The polygon tests use the even-odd rule, in the x-z plane for 3D points.
    static bool ContainsPoint(const std::vector<Vector2>& p_points, const Vector2& p_point);
    static bool ContainsPoint(const std::vector<Vector3>& p_points, const Vector3& p_point);
    static Vector2 BezierCurve(float p_t, const Vector2& p_p1, const Vector2& p_p2, const Vector2& p_p3, const Vector2& p_p4);
    static bool CompareVectors(const Vector3& p_a, const Vector3& p_b, float p_angleError = 0);  // equally long, and within that angle

    // ---- Rotations
    static Quaternion SubtractRotation(const Quaternion& p_b, const Quaternion& p_a) { return p_a.inverse() * p_b; }
    static Quaternion SubtractRotation(const Quaternion& p_rotation, const Vector3& p_euler) {
        return Quaternion::FromEuler(p_euler).inverse() * p_rotation;
    }
    static Quaternion AddRotation(const Quaternion& p_a, const Quaternion& p_b) { return p_a * p_b; }
    static Quaternion AddRotation(const Quaternion& p_rotation, const Vector3& p_euler) { return p_rotation * Quaternion::FromEuler(p_euler); }
    static Vector3 TransformDirection(const Quaternion& p_rotation, const Vector3& p_vector) { return p_rotation * p_vector; }
    static Vector3 InverseTransformDirection(const Quaternion& p_rotation, const Vector3& p_vector) { return p_rotation.inverse() * p_vector; }
    static Vector3 RotateVectorFromTo(const Quaternion& p_from, const Quaternion& p_to, const Vector3& p_vector) {
        return p_to * (p_from.inverse() * p_vector);
    }

    // ---- Ranges
    static float FixedPercent(float p_value);  // 0 to 100, with two decimals
    static float Normalize(float p_value, float p_min, float p_max);
    static float Denormalize(float p_normalized, float p_min, float p_max) { return (p_max - p_min) * p_normalized + p_min; }
    static float NormalizePeak(float p_value, float p_min, float p_max, float p_pow = 1);  // a triangle: 1 in the middle
    static float NormalizeRange(float p_value, float p_min, float p_max, float p_fade);    // a trapezoid with slopes of width p_fade

    // ---- Angles
    static float DegreeToRadian(float p_angle) { return p_angle / DEGREES; }
    static float RadianToDegree(float p_angle) { return p_angle * DEGREES; }
    static float NormalizeAngle(float p_angle);          // 0 to 360, with 360 kept
    static float NormalizeAngleInDegree(float p_angle);  // 0 to below 360
    static float SignedAngle(float p_unsigned) { return p_unsigned > 180 ? p_unsigned - 360 : p_unsigned; }
    static float UnsignedAngle(float p_signed) { return p_signed < 0 ? p_signed + 360 : p_signed; }
    static Vector3 EulerToSigned(const Vector3& p_euler) { return {SignedAngle(p_euler.x), SignedAngle(p_euler.y), SignedAngle(p_euler.z)}; }
    static Vector3 SignedToEuler(const Vector3& p_signed) {
        return {UnsignedAngle(p_signed.x), UnsignedAngle(p_signed.y), UnsignedAngle(p_signed.z)};
    }
    static float ClampAngle180(float p_angle, float p_min, float p_max);
    static float ClampAngle360(float p_angle, float p_min, float p_max);
    static float ClampAngle(float p_angle, float p_min, float p_max);  // the range may contain 0
    static Vector3 ClampSignedEuler(const Vector3& p_euler, const Vector3& p_min, const Vector3& p_max);
    static Vector3 ClampEuler(const Vector3& p_euler, const Vector3& p_min, const Vector3& p_max);
    static float SignedVectorAngle(const Vector3& p_a, const Vector3& p_b, const Vector3& p_normal = Vector3::UP);
    static float VectorAngle(const Vector3& p_a, const Vector3& p_b, const Vector3& p_normal);  // 0 to 360
    // The default yaw rate, which decreases with the forward speed to a hundredth of its value.
    static float CalculateAngularVelocity(const Vector3& p_velocity, const Vector3& p_maxVelocity, const Vector3& p_defaultVelocity);
};

}  // namespace game::editor_tool
