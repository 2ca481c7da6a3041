#pragma once

#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// Mesh generators for model primitives that Shapes lacks.
class Forms {
public:
    // Interpolates with a Catmull-Rom spline, with p_steps points for each segment. A closed line returns to its start.
    template <class Point> static std::vector<Point> Smooth(const std::vector<Point>& p_points, int p_steps, bool p_isClosed = false);

    // The cross-section of a tube at one point.
    struct Ring {
        Vector3 center;
        float width = 0, depth = 0;  // the width is measured to the right, as far as the direction of the tube allows
    };
    static Mesh Tube(const std::vector<Ring>& p_rings, int p_sides, bool p_hasRoundEnds);

    // Builds an upright plate with bevelled edges from an outline, which may run in either direction.
    static Mesh Slab(std::vector<Vector2> p_outline, float p_thickness, float p_edge);
};

template <class Point> std::vector<Point> Forms::Smooth(const std::vector<Point>& p_points, int p_steps, bool p_isClosed) {
    const int count = static_cast<int>(p_points.size()), parts = p_isClosed ? count : count - 1;
    const auto point = [&](int p_index) {
        return p_points[static_cast<std::size_t>(p_isClosed ? (p_index + count) % count : std::clamp(p_index, 0, count - 1))];
    };
    std::vector<Point> line;
    for (int i = 0; i < parts; ++i)
        for (int step = 0; step < p_steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(p_steps);
            const Point a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
            line.push_back(b + (c - a) * (t / 2) + (a * 2 - b * 5 + c * 4 - d) * (t * t / 2) + (b * 3 - a - c * 3 + d) * (t * t * t / 2));
        }
    if (!p_isClosed) line.push_back(p_points.back());
    return line;
}

}  // namespace engine
