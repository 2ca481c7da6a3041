#pragma once

#include <vector>

#include "engine/maths/Color.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Records store them in this order. The curve runs smoothly through the positions; type, color and tangents are only kept.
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
        Quaternion rotation;  // forward along the way, and up as the normals say
        float size = 1;
    };

    std::vector<SplinePoint> points;  // in the object's own frame; after a change call Rebuild

    void SetPoints(const std::vector<SplinePoint>& p_points);  // in the world; it is rebuilt at once
    SplinePoint GetPoint(std::size_t p_index) const;           // in the world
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
        double distance = 0;  // from the start
    };
    std::vector<Sample> samples;
};

}  // namespace engine
