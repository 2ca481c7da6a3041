#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

// Samples lines and curves. The samples include the start, but not the end.
struct ZWSplineUtils {
    static std::vector<Vector3> GetStraightLine(const Vector3& p_from, const Vector3& p_to, float p_count);
    static std::vector<Vector3> Bezier2D(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3, float p_count);
    static std::vector<Vector3> CatmulRomSpline2D(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3, float p_count,
                                                  float p_alpha);  // from p1 to p2
    static Vector3 GetBezierPoint(float p_part, const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3);
    static float GetCatmulT(float p_knot, const Vector3& p0, const Vector3& p1, float p_alpha);  // returns the next knot
};

enum class ZWPathSegmentType { FIXED, STRAIGHT, BEZIER_CURVE, CATMULL_ROM_SPLINE };

// A piece of a path.
struct ZWPathSegment {
    EXPOSE(ZWPathSegment, void, segmentType, segmentPoints, segmentStartPoint, segmentEndPoint, controlPoint1, controlPoint2, segmentSteps, alpha)
public:
    ZWPathSegmentType segmentType = ZWPathSegmentType::FIXED;
    std::vector<Vector3> segmentPoints;  // the samples of a fixed segment
    Vector3 segmentStartPoint, segmentEndPoint;
    Vector3 controlPoint1, controlPoint2;  // for a Catmull-Rom spline, the points before the start and behind the end
    float segmentSteps = 0;                // the number of samples
    float alpha = 0;                       // the exponent of a Catmull-Rom spline: 0 uniform, 0.5 centripetal, 1 chordal

    std::vector<Vector3> GetSegmentSteps() const;

    bool IsCurve() const { return segmentType == ZWPathSegmentType::BEZIER_CURVE || segmentType == ZWPathSegmentType::CATMULL_ROM_SPLINE; }
    bool IsNearStart(const Vector3& p_point, float p_distance) const { return Distance(p_point, segmentStartPoint) < p_distance; }
    bool IsNearEnd(const Vector3& p_point, float p_distance) const { return Distance(p_point, segmentEndPoint) < p_distance; }
    bool IsNearCP1(const Vector3& p_point, float p_distance) const { return IsCurve() && Distance(p_point, controlPoint1) < p_distance; }
    bool IsNearCP2(const Vector3& p_point, float p_distance) const { return IsCurve() && Distance(p_point, controlPoint2) < p_distance; }
    bool PoinNearSteps(const Vector3& p_point, float p_distance) const;

    // ---- For editors
    void SetAsFixed(std::vector<Vector3> p_points);
    void SetAsStraight(const Vector3& p_start, const Vector3& p_end, float p_steps);
    void SetAsBezier2D(const Vector3& p_start, const Vector3& p_control1, const Vector3& p_control2, const Vector3& p_end, float p_steps);
    void SetAsCatmulRom(const Vector3& p_before, const Vector3& p_start, const Vector3& p_end, const Vector3& p_behind, float p_steps, float p_alpha);
    void UpdateStartPoint(const Vector3& p_point);  // also moves the control point beside it
    void UpdateEndPoint(const Vector3& p_point);
    void SwapEndpoints() { std::swap(segmentStartPoint, segmentEndPoint); }
    void ResetControlPoints(bool p_force = false);                    // puts them beside the ends; only affects curves, unless p_force is set
    ZWPathSegment CreateNextFromOther(const Vector3& p_end) const;    // a segment of the same kind, which begins at the end of this one
    ZWPathSegment CreatePrevFromOther(const Vector3& p_start) const;  // a segment of the same kind, which ends at the start of this one
};

// A path, written as a record: { "Dive": { "arcade::splineshooter::ZWPathData": { "PathSegments": [...] } } }. Each segment begins at the end
// of the last one.
class ZWPathData : public Asset {
    EXPOSE(ZWPathData, Asset, PathSegments)
public:
    std::vector<ZWPathSegment> PathSegments;

    std::vector<Vector3> GetAllPathPoints() const;  // includes the common point of two segments only once

    // ---- For editors. These functions return null if there is no such segment.
    int SegmentCount() const { return static_cast<int>(PathSegments.size()); }
    ZWPathSegment* GetSegment(int p_index);
    ZWPathSegment* GetFirstSegment() { return GetSegment(0); }
    ZWPathSegment* GetLastSegment() { return GetSegment(SegmentCount() - 1); }
    void ClearAllSegments() { PathSegments.clear(); }

    // Adds a segment to either end. If the first segment is added to the head, its direction is reversed.
    ZWPathSegment& AddSegment(ZWPathSegment p_segment, bool p_toHead = false);
    ZWPathSegment& AddFixedSegment(std::vector<Vector3> p_points, bool p_toHead = false);
    ZWPathSegment& AddStraightSegment(const Vector3& p_start, const Vector3& p_end, float p_steps, bool p_toHead = false);
    ZWPathSegment& AddBezierSegment(const Vector3& p_start, const Vector3& p_end, const Vector3& p_control1, const Vector3& p_control2, float p_steps,
                                    bool p_toHead = false);
    ZWPathSegment& AddCatMulSegment(const Vector3& p_start, const Vector3& p_end, const Vector3& p_before, const Vector3& p_behind, float p_steps,
                                    float p_alpha, bool p_toHead = false);
    ZWPathSegment* AddPointFromLastSegment(const Vector3& p_point);
    ZWPathSegment* AddPointFromFirstSegment(const Vector3& p_point);

    bool DoesPointControlSegment(float p_distance, const Vector3& p_point, bool p_checkControlPoints) const;
    ZWPathSegment* GetSegmentFromStepPoint(float p_distance, const Vector3& p_point, bool p_checkCloseToEnds);  // one with samples near it
    std::vector<int> GetSegmentsSharingPoint(const Vector3& p_point, float p_distance) const;  // indices of those that begin or end there
    bool DeletePoint(const Vector3& p_point);  // deletes the segment of an end point, and joins two segments that meet there
};

// Holds the path that is being edited.
class ZWPathManager : public Component {
    EXPOSE(ZWPathManager, Component, CurrentPathData)
public:
    Shared<ZWPathData> CurrentPathData;

    void Init();  // creates a path if there is none

    void OnEnable() override { Init(); }
};

}  // namespace game::arcade::splineshooter
