/*
 * Finds where a ray meets a box or a plane; both tests normalize the direction, so distances are
 * in world units, and a miss leaves p_distance untouched.
 */
#include "engine/maths/Bounds.h"

#include <limits>

namespace engine {

bool Bounds::Intersects(const Ray& p_ray, float& p_distance) const {
    const Vector3 direction = p_ray.direction.normalized();
    float enters = -std::numeric_limits<float>::infinity(), leaves = std::numeric_limits<float>::infinity();
    for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float from = min.*axis - p_ray.origin.*axis, to = max.*axis - p_ray.origin.*axis, distance = direction.*axis;
        // A ray parallel to this pair of sides can only hit if it starts between them; dividing by
        // 0 must be avoided.
        if (distance == 0 && (from > 0 || to < 0)) return false;
        if (distance == 0) continue;
        // The ray is inside the box while it is between all three pairs of sides: from the last
        // entry to the first exit.
        enters = std::max(enters, std::min(from / distance, to / distance));
        leaves = std::min(leaves, std::max(from / distance, to / distance));
    }
    if (enters > leaves || leaves < 0) return false;
    p_distance = enters;
    return true;
}

bool Plane::Intersects(const Ray& p_ray, float& p_distance) const {
    const Vector3 direction = p_ray.direction.normalized();
    const float approach = Dot(normal, direction);
    if (std::abs(approach) < 1e-6f) return false;
    // Solves Dot(normal, origin + direction * found) = distance.
    const float found = (distance - Dot(normal, p_ray.origin)) / approach;
    if (found < 0) return false;
    p_distance = found;
    return true;
}

}  // namespace engine
