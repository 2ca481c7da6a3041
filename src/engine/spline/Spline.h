#pragma once

#include <vector>

#include "engine/maths/Color.h"
#include "engine/object/SceneObject.h"

namespace engine {

// A control point, with its fields in the order in which records store them. The curve does not use type, color and tangents.
struct SplinePoint {
    EXPOSE(SplinePoint, void, type, position, color, normal, size, tangent, tangent2)
public:
    int type = 0;
    Vector3 position;
    Color color;
    Vector3 normal = Vector3::UP;
    float size = 1;
    Vector3 tangent, tangent2;
};

// A smooth curve through the world: a slide, a track, the path of a ride. Positions on it are fractions of its length, from 0 to 1.
class Spline final : public Component {
    EXPOSE(Spline, Component, points)
public:
    struct Place {
        Vector3 position;
        Quaternion rotation;  // looks along the curve, with the normals as up
        float size = 1;
    };

    std::vector<SplinePoint> points;  // in the object's frame; call Rebuild after a change

    void SetPoints(const std::vector<SplinePoint>& p_points);  // in world space; rebuilds the curve
    SplinePoint GetPoint(std::size_t p_index) const;           // in world space
    void Rebuild();
    Signal<> EventRebuilt;

    float length() const;
    Place At(double p_percent) const;
    double FindNearest(const Vector3& p_point) const;

    void OnCreate() override;

private:
    struct Sample {
        SplinePoint point;
        Vector3 direction;
        double distance = 0;  // from the start of the curve
    };
    std::vector<Sample> samples;
};

}  // namespace engine
