/*
 * Turns path segments into lists of points, and lets an editor build, search and join those
 * segments. A segment stores its ends, its control points and a sample count; GetSegmentSteps
 * computes its samples from them on each call, so an edited segment needs no refresh.
 * GetAllPathPoints strings the samples of the segments together, in list order, into the points
 * that a traveller follows. The Add functions build a segment first and then pass it to
 * AddSegment, which inserts it at the chosen end. Pointers and references to segments point into
 * the PathSegments vector, so adding or deleting a segment can invalidate them.
 */
#include "game/minigames/arcade/splineshooter/zwlib/ZWPathData.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::arcade::splineshooter {

REGISTER(ZWPathSegment)
REGISTER(ZWPathData)
REGISTER(ZWPathManager)

// ---- Sampling

template <class Function> static std::vector<Vector3> Sample(float p_count, const Function& p_at) {
    // The end is left out because p_at never receives 1: a count of 4 samples at 0, 0.25, 0.5 and
    // 0.75. A fractional count of 2.5 gives 0, 0.4 and 0.8, and a count of zero or less gives no
    // points.
    std::vector<Vector3> points;
    for (int i = 0; static_cast<float>(i) < p_count; ++i) points.push_back(p_at(static_cast<float>(i) / p_count));
    return points;
}

std::vector<Vector3> ZWSplineUtils::GetStraightLine(const Vector3& p_from, const Vector3& p_to, float p_count) {
    return Sample(p_count, [&](float p_part) { return Lerp(p_from, p_to, p_part); });
}

std::vector<Vector3> ZWSplineUtils::Bezier2D(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3, float p_count) {
    return Sample(p_count, [&](float p_part) { return GetBezierPoint(p_part, p0, p1, p2, p3); });
}

Vector3 ZWSplineUtils::GetBezierPoint(float p_part, const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3) {
    const float t = p_part, rest = 1 - t;
    return p0 * (rest * rest * rest) + p1 * (3 * rest * rest * t) + p2 * (3 * rest * t * t) + p3 * (t * t * t);
}

// The gap between two knots is the distance raised to p_alpha. For points 4 apart it is 1 with an
// alpha of 0, 2 with 0.5 and 4 with 1.
float ZWSplineUtils::GetCatmulT(float p_knot, const Vector3& p0, const Vector3& p1, float p_alpha) {
    return p_knot + std::pow(Distance(p0, p1), p_alpha);
}

// The pyramid of Barry and Goldman.
std::vector<Vector3> ZWSplineUtils::CatmulRomSpline2D(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3, float p_count,
                                                      float p_alpha) {
    // The knots must be built in this order, since each one starts from the last. With an alpha of
    // 0 they are 0, 1, 2 and 3, however far apart the points are.
    const float t0 = 0, t1 = GetCatmulT(t0, p0, p1, p_alpha), t2 = GetCatmulT(t1, p1, p2, p_alpha), t3 = GetCatmulT(t2, p2, p3, p_alpha);
    const auto mix = [](const Vector3& p_a, const Vector3& p_b, float p_from, float p_to, float p_t) {
        // Coinciding points give equal knots when alpha is above 0, and the weights would then
        // divide by zero. The second point stands in for the blend.
        return p_from == p_to ? p_b : p_a * ((p_to - p_t) / (p_to - p_from)) + p_b * ((p_t - p_from) / (p_to - p_from));
    };
    std::vector<Vector3> points;
    if (p_count <= 0) return points;
    const float step = (t2 - t1) / p_count;
    // The second condition ends the loop when the step is too small to change t in float
    // arithmetic, which would otherwise repeat forever. If the start and the end share a knot,
    // nothing is sampled.
    for (float t = t1; t < t2 && t + step > t; t += step) {
        // Three blends of neighbouring points are reduced to two and then to one. The outer points
        // p0 and p3 only shape the curve; at t1 the result is p1.
        const Vector3 a1 = mix(p0, p1, t0, t1, t), a2 = mix(p1, p2, t1, t2, t), a3 = mix(p2, p3, t2, t3, t);
        points.push_back(mix(mix(a1, a2, t0, t2, t), mix(a2, a3, t1, t3, t), t1, t2, t));
    }
    return points;
}

