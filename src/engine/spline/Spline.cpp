/*
 * Samples a smooth curve through control points and answers questions about position and length
 * from the samples. Rebuild fills them in the object's frame, with a running distance; At and
 * FindNearest interpolate between neighbours, so equal fractions mean nearly equal ways however
 * unevenly the points are spaced. Results are converted to world space when asked for, so the
 * curve follows its object without a rebuild.
 */
#include "engine/spline/Spline.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(SplinePoint)
REGISTER(Spline)

constexpr int STEPS = 24;  // samples between two points

void Spline::OnCreate() { Rebuild(); }

void Spline::SetPoints(const std::vector<SplinePoint>& p_points) {
    points = p_points;
    for (SplinePoint& point : points) {
        point.position = object().ToLocal(point.position);
        point.normal = object().DirectionToLocal(point.normal);
    }
    Rebuild();
}

SplinePoint Spline::GetPoint(std::size_t p_index) const {
    SplinePoint point = points.at(p_index);
    point.position = object().ToWorld(point.position);
    point.normal = object().DirectionToWorld(point.normal);
    return point;
}

// The velocity at the middle one of three points on a Catmull-Rom curve, scaled so that the way to the next point takes the time 1. Points that are
// close together get less time, which avoids loops.
static Vector3 VelocityAt(const Vector3& p_before, const Vector3& p_point, const Vector3& p_after, const Vector3& p_to) {
    // The time is the square root of the distance: points 4 apart take 2, points 1 apart take 1.
    // The lower bound keeps the divisions below from being by zero when points coincide.
    const auto time = [](const Vector3& p_one, const Vector3& p_other) { return std::sqrt(std::max(Distance(p_one, p_other), 1e-4f)); };
    const float before = time(p_before, p_point), after = time(p_point, p_after);
    const Vector3 velocity = (p_point - p_before) / before - (p_after - p_before) / (before + after) + (p_after - p_point) / after;
    return velocity * time(p_point, p_to);
}

void Spline::Rebuild() {
    samples.clear();
    const auto at = [this](std::size_t p_index) { return points[std::min(p_index, points.size() - 1)].position; };
    // Fewer than two points give no samples, a case that the methods below handle separately.
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vector3 from = at(i), to = at(i + 1);
        // The ends lack a neighbour, so one is mirrored: with points at 0 and 3, the one before is
        // at -3.
        const Vector3 before = i == 0 ? from * 2 - to : at(i - 1), after = i + 2 == points.size() ? to * 2 - from : at(i + 2);
        // Both velocities are scaled to the time of this same section, hence the different last
        // arguments.
        const Vector3 leaving = VelocityAt(before, from, to, to), arriving = VelocityAt(from, to, after, from);
        // Later sections skip step 0, which would repeat the end of the section before. Three
        // points give 25 + 24 = 49 samples.
        for (int step = i == 0 ? 0 : 1; step <= STEPS; ++step) {
            const float t = static_cast<float>(step) / STEPS, u = 1 - t;
            Sample sample;
            sample.point.position = from * (u * u * (1 + 2 * t)) + leaving * (t * u * u) + to * (t * t * (1 + 2 * u)) - arriving * (t * t * u);
            // The derivative of the position above with respect to t, using the same four weights.
            sample.direction = (from * (-6 * t * u) + leaving * (u * (1 - 3 * t)) + to * (6 * t * u) + arriving * (t * (3 * t - 2))).normalized();
            sample.point.normal = Lerp(points[i].normal, points[i + 1].normal, t);
            sample.point.size = Lerp(points[i].size, points[i + 1].size, t);
            if (!samples.empty()) sample.distance = samples.back().distance + Distance(samples.back().point.position, sample.point.position);
            samples.push_back(sample);
        }
    }
    EventRebuilt();
}

float Spline::length() const { return samples.empty() ? 0 : static_cast<float>(samples.back().distance); }

Spline::Place Spline::At(double p_percent) const {
    if (samples.empty()) return {object().position(), object().rotation()};
    const double distance = std::clamp(p_percent, 0.0, 1.0) * samples.back().distance;
    // The search leaves out the first and the last sample, so the result has one before it and is
    // at most the last one. Both ends of the curve thus need no special case.
    const auto next = std::lower_bound(samples.begin() + 1, samples.end() - 1, distance,
                                       [](const Sample& p_sample, double p_distance) { return p_sample.distance < p_distance; });
    const Sample &from = next[-1], &to = *next;
    const auto part = static_cast<float>((distance - from.distance) / std::max(to.distance - from.distance, 1e-9));
    const Vector3 direction = object().DirectionToWorld(Lerp(from.direction, to.direction, part));
    return {object().ToWorld(Lerp(from.point.position, to.point.position, part)),
            Quaternion::Looking(direction, object().DirectionToWorld(Lerp(from.point.normal, to.point.normal, part))),
            Lerp(from.point.size, to.point.size, part)};
}

double Spline::FindNearest(const Vector3& p_point) const {
    const Vector3 point = object().ToLocal(p_point);
    double nearest = 0;
    float least = 1e30f;
    for (std::size_t i = 1; i < samples.size(); ++i) {
        const Vector3 from = samples[i - 1].point.position, offset = samples[i].point.position - from;
        // The nearest place on the straight piece between two samples: on a piece from 0 to 10, a
        // point at 4 gives 0.4 and one at 12 is limited to 1.
        const float part = std::clamp(Dot(point - from, offset) / std::max(offset.squaredLength(), 1e-9f), 0.f, 1.f);
        const float distance = (point - from - offset * part).squaredLength();
        if (distance >= least) continue;
        least = distance;
        nearest = samples[i - 1].distance + (samples[i].distance - samples[i - 1].distance) * part;
    }
    // Without samples least keeps its initial value, and the test stops before back() is called on
    // an empty list.
    return least < 1e30f && samples.back().distance > 0 ? nearest / samples.back().distance : 0;
}

}  // namespace engine
