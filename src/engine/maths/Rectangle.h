/*
 * Describes an upright rectangle by its four edges, from which size and center are derived.
 */
#pragma once

#include "engine/maths/Vector.h"

namespace engine {

struct Rectangle {
    float left = 0, bottom = 0, right = 0, top = 0;

    static Rectangle Around(const Vector2& p_center, const Vector2& p_size) {
        return {p_center.x - p_size.x / 2, p_center.y - p_size.y / 2, p_center.x + p_size.x / 2, p_center.y + p_size.y / 2};
    }

    float width() const { return right - left; }
    float height() const { return top - bottom; }
    Vector2 size() const { return {width(), height()}; }
    Vector2 center() const { return {(left + right) / 2, (bottom + top) / 2}; }
    // The edges belong to the rectangle, so a point on the shared edge of two neighbors is in
    // both.
    bool Contains(const Vector2& p_point) const { return p_point.x >= left && p_point.x <= right && p_point.y >= bottom && p_point.y <= top; }
};

}  // namespace engine