// ---- Segments

std::vector<Vector3> ZWPathSegment::GetSegmentSteps() const {
    switch (segmentType) {
        case ZWPathSegmentType::FIXED: return segmentPoints;
        case ZWPathSegmentType::STRAIGHT: return ZWSplineUtils::GetStraightLine(segmentStartPoint, segmentEndPoint, segmentSteps);
        case ZWPathSegmentType::BEZIER_CURVE:
            return ZWSplineUtils::Bezier2D(segmentStartPoint, controlPoint1, controlPoint2, segmentEndPoint, segmentSteps);
        case ZWPathSegmentType::CATMULL_ROM_SPLINE:
            return ZWSplineUtils::CatmulRomSpline2D(controlPoint1, segmentStartPoint, segmentEndPoint, controlPoint2, segmentSteps, alpha);
    }
    // Reached only if segmentType holds a value outside the enumerators.
    return {};
}

// Measures against the samples, not the line between them, so a coarsely sampled segment can pass
// close to the point and still not match. The distance itself is excluded.
bool ZWPathSegment::PoinNearSteps(const Vector3& p_point, float p_distance) const {
    return std::ranges::any_of(GetSegmentSteps(), [&](const Vector3& p_step) { return Distance(p_step, p_point) < p_distance; });
}

// Leaves the start and end points alone, so a caller must set them to match the samples, as
// AddFixedSegment does.
void ZWPathSegment::SetAsFixed(std::vector<Vector3> p_points) {
    segmentType = ZWPathSegmentType::FIXED;
    segmentPoints = std::move(p_points);
}

void ZWPathSegment::SetAsStraight(const Vector3& p_start, const Vector3& p_end, float p_steps) {
    segmentType = ZWPathSegmentType::STRAIGHT;
    segmentStartPoint = p_start;
    segmentEndPoint = p_end;
    segmentSteps = p_steps;
}

void ZWPathSegment::SetAsBezier2D(const Vector3& p_start, const Vector3& p_control1, const Vector3& p_control2, const Vector3& p_end, float p_steps) {
    // SetAsStraight also sets the type, so the type of the curve has to be assigned after this
    // call.
    SetAsStraight(p_start, p_end, p_steps);
    segmentType = ZWPathSegmentType::BEZIER_CURVE;
    controlPoint1 = p_control1;
    controlPoint2 = p_control2;
}

void ZWPathSegment::SetAsCatmulRom(const Vector3& p_before, const Vector3& p_start, const Vector3& p_end, const Vector3& p_behind, float p_steps,
                                   float p_alpha) {
    // The outer points are kept in the control points: the one before the start in controlPoint1,
    // the one behind the end in controlPoint2. GetSegmentSteps relies on this order.
    SetAsBezier2D(p_start, p_before, p_behind, p_end, p_steps);
    segmentType = ZWPathSegmentType::CATMULL_ROM_SPLINE;
    alpha = p_alpha;
}

void ZWPathSegment::UpdateStartPoint(const Vector3& p_point) {
    // Must run before the start point is overwritten, as the shift is taken from its old value.
    // Moving the start from (0, 0) to (2, 1) takes a control point at (-1, 0) to (1, 1).
    if (IsCurve()) controlPoint1 += p_point - segmentStartPoint;
    segmentStartPoint = p_point;
}

void ZWPathSegment::UpdateEndPoint(const Vector3& p_point) {
    if (IsCurve()) controlPoint2 += p_point - segmentEndPoint;
    segmentEndPoint = p_point;
}

void ZWPathSegment::ResetControlPoints(bool p_force) {
    if (!p_force && !IsCurve()) return;
    controlPoint1 = segmentStartPoint - Vector3::RIGHT;
    controlPoint2 = segmentEndPoint + Vector3::RIGHT;
}

