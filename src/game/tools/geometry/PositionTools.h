#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::editor_tool {

// Positions, headings, bearings and random placement. Angles are in degrees; a yaw of 0 points along +z and one of 90 along +x.
class PositionTools {
public:
    using Transform = Ref<SceneObject>;

    // ---- Distances and headings
    static float GetOverGroundDistance(const Vector3& p_pos1, const Vector3& p_pos2) { return (p_pos1 - p_pos2).flat().length(); }
    static float GetDistance(const Vector3& p_pos1, const Vector3& p_pos2, bool p_ignoreLevel);
    static bool PositionReached(const Vector3& p_pos1, const Vector3& p_pos2, float p_distance, bool p_ignoreLevel);
    static Vector3 Heading(const Vector3& p_origin, const Vector3& p_target) { return p_target - p_origin; }
    static Vector3 OverGroundHeading(const Vector3& p_origin, const Vector3& p_target) { return (p_target - p_origin).flat(); }
    static Vector3 Direction(const Vector3& p_heading) { return p_heading.normalized(); }
    static float Speed(const Vector3& p_direction) { return std::min(p_direction.length(), 1.f); }
    static void ComputeSpeedDirection(const SceneObject& p_root, const Vector3& p_target, float& p_speed, float& p_direction);
    static float LevelDeviation(const SceneObject& p_transform, const Vector3& p_position) { return p_transform.position().y - p_position.y; }

    // ---- Angles
    static float GetVectorAngleInDegree(const Vector3& p_vector);                                   // its yaw, -180 to 180
    static float GetNormalizedVectorAngle(const Vector3& p_vector);                                 // 0 to 360
    static float GetSignedDirectionAngle(const Transform& p_transform, const Vector3& p_position);  // -180 to 180, positive to the right
    static float GetPositionAngle(const Transform& p_transform, const Vector3& p_position);
    static float GetDirectionAngleByPosition(const SceneObject& p_transform, const Vector3& p_target);
    static float DirectionAngle(const Vector3& p_forward, const Vector3& p_direction);  // -1 to 1, positive to the right
    static float DirectionAngle(const Vector3& p_forward, const Vector3& p_up, const Vector3& p_heading);
    static float DirectionAngleExt(const Vector3& p_forward, const Vector3& p_up, const Vector3& p_heading);  // the sign beyond 1, else 0
    static float CourseDeviation(const Quaternion& p_origin, const Quaternion& p_target);                     // the yaw between them, 0 to 180
    static float CourseDeviation(const SceneObject& p_transform, const Vector3& p_position);  // the sine of the turn, positive to the left

    // ---- Points
    static Vector3 GetPositionByAngleAndRadius(const Vector3& p_origin, float p_angle, float p_radius);
    static Vector3 GetPositionByDirectionAndRadius(const Vector3& p_origin, const Vector3& p_direction, float p_radius);
    static Vector3 GetDirectionPosition(const Transform& p_transform, float p_angle, float p_distance);  // at a bearing from its heading
    // Returns the end, rotated about the start to the nearest multiple of the step angle, at height p_level.
    static Vector3 GetClampedPosition(const Vector3& p_start, const Vector3& p_end, float p_level, float p_stepAngle);
    static Vector3 RotatePointAroundPivot(const Vector3& p_pivot, const Vector3& p_point, const Vector3& p_angles);
    static Vector3 RotatePointAroundPivot(const Vector3& p_pivot, const Vector3& p_point, float p_angle);
    static std::vector<Vector3>& RotatePointAroundPivot(const Vector3& p_pivot, std::vector<Vector3>& p_points, float p_angle);

    // ---- Between the world and an object's space, ignoring its scale. The two for directions translate as well.
    static Vector3 FixTransformPoint(const Transform& p_transform, const Vector3& p_point);
    static Vector3 FixInverseTransformPoint(const Transform& p_transform, const Vector3& p_point);
    static constexpr auto FixTransformDirection = FixTransformPoint, GetWorldPosition = FixTransformPoint;
    static constexpr auto FixInverseTransformDirection = FixInverseTransformPoint, GetRelativePosition = FixInverseTransformPoint;

    // ---- Random points
    static Vector3 GetRandomCirclePosition(const Vector3& p_origin, float p_radius);
    static Vector3 GetRandomCirclePosition(const Vector3& p_origin, float p_min, float p_max);
    static Vector3 GetRandomRectPosition(const Vector3& p_origin, const Vector3& p_size, bool p_centered);
    static Vector3 GetRandomRectPosition(const Vector3& p_origin, float p_x, float p_z, bool p_centered);
    static Vector3 GetRandomRectPosition(float p_x, float p_z, bool p_centered) { return GetRandomRectPosition(Vector3(), p_x, p_z, p_centered); }
    static Vector3 GetRandomRectPosition(const Transform& p_transform, const Vector3& p_size);
};

}  // namespace game::editor_tool
