/*
 * Draws debug shapes as line segments through drawLine and the Overlay. Most round shapes walk
 * through their angles with ForEachAngle and join neighbouring points found by OnCircle or
 * GetDirectionPosition. The flat ones are placed directly in world space, while Capsule and Box
 * set Overlay::frame for the time of their drawing and reset it afterwards.
 */
#include "game/tools/geometry/CustomGizmos.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "game/tools/geometry/PositionTools.h"

namespace game::editor_tool {

static constexpr auto OnCircle = PositionTools::GetPositionByAngleAndRadius;

static Vector3 AtLevel(const Vector3& p_point, float p_level) { return {p_point.x, p_level, p_point.z}; }
// Angles that are not multiples of 2 become gaps. A step of 5 thus alternates, with 5 left out and
// 10 drawn, but a step of 4 shows no gaps at all.
static bool IsGap(bool p_dotted, float p_angle) { return p_dotted && std::fmod(p_angle, 2.f) != 0; }

// Calls a function for each angle. A step of 0 or below would loop forever, and is ignored.
template <class Visit> static void ForEachAngle(float p_from, float p_to, float p_step, const Visit& p_visit) {
    if (!(p_step > 0)) return;
    // Multiplies instead of adding up, so rounding errors do not accumulate. The end angle itself
    // is included.
    for (float i = 0; p_from + i * p_step <= p_to; ++i) p_visit(p_from + i * p_step);
}

// ---- Paths and arrows

void CustomGizmos::EditorDrawPath(const Vector3& p_from, const Vector3& p_to, bool p_arrow) {
    drawLine(p_from, p_to);
    if (p_arrow) DrawPathArrows(p_from, p_to, {0.1f, 0.5f, 0.6f, 0.9f});
}

void CustomGizmos::OffsetPath(const Vector3& p_pos1, float p_offset1, const Vector3& p_pos2, float p_offset2, bool p_arrow, bool p_useLevel) {
    // Each end is pulled in along the path: with points 10 apart and offsets of 2 and 3, the line
    // runs from 2 to 7.
    const Vector3 from = GetPathSection(p_pos2, p_pos1, p_offset1, true), to = GetPathSection(from, p_pos2, p_offset2, true);
    drawLine(p_useLevel ? AtLevel(from, p_pos1.y) : from, p_useLevel ? AtLevel(to, p_pos2.y) : to);
    if (p_arrow) DrawPathArrows(p_pos1, p_pos2, {0.5f, 0.55f, 0.6f});
}

void CustomGizmos::DrawPathArrows(const Vector3& p_from, const Vector3& p_to, std::initializer_list<float> p_parts) {
    for (const float part : p_parts) ArrowHead(p_from, (p_to - p_from) * part, 1, 25);
}

Vector3 CustomGizmos::GetPathSection(const Vector3& p_pos1, const Vector3& p_pos2, float p_length, bool p_inverse) {
    const float distance = Distance(p_pos1, p_pos2), length = p_inverse ? distance - p_length : p_length;
    // A length that reaches the end or goes beyond it gives the end point itself.
    return length < distance ? Lerp(p_pos1, p_pos2, length / distance) : p_pos2;
}

void CustomGizmos::Arrow(const Vector3& p_position, const Vector3& p_direction, float p_headLength, float p_headAngle) {
    drawLine(p_position, p_position + p_direction);
    ArrowHead(p_position, p_direction, p_headLength, p_headAngle);
}

void CustomGizmos::ArrowHead(const Vector3& p_position, const Vector3& p_direction, float p_headLength, float p_headAngle) {
    // A zero vector has no direction to look along, so the head then points forward and sits one
    // unit away.
    const Vector3 direction = p_direction == Vector3() ? Vector3::FORWARD : p_direction, tip = p_position + direction;
    // The two strokes run back from the tip: an angle of 25 puts them at 205 and 155 degrees.
    for (const float angle : {180 + p_headAngle, 180 - p_headAngle})
        drawLine(tip, tip + Quaternion::Looking(direction) * OnCircle({}, angle, p_headLength));
}

// ---- Circles

void CustomGizmos::Circle(const Vector3& p_position, const Vector3& p_up, float p_radius) {
    const Quaternion tilt = Quaternion::Between(Vector3::UP, p_up);
    const auto at = [&](float p_angle) { return p_position + tilt * OnCircle({}, p_angle, p_radius); };
    ForEachAngle(4, 360, 4, [&](float p_angle) { drawLine(at(p_angle - 4), at(p_angle)); });
}

void CustomGizmos::Circle(const Vector3& p_center, float p_radius, float p_degrees, bool p_dotted) {
    // Starts one step in, because each chord reaches back to the previous angle. The circle closes
    // only if the step divides 360: with 50, it ends at 350.
    ForEachAngle(p_degrees, 360, p_degrees, [&](float p_angle) {
        if (!IsGap(p_dotted, p_angle)) drawLine(OnCircle(p_center, p_angle - p_degrees, p_radius), OnCircle(p_center, p_angle, p_radius));
    });
}

void CustomGizmos::ZickZackCircle(const Vector3& p_center, float p_radius) {
    ForEachAngle(0, 360, GetCircleDegrees(p_radius), [&](float p_angle) { DrawTooth(p_center, p_radius, p_angle, -1, false); });
}

void CustomGizmos::TriCircle(const Vector3& p_center, float p_radius, bool p_inverse) {
    const float step = GetCircleDegrees(p_radius);
    // The doubled step leaves every second chord empty between the triangles.
    ForEachAngle(step, 360, 2 * step, [&](float p_angle) { DrawTooth(p_center, p_radius, p_angle, p_inverse ? 1 : -1, true); });
}

// Draws a triangle on one chord of a circle. Its height is the length of the chord.
void CustomGizmos::DrawTooth(const Vector3& p_center, float p_radius, float p_angle, float p_outwards, bool p_isClosed) {
    const float next = p_angle + GetCircleDegrees(p_radius);
    const Vector3 from = OnCircle(p_center, p_angle, p_radius), to = OnCircle(p_center, next, p_radius);
    // A negative p_outwards turns the tip towards the centre, a positive one away from it.
    const float tipRadius = p_radius + p_outwards * Distance(from, to);
    const Vector3 tip = (OnCircle(p_center, p_angle, tipRadius) + OnCircle(p_center, next, tipRadius)) / 2;
    drawLine(from, tip);
    drawLine(tip, to);
    if (p_isClosed) drawLine(to, from);
}

void CustomGizmos::BeamCircle(const Vector3& p_center, float p_radius, float p_degrees, bool p_dotted, float p_length, bool p_inverse) {
    Circle(p_center, p_radius, p_degrees, p_dotted);
    ForEachAngle(p_degrees, 360, p_degrees, [&](float p_angle) {
        if (!IsGap(p_dotted, p_angle))
            drawLine(OnCircle(p_center, p_angle, p_radius), OnCircle(p_center, p_angle, p_radius + (p_inverse ? -p_length : p_length)));
    });
}

void CustomGizmos::Orbit(const Vector3& p_creature, const Vector3& p_center, float p_radius, float p_degrees, float p_shift, float p_min, float p_max,
                         float p_level) {
    constexpr int MAX_STEPS = 100000;  // a limit, since a tiny shift would not change the radius at all
    float bearing = PositionTools::GetNormalizedVectorAngle(p_creature - p_center), radius = p_radius;
    std::optional<Vector3> previous;
    // A positive shift spirals out to p_max and a negative one in to p_min. With a shift of 0 the
    // loop is skipped, and only the circle at p_radius is drawn.
    for (int step = 0; step < MAX_STEPS && ((p_shift > 0 && radius < p_max) || (p_shift < 0 && radius > p_min)); ++step) {
        // A shift of 1 widens the radius by 0.02 per step, so going from 1 to 2 takes about 50
        // steps.
        radius = std::max(radius + p_shift * 0.02f, p_min);
        if (p_max > 0) radius = std::min(radius, p_max);
        bearing += p_degrees;
        const Vector3 point = AtLevel(OnCircle(p_center, bearing, radius), p_level);
        // The first pass only stores its point, since there is nothing yet to connect it to.
        if (const auto from = std::exchange(previous, point)) drawLine(*from, point);
    }
    Circle(p_center, p_shift > 0 ? p_max : p_shift < 0 ? p_min : radius, 5, true);
}

// Larger circles get finer steps, rounded down to a multiple of 1.5: a radius of 4 gives 33.75,
// which becomes 33. A radius of 1 would give 135 and is limited to 90.
float CustomGizmos::GetCircleDegrees(float p_radius) { return std::clamp(std::floor(135 / p_radius / 1.5f) * 1.5f, 1.5f, 90.f); }

float CustomGizmos::GetBestDegrees(float p_radius, float p_angle) {
    // Divides the span of twice p_angle into equal whole steps no larger than the limit. For an
    // angle of 60 and a limit of 45, 120 / 45 is rounded up to 3 steps of 40 degrees.
    return 2 * p_angle / std::ceil(2 * p_angle / std::min(45.f, 0.5f / p_radius * DEGREES + 5));
}

// ---- Arcs, capsules and boxes

void CustomGizmos::Arc(const Ref<SceneObject>& p_target, float p_radius, float p_degrees, float p_left, float p_right, float p_level, bool p_dotted) {
    if (!p_target) return;
    const auto at = [&](float p_bearing) { return AtLevel(PositionTools::GetDirectionPosition(p_target, p_bearing, p_radius), p_level); };
    ForEachAngle(p_left + p_degrees, p_right, p_degrees, [&](float p_bearing) {
        // Fractions are cut off before the gap test, so a bearing of 22.5 counts as 22 and is
        // drawn.
        if (!IsGap(p_dotted, std::trunc(p_bearing))) drawLine(at(p_bearing - p_degrees), at(p_bearing));
    });
}

void CustomGizmos::ArrowArc(const Ref<SceneObject>& p_target, float p_radius, float p_degree, float p_left, float p_right, float p_level,
                            bool p_invert) {
    if (!p_target || p_radius == 0) return;
    // The small surplus keeps the last arrow when rounding puts its bearing slightly beyond
    // p_right.
    ForEachAngle(p_left, p_right + 0.15f, p_degree, [&](float p_bearing) {
        Vector3 from = AtLevel(PositionTools::GetDirectionPosition(p_target, p_bearing, p_radius), p_level);
        Vector3 to = AtLevel(PositionTools::GetDirectionPosition(p_target, p_bearing, p_radius + 1), p_level);
        if (p_invert) std::swap(from, to);
        Arrow(from, to - from, 0.25f, 20);
    });
}

void CustomGizmos::Capsule(const SceneObject& p_transform, const Vector3& p_start, const Vector3& p_end, float p_radius) {
    constexpr int ARC_SEGMENTS = 25;
    const Vector3 axis = p_start == p_end ? Vector3::UP : (p_end - p_start).normalized(), middle = (p_start + p_end) / 2;
    // The start and end are the outermost tips, so the radius is taken off: tips 2 apart with a
    // radius of 0.5 put the cap centres 0.5 from the middle. If the tips are closer than the
    // diameter, a sphere remains.
    const float half = std::max(0.f, Distance(p_start, p_end) / 2 - p_radius);
    // Holds only position and rotation, so the object's scale does not affect the capsule.
    Overlay::frame = Matrix::Of(p_transform.position(), p_transform.rotation());
    for (const Vector3& end : {axis, -axis}) Circle(middle + end * half, end, p_radius);
    for (const float turn : {0.f, 90.f, 180.f, 270.f}) {
        const Vector3 side = Quaternion::Between(Vector3::UP, axis) * OnCircle({}, turn, p_radius);
        drawLine(middle - axis * half + side, middle + axis * half + side);
        for (const Vector3& end : {axis, -axis}) {
            // Bends a quarter circle from the end of the side line to the tip of the cap.
            const auto at = [&](int p_step) { return middle + end * half + Slerp(side, end * p_radius, static_cast<float>(p_step) / ARC_SEGMENTS); };
            for (int step = 0; step < ARC_SEGMENTS; ++step) drawLine(at(step), at(step + 1));
        }
    }
    // Without this reset, later overlay drawing would still be placed relative to this object.
    Overlay::frame = {};
}

void CustomGizmos::Box(const SceneObject& p_transform, const Vector3& p_size, const Vector3& p_center) {
    Overlay::frame = Matrix::Of(p_transform.ToWorld(p_center), p_transform.rotation());
    Overlay::Box({}, p_size);
    Overlay::frame = {};
}

}  // namespace game::editor_tool
