/*
 * Converts between positions, yaw angles and an object's local frame, and draws random points. Yaw
 * comes from atan2 with x before z, and GetPositionByAngleAndRadius reverses this with the sine on
 * x and the cosine on z, so both must keep the same convention. Folding into a turn is left to
 * MathTools. The conversions to and from an object's frame accept a null object and then treat the
 * world as that frame.
 */
#include "game/tools/geometry/PositionTools.h"

#include <cmath>

#include "engine/maths/Random.h"
#include "game/tools/geometry/MathTools.h"

namespace game::editor_tool {

float PositionTools::GetDistance(const Vector3& p_pos1, const Vector3& p_pos2, bool p_ignoreLevel) {
    return p_ignoreLevel ? GetOverGroundDistance(p_pos1, p_pos2) : Distance(p_pos1, p_pos2);
}

bool PositionTools::PositionReached(const Vector3& p_pos1, const Vector3& p_pos2, float p_distance, bool p_ignoreLevel) {
    return GetDistance(p_pos1, p_pos2, p_ignoreLevel) <= p_distance;
}

// The heading is normalized before its length is taken, so p_speed does not grow with distance:
// targets 2 and 50 units away both give 1. p_direction is a fraction of half a turn, 0.5 for a
// target straight to the right.
void PositionTools::ComputeSpeedDirection(const SceneObject& p_root, const Vector3& p_target, float& p_speed, float& p_direction) {
    const Vector3 direction = Direction(OverGroundHeading(p_root.position(), p_target));
    p_speed = Speed(direction);
    p_direction = p_speed > 0.01f ? DirectionAngle(p_root.forward(), direction) : 0;
}

// ---- Angles

float PositionTools::GetVectorAngleInDegree(const Vector3& p_vector) { return std::atan2(p_vector.x, p_vector.z) * DEGREES; }
float PositionTools::GetNormalizedVectorAngle(const Vector3& p_vector) { return MathTools::NormalizeAngle(GetVectorAngleInDegree(p_vector)); }

// The difference of the two yaws can leave the signed range and is folded back: a bearing of 10
// seen from a yaw of 350 is -340, which becomes 20.
float PositionTools::GetSignedDirectionAngle(const Transform& p_transform, const Vector3& p_position) {
    if (!p_transform) return 0;
    const float bearing = GetNormalizedVectorAngle(p_position - p_transform->position()) - p_transform->rotation().euler().y;
    return MathTools::SignedAngle(MathTools::NormalizeAngle(bearing));
}

// Moves the point into the object's frame first, so pitch and roll count too, whereas
// GetSignedDirectionAngle subtracts the yaw alone.
float PositionTools::GetPositionAngle(const Transform& p_transform, const Vector3& p_position) {
    return GetNormalizedVectorAngle(FixInverseTransformPoint(p_transform, p_position));
}

float PositionTools::GetDirectionAngleByPosition(const SceneObject& p_transform, const Vector3& p_target) {
    return DirectionAngle(p_transform.forward(), Direction(OverGroundHeading(p_transform.position(), p_target)));
}

float PositionTools::DirectionAngle(const Vector3& p_forward, const Vector3& p_direction) {
    return MathTools::SignedVectorAngle(p_forward, p_direction) / 180;
}
// The result scales with the lengths of the vectors and is the sine of the turn only if they are
// unit vectors at right angles to p_up.
float PositionTools::DirectionAngle(const Vector3& p_forward, const Vector3& p_up, const Vector3& p_heading) {
    return Dot(Cross(p_forward, p_heading), p_up);
}

// Meant for a heading that is not normalized, since unit vectors cannot exceed 1. With forward
// along +z and up along +y, the heading (3, 0, 4) gives 1 and (0.5, 0, 4) gives 0.
float PositionTools::DirectionAngleExt(const Vector3& p_forward, const Vector3& p_up, const Vector3& p_heading) {
    const float side = DirectionAngle(p_forward, p_up, p_heading);
    return std::abs(side) > 1 ? std::copysign(1.f, side) : 0;
}

float PositionTools::CourseDeviation(const Quaternion& p_origin, const Quaternion& p_target) {
    // A relative yaw of 350 counts as -10 and gives 10.
    return std::abs(MathTools::SignedAngle((p_origin.inverse() * p_target).euler().y));
}

float PositionTools::CourseDeviation(const SceneObject& p_transform, const Vector3& p_position) {
    // Forward crossed with itself is zero, so subtracting the direction from it only reverses the
    // sign. A target straight to the right gives -1; one ahead and one behind both give 0.
    return DirectionAngle(p_transform.forward(), p_transform.up(), p_transform.forward() - Direction(p_position - p_transform.position()));
}

// ---- Points

Vector3 PositionTools::GetPositionByAngleAndRadius(const Vector3& p_origin, float p_angle, float p_radius) {
    return p_origin + Vector3{std::sin(p_angle / DEGREES), 0, std::cos(p_angle / DEGREES)} * p_radius;
}

Vector3 PositionTools::GetPositionByDirectionAndRadius(const Vector3& p_origin, const Vector3& p_direction, float p_radius) {
    return GetPositionByAngleAndRadius(p_origin, GetVectorAngleInDegree(p_direction), p_radius);
}

Vector3 PositionTools::GetDirectionPosition(const Transform& p_transform, float p_angle, float p_distance) {
    return p_transform ? GetPositionByAngleAndRadius(p_transform->position(), p_transform->rotation().euler().y + p_angle, p_distance) : Vector3();
}

// Snaps the direction to a multiple of the step angle. The steps start at +x, whose yaw is 90.
Vector3 PositionTools::GetClampedPosition(const Vector3& p_start, const Vector3& p_end, float p_level, float p_stepAngle) {
    // Taking off 90 makes the steps count from +x, and the next line adds it again. With steps of
    // 45, a yaw of 130 becomes 40, rounds to one step and ends as 135. The step angle is a divisor
    // and must not be 0.
    const float angle = MathTools::NormalizeAngleInDegree(GetVectorAngleInDegree(p_end - p_start) - 90);
    return GetPositionByAngleAndRadius({p_start.x, p_level, p_start.z}, Round(angle / p_stepAngle) * p_stepAngle + 90, Distance(p_start, p_end));
}

Vector3 PositionTools::RotatePointAroundPivot(const Vector3& p_pivot, const Vector3& p_point, const Vector3& p_angles) {
    // The point is rotated as an offset from the pivot: with the pivot at (1, 0, 0) and a yaw of
    // 90, (1, 0, 1) moves to (2, 0, 0).
    return Quaternion::FromEuler(p_angles) * (p_point - p_pivot) + p_pivot;
}

Vector3 PositionTools::RotatePointAroundPivot(const Vector3& p_pivot, const Vector3& p_point, float p_angle) {
    return RotatePointAroundPivot(p_pivot, p_point, Vector3{0, p_angle, 0});
}

// Changes the caller's points in place and returns the same vector, not a copy.
std::vector<Vector3>& PositionTools::RotatePointAroundPivot(const Vector3& p_pivot, std::vector<Vector3>& p_points, float p_angle) {
    for (Vector3& point : p_points) point = RotatePointAroundPivot(p_pivot, point, p_angle);
    return p_points;
}

Vector3 PositionTools::FixTransformPoint(const Transform& p_transform, const Vector3& p_point) {
    return p_transform ? p_transform->position() + p_transform->DirectionToWorld(p_point) : p_point;
}

// Undoes FixTransformPoint, so the position is subtracted before the rotation is reversed.
Vector3 PositionTools::FixInverseTransformPoint(const Transform& p_transform, const Vector3& p_point) {
    return p_transform ? p_transform->DirectionToLocal(p_point - p_transform->position()) : p_point;
}

// ---- Random points

Vector3 PositionTools::GetRandomCirclePosition(const Vector3& p_origin, float p_radius) {
    const Vector2 offset = Random::InCircle() * p_radius;
    return p_origin + Vector3{offset.x, 0, offset.y};
}

Vector3 PositionTools::GetRandomCirclePosition(const Vector3& p_origin, float p_min, float p_max) {
    // The radius is drawn in its own statement because the evaluation order of function arguments
    // is unspecified, and the two draws could otherwise swap.
    const float radius = Random::Float(p_min, p_max);
    return GetPositionByAngleAndRadius(p_origin, static_cast<float>(Random::Int(0, 360)), radius);
}

Vector3 PositionTools::GetRandomRectPosition(const Vector3& p_origin, const Vector3& p_size, bool p_centered) {
    // A length of 4 gives -2 to 2 if centered and 0 to 4 if not. A length of 0 or less gives 0
    // without using up a random number.
    const auto draw = [&](float p_length) { return p_length > 0 ? Random::Float(0, p_length) - (p_centered ? p_length / 2 : 0) : 0; };
    // Height is drawn last, so a flat rectangle and a box of the same width and depth take x and z
    // from the same draws.
    const float x = draw(p_size.x), z = draw(p_size.z), y = draw(p_size.y);
    return p_origin + Vector3{x, y, z};
}

Vector3 PositionTools::GetRandomRectPosition(const Vector3& p_origin, float p_x, float p_z, bool p_centered) {
    return GetRandomRectPosition(p_origin, Vector3{p_x, 0, p_z}, p_centered);
}

// Draws around the local origin and then applies the object's rotation and position, so the box
// turns with the object.
Vector3 PositionTools::GetRandomRectPosition(const Transform& p_transform, const Vector3& p_size) {
    return FixTransformPoint(p_transform, GetRandomRectPosition(Vector3(), p_size, true));
}

}  // namespace game::editor_tool