// Copies the kind, step count and alpha, but not segmentPoints. A segment made from a fixed one
// therefore has no samples, and contributes just its two ends to the path.
static ZWPathSegment MakeLike(const ZWPathSegment& p_other, const Vector3& p_start, const Vector3& p_end) {
    ZWPathSegment segment{.segmentType = p_other.segmentType,
                          .segmentStartPoint = p_start,
                          .segmentEndPoint = p_end,
                          .segmentSteps = p_other.segmentSteps,
                          .alpha = p_other.alpha};
    // Forced, so that the control points also have usable places if a segment that is not a curve
    // becomes one later.
    segment.ResetControlPoints(true);
    return segment;
}

ZWPathSegment ZWPathSegment::CreateNextFromOther(const Vector3& p_end) const { return MakeLike(*this, segmentEndPoint, p_end); }
ZWPathSegment ZWPathSegment::CreatePrevFromOther(const Vector3& p_start) const { return MakeLike(*this, p_start, segmentStartPoint); }

// ---- Paths

std::vector<Vector3> ZWPathData::GetAllPathPoints() const {
    std::vector<Vector3> points;
    const auto addNew = [&](const Vector3& p_point) {
        // Drops a point that equals the last one added, which is how the joint of two segments
        // appears once.
        if (points.empty() || points.back() != p_point) points.push_back(p_point);
    };
    // Straight segments from (0, 0) to (4, 0) in 4 steps and on to (4, 2) in 2 steps give 7
    // points, with (4, 0) once. The end is added separately because computed samples leave it out.
    for (const ZWPathSegment& segment : PathSegments) {
        const std::vector<Vector3> steps = segment.GetSegmentSteps();
        addNew(segment.segmentStartPoint);
        for (std::size_t i = 0; i < steps.size(); ++i) {
            // Only the first sample is compared, as it usually repeats the start. Later repeats
            // within a segment are kept.
            if (i == 0) addNew(steps[i]);
            else points.push_back(steps[i]);
        }
        addNew(segment.segmentEndPoint);
    }
    return points;
}

ZWPathSegment* ZWPathData::GetSegment(int p_index) {
    return p_index >= 0 && p_index < SegmentCount() ? &PathSegments[static_cast<std::size_t>(p_index)] : nullptr;
}

ZWPathSegment& ZWPathData::AddSegment(ZWPathSegment p_segment, bool p_toHead) {
    const auto added = PathSegments.insert(p_toHead ? PathSegments.begin() : PathSegments.end(), std::move(p_segment));
    if (p_toHead && SegmentCount() == 1) added->SwapEndpoints();
    return *added;
}

ZWPathSegment& ZWPathData::AddFixedSegment(std::vector<Vector3> p_points, bool p_toHead) {
    // front() and back() below need at least one element, so an empty list becomes a single
    // default point.
    if (p_points.empty()) p_points.emplace_back();
    // The ends have to be read before the points are moved away in the next statement.
    ZWPathSegment segment{.segmentStartPoint = p_points.front(), .segmentEndPoint = p_points.back()};
    segment.SetAsFixed(std::move(p_points));
    return AddSegment(std::move(segment), p_toHead);
}

ZWPathSegment& ZWPathData::AddStraightSegment(const Vector3& p_start, const Vector3& p_end, float p_steps, bool p_toHead) {
    ZWPathSegment segment;
    segment.SetAsStraight(p_start, p_end, p_steps);
    return AddSegment(std::move(segment), p_toHead);
}

ZWPathSegment& ZWPathData::AddBezierSegment(const Vector3& p_start, const Vector3& p_end, const Vector3& p_control1, const Vector3& p_control2,
                                            float p_steps, bool p_toHead) {
    ZWPathSegment segment;
    segment.SetAsBezier2D(p_start, p_control1, p_control2, p_end, p_steps);
    return AddSegment(std::move(segment), p_toHead);
}

ZWPathSegment& ZWPathData::AddCatMulSegment(const Vector3& p_start, const Vector3& p_end, const Vector3& p_before, const Vector3& p_behind,
                                            float p_steps, float p_alpha, bool p_toHead) {
    ZWPathSegment segment;
    segment.SetAsCatmulRom(p_before, p_start, p_end, p_behind, p_steps, p_alpha);
    return AddSegment(std::move(segment), p_toHead);
}

