#pragma once

#include "engine/maths/Vector.h"

namespace engine {

struct Ray {
    Vector3 origin, direction;

    Vector3 At(float p_distance) const { return origin + direction.normalized() * p_distance; }
};

// An axis-aligned bounding box.
struct Bounds {
    Vector3 min, max;

    static Bounds Around(const Vector3& p_center, const Vector3& p_halfSize) { return {p_center - p_halfSize, p_center + p_halfSize}; }

    Vector3 size() const { return max - min; }
    Vector3 halfSize() const { return size() / 2; }
    Vector3 center() const { return (min + max) / 2; }

    void Include(const Vector3& p_point) { *this = {Min(min, p_point), Max(max, p_point)}; }
    void Include(const Bounds& p_other) { *this = {Min(min, p_other.min), Max(max, p_other.max)}; }
    bool Contains(const Vector3& p_point) const {
        return p_point.x >= min.x && p_point.y >= min.y && p_point.z >= min.z && p_point.x <= max.x && p_point.y <= max.y && p_point.z <= max.z;
    }
    bool Intersects(const Bounds& p_other) const {  // touching counts
        return p_other.max.x >= min.x && p_other.max.y >= min.y && p_other.max.z >= min.z && p_other.min.x <= max.x && p_other.min.y <= max.y &&
               p_other.min.z <= max.z;
    }
    // Whether a ray hits the box, and at which distance from its origin. From inside the distance is negative.
    bool Intersects(const Ray& p_ray, float& p_distance) const;
};

// All points p with Dot(normal, p) = distance.
struct Plane {
    Vector3 normal = Vector3::UP;
    float distance = 0;

    static Plane Through(const Vector3& p_point, const Vector3& p_normal) { return {p_normal.normalized(), Dot(p_normal.normalized(), p_point)}; }
    bool Intersects(const Ray& p_ray, float& p_distance) const;  // only in front of the ray's origin
};

}  // namespace engine