ZWPathSegment* ZWPathData::AddPointFromLastSegment(const Vector3& p_point) {
    if (!PathSegments.empty()) return &AddSegment(PathSegments.back().CreateNextFromOther(p_point));
    DbLog::Log("No segments...");
    return nullptr;
}

ZWPathSegment* ZWPathData::AddPointFromFirstSegment(const Vector3& p_point) {
    // The list already holds a segment, so the count is at least 2 after the insertion and
    // AddSegment does not swap the ends.
    if (!PathSegments.empty()) return &AddSegment(PathSegments.front().CreatePrevFromOther(p_point), true);
    DbLog::Log("No First segment?");
    return nullptr;
}

bool ZWPathData::DoesPointControlSegment(float p_distance, const Vector3& p_point, bool p_checkControlPoints) const {
    // Includes the distance itself, unlike IsNearStart and IsNearEnd, so a distance of 0 can still
    // match an identical point.
    const auto isNear = [&](const Vector3& p_other) { return Distance(p_point, p_other) <= p_distance; };
    return std::ranges::any_of(PathSegments, [&](const ZWPathSegment& p_segment) {
        return isNear(p_segment.segmentStartPoint) || isNear(p_segment.segmentEndPoint) ||
               (p_checkControlPoints && p_segment.IsCurve() && (isNear(p_segment.controlPoint1) || isNear(p_segment.controlPoint2)));
    });
}

ZWPathSegment* ZWPathData::GetSegmentFromStepPoint(float p_distance, const Vector3& p_point, bool p_checkCloseToEnds) {
    for (ZWPathSegment& segment : PathSegments) {
        // An end close to the point stops the whole search, and later segments are not tried.
        // Segments are examined in list order, so the first match wins.
        if (p_checkCloseToEnds && (segment.IsNearStart(p_point, p_distance) || segment.IsNearEnd(p_point, p_distance))) return nullptr;
        if (segment.PoinNearSteps(p_point, p_distance)) return &segment;
    }
    return nullptr;
}

// Returns at most two indices, in ascending order, and DeletePoint depends on that order. For the
// joint between segments 1 and 2 of three, i = 1 finds nothing and i = 2 returns {1, 2}.
std::vector<int> ZWPathData::GetSegmentsSharingPoint(const Vector3& p_point, float p_distance) const {
    const int count = SegmentCount();
    const auto endsThere = [&](int p_index) { return PathSegments[static_cast<std::size_t>(p_index)].IsNearEnd(p_point, p_distance); };
    const auto beginsThere = [&](int p_index) { return PathSegments[static_cast<std::size_t>(p_index)].IsNearStart(p_point, p_distance); };
    for (int i = 1; i < count; ++i) {
        if (endsThere(i - 1) && beginsThere(i)) return {i - 1, i};
        if (endsThere(i - 1)) return {i - 1};
        if (beginsThere(i)) return {i};
    }
    // The loop above skips the start of the first segment and the end of the last, and does not
    // run at all for a single segment. If a closed path begins and ends at the point, the last
    // segment is returned.
    for (const int end : {count - 1, 0})
        if (count > 0 && (beginsThere(end) || endsThere(end))) return {end};
    return {};
}

bool ZWPathData::DeletePoint(const Vector3& p_point) {
    constexpr float NEAR = 0.5f;
    const std::vector<int> sharing = GetSegmentsSharingPoint(p_point, NEAR);
    if (sharing.empty()) return false;
    // Segments A to B and B to C become one from A to C: the first takes over the end of the
    // second, which is then erased. This must happen before the erase, while both indices are
    // valid.
    if (sharing.size() == 2) GetSegment(sharing[0])->segmentEndPoint = GetSegment(sharing[1])->segmentEndPoint;
    PathSegments.erase(PathSegments.begin() + sharing.back());
    return true;
}

void ZWPathManager::Init() {
    // OnEnable calls this each time, so an existing path has to be kept.
    if (CurrentPathData) return;
    CurrentPathData = std::make_shared<ZWPathData>();
    CurrentPathData->id = "new_path";
}

}  // namespace game::arcade::splineshooter
